#pragma once

#include "data/News.h"
#include "services/Ledger.h"

// Keeps the books of gems, evolution material and food, and brings them to the report server. Only gems are
// booked so far. The wallet announces its changes by itself; a feature adds where the gems came from or went:
//
//     ResourceEventsManager::getInstance()->addEvent(GemEvents::kSpend, "MineUnlock", "0", price);
//
// The manager listens from its first use on. The launch creates it before the save is open, so that it hears
// of every change. Main thread, for the whole run.
class ResourceEventsManager : public GemListener, public Tracked {
public:
    static ResourceEventsManager* getInstance();
    // Reads the stored books anew, as at the start of the process.
    bool init();

    // For `addEvent` a spending is positive too. `detail` has no effect.
    void addEvent(const std::string& event, const std::string& source, const std::string& detail,
                  int amount) override;
    void addGeneralBuckEvent(const std::string& event, const std::string& source, const std::string& detail,
                             int amount) override;
    // Writes the player's present level and gems into the book of gems.
    void updateData();

    // Uploads each book that has something to say; in spite of the name, to the report server.
    void sendDataToFireBase();

    Ledger gems{Ledger::kGems};
    Ledger evolution{Ledger::kEvolution};
    Ledger food{Ledger::kFood};
};
