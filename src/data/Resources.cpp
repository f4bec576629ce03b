#include "data/Resources.h"

#include "core/Numbers.h"
#include "data/News.h"
#include "data/records/DBUserInfo.h"
#include "engine/system/Log.h"

#include <map>

Resources* Resources::sharedManager() {
    static auto* shared = new Resources;
    return shared;
}

void Resources::loadData() {
    isLoaded = true;
    rows = DBResourceInfo::list();
    for (int id : {kCoins, kFood, kGems, kEvolution})
        if (!record(id))
            Log::line("The save's table resources has no row " + std::to_string(id));
}

const DBResourceInfo::List& Resources::records() {
    if (!isLoaded && DBResourceInfo::home())
        loadData();
    return rows;
}

std::shared_ptr<DBResourceInfo> Resources::record(int id) {
    for (const auto& row : records())
        if (row->resId == id)
            return row;
    return nullptr;
}

int Resources::amountOfResource(int id) {
    const auto row = record(id);
    return row ? row->amount : 0;
}

std::shared_ptr<DBResourceInfo> Resources::getResourceInfo(int id) {
    const auto row = record(id);
    return row ? row : DBResourceInfo::missing();
}

float Resources::bucksValueForResource(int id) {
    const auto row = record(id);
    return row ? static_cast<float>(row->bucksValue) / 100 : 0;
}

void Resources::addResource(int id, int delta, bool refresh) {
    if (const auto row = record(id)) {
        row->amount = Numbers::sum(row->amount, delta);
        row->updateDatabase(refresh);
    }
    if (id == kGems && refresh && delta != 0)
        News<GemListener>::tell([delta](GemListener& listener) {
            listener.addGeneralBuckEvent("Bucks", delta > 0 ? "TotalEarn" : "TotalSpend", "0", delta);
        });
}

void Resources::addResource(const std::string& rewards) {
    addList(rewards, 1);
}
void Resources::addResourceDouble(const std::string& rewards) {
    addList(rewards, 2);
}
void Resources::addResourceForBuy(const std::string& price) {
    addList(price, -1);
}

void Resources::addList(const std::string& list, int factor) {
    const Transaction together;
    for (const ResourceEntry& entry : readResourceList(list)) {
        const int delta = Numbers::product(entry.amount, factor);
        if (entry.id != kExperience) {
            addResource(entry.id, delta, true);
        } else if (factor > 0) { // buying costs no experience
            auto& player = *GameApplication::sharedApplication()->userInfo;
            player.experience = Numbers::sum(player.experience, delta);
            player.updateDatabase();
        }
    }
}

bool Resources::checkResourceAvailable(const std::string& price, bool alert) {
    // A price may name a resource twice.
    std::map<int, int> needed;
    for (const ResourceEntry& entry : readResourceList(price)) {
        if (entry.hasMore)
            continue;
        int& sum = needed[entry.id];
        sum = Numbers::sum(sum, entry.amount);
        if (!checkResourceAvailable(entry.id, sum, alert))
            return false;
    }
    return true;
}

bool Resources::checkResourceAvailable(int id, int amount, bool alert) {
    if (amountOfResource(id) >= amount)
        return true;
    if (alert && id != kGems)
        News<WalletListener>::tell([](WalletListener& listener) { listener.cannotPay(); });
    return false;
}

int Resources::getAmountResource(const std::string& list, int id) {
    int amount = 0;
    for (const ResourceEntry& entry : readResourceList(list))
        if (entry.id == id)
            amount = entry.amount;
    return amount;
}

void Resources::addResourceEvent(const std::string& category, const std::string& label, int id, int amount) {
    if (id == kGems)
        News<GemListener>::tell([=](GemListener& listener) {
            listener.addEvent(GemListener::kEarnEvent, category, label, amount);
        });
}

void Resources::addResourceEvent(const std::string& category, const std::string& label,
                                 const std::string& list) {
    for (const ResourceEntry& entry : readResourceList(list))
        addResourceEvent(category, label, entry.id, entry.amount);
}
