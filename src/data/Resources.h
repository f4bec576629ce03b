#pragma once

#include "data/records/DBResourceInfo.h"

#include <string>

// The player's general wallet: coins, food, gems and evolution material. Amounts come from memory; each
// change is in the file when the call returns. Prices and rewards are resource lists such as "1,500;3,20", in
// which -1 is the player's experience; the entries of one list are written together. Nothing keeps an amount
// from going below 0: ask before you pay.
class Resources {
public:
    static constexpr int kExperience = -1, kCoins = 1, kFood = 2, kGems = 3, kEvolution = 4;

    // Lives for the whole run.
    static Resources* sharedManager();

    int amountOfResource(int id);
    // The row with name and icon; id 0 and amount 0 for an unknown resource.
    std::shared_ptr<DBResourceInfo> getResourceInfo(int id);
    // What one unit of the resource is worth in gems.
    float bucksValueForResource(int id);

    // With `refresh`, screens show the new amount at once, and the ledger records a change of gems.
    void addResource(int id, int delta, bool refresh);
    void addResource(const std::string& rewards);
    void addResourceDouble(const std::string& rewards);
    void addResourceForBuy(const std::string& price);

    // Whether the wallet holds the whole price. With `alert` the player is told of the first shortage, unless
    // gems are short: then the caller must offer a way to get more.
    [[nodiscard]] bool checkResourceAvailable(const std::string& price, bool alert);
    [[nodiscard]] bool checkResourceAvailable(int id, int amount, bool alert);
    // The last amount that the list gives for the resource, 0 without one.
    static int getAmountResource(const std::string& list, int id);

    // Records in the ledger where gems were earned; does nothing for other resources.
    static void addResourceEvent(const std::string& category, const std::string& label, int id, int amount);
    static void addResourceEvent(const std::string& category, const std::string& label,
                                 const std::string& list);

    // Reads the save anew.
    void loadData();

private:
    const DBResourceInfo::List& records();
    std::shared_ptr<DBResourceInfo> record(int id);
    void addList(const std::string& list, int factor);

    bool isLoaded = false; // stays false until the save is open
    DBResourceInfo::List rows;
};
