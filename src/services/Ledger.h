#pragma once

#include <map>
#include <string>

// The book of one resource since its last upload: a sum for each source, the two totals, and the player's
// last known state. Each change is stored before the call returns. ResourceEventsManager owns one of each
// kind.
class Ledger {
public:
    // Sorted by key, as are the stored text and the report.
    using Entries = std::map<std::string, std::string>;

    struct Kind {
        int resource;
        const char* settingsKey;
        const char* earnEvent; // every other event is a spending
        const char* earnTotalKey;
        const char* spendTotalKey;
        const char* latestKey;  // for the amount that the player held last
        const char* initialKey; // for the amount when the last successful upload was sent
        const char* reportPath;
    };
    static const Kind kGems, kEvolution, kFood;

    // Reads what is stored; of a damaged text, the entries that are whole.
    explicit Ledger(const Kind& kind);

    const Entries& entries() const { return book; }

    void add(const std::string& event, const std::string& source, int amount);
    // Leaves the totals as they are.
    void addGeneral(const std::string& event, const std::string& source, int amount);
    void notePlayer();

    // Sends the book unless it is empty or on its way already. What the server confirms is taken out; what
    // was booked meanwhile goes with the next upload. If the server does not confirm, the next upload sends
    // the whole book again. The ledger must outlive the request.
    void upload(int completedCount);

private:
    int number(const std::string& key) const;
    void raise(const std::string& key, int amount);
    bool isPlayerState(const std::string& key) const;
    void settle(const Entries& sent, int heldAtSending);
    void save() const;

    const Kind* kind;
    Entries book;
    bool isUploading = false;
};
