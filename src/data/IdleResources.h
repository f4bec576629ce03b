#pragma once

#include "core/ClickerCalculation.h"
#include "data/records/DBIdleResources.h"

#include <string>

// The mine's wallet. Amounts come from memory; each change is in the save when the call returns. With
// `refresh`, screens show the new amount at once. A resource that the save does not have stays at 0.
class IdleResources {
public:
    static constexpr int kCash = 1001, kSuperCash = 1002, kIdleCash = 1003;

    // Lives for the whole run.
    static IdleResources* sharedManager();

    BigNumber amountOfIdleResource(int id);
    // The row with name and icon; its id is 0 for an unknown resource.
    std::shared_ptr<DBIdleResources> getIdleResourcesInfo(int id);

    void addResource(int id, const BigNumber& value, bool refresh);
    void addResource(int id, const std::string& digits, const std::string& exponent, bool refresh);
    void addResourcePercentage(int id, const std::string& percent);
    void addResourceMultiply(int id, int factor);

    // When the wallet holds too little, the `sub` functions take nothing and report nothing: ask
    // `checkResourceAvailable` first.
    void subResource(int id, const BigNumber& value, bool refresh);
    void subResource(int id, const std::string& digits, const std::string& exponent, bool refresh);
    void subResourcePercentage(int id, const std::string& percent);
    [[nodiscard]] bool checkResourceAvailable(int id, const BigNumber& price);

    // Reads the save anew.
    void loadData();

private:
    std::shared_ptr<DBIdleResources> record(int id);
    void store(int id, const BigNumber& amount, bool refresh);

    DBIdleResources::List rows;
};
