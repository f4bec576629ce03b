#include "core/GameApplication.h"
#include "core/SettingsKeys.h"
#include "data/IdleItemData.h"
#include "data/ProductData.h"
#include "engine/system/Settings.h"
#include "host/gallery/Gallery.h"
#include "mine/MineBooks.h"
#include "upgrades/IdleAllLevelUp.h"
#include "upgrades/IdleBuyProduct.h"
#include "upgrades/IdleLevelUp.h"
#include "upgrades/IdleUnlockMine.h"
#include "upgrades/boosts/BoostManager.h"
#include "upgrades/boosts/BoostPanel.h"
#include "upgrades/boosts/BoostPanel100x.h"
#include "upgrades/boosts/BoostPanel5x.h"
#include "upgrades/boosts/BoostRules.h"
#include "upgrades/boosts/ElevatorAssistantPanel.h"
#include "upgrades/rewards/InstantCashPanel.h"
#include "upgrades/rewards/JackpotPanel.h"
#include "upgrades/rewards/OfflineEarning.h"
#include "upgrades/rewards/OfflineEarningReward.h"

namespace {

constexpr int kOpenShafts = 3, kShaftLevel = 12;
constexpr int kSecondsAway = 7384;

// Three open shafts with two, one and no creature, and the fourth on offer.
void workTheMine() {
    GameApplication& app = *GameApplication::sharedApplication();
    if (!app.activeProductList.empty())
        return;
    for (int shaft = 0; shaft <= kOpenShafts; ++shaft)
        MineBooks::item(MineBooks::kFirstShaftIndex + shaft).setLevel(shaft < kOpenShafts ? kShaftLevel : 0);
    for (const auto& [shaft, creature] : {std::pair{0, 2808}, {0, 2317}, {1, 2338}}) {
        app.placementItemIndex = MineBooks::kFirstShaftIndex + shaft;
        ProductData::createProductInDatabase(creature, false, kShaftLevel, "", false);
    }
}

template <class Panel> std::shared_ptr<Node> atWork() {
    workTheMine();
    return Panel::create();
}

std::shared_ptr<Node> unlockMine() {
    workTheMine();
    return IdleUnlockMine::create(kOpenShafts);
}

std::shared_ptr<Node> offlineEarning() {
    Settings::setInt(SettingsKeys::kLastSeen, GameApplication::getTime() - kSecondsAway);
    return atWork<OfflineEarning>();
}

template <class Panel> std::shared_ptr<Node> boost(void (*before)()) {
    workTheMine();
    before();
    GameApplication::sharedApplication()->hud->add(BoostManager::create());
    return Panel::create();
}

} // namespace

std::vector<Gallery::Entry> Gallery::upgradesScreens() {
    return {
        {"upgrades", [] { return IdleLevelUp::create(); }},
        {"market", [] { return IdleBuyProduct::create(); }},
        {"unlock-mine", unlockMine},
        {"all-level-up", atWork<IdleAllLevelUp>},
        {"offline-earning", offlineEarning},
        {"offline-reward", [] { return OfflineEarningReward::create("36000", 3); }},
        {"instant-cash", atWork<InstantCashPanel>},
        {"jackpot", atWork<JackpotPanel>},
        {"boost", [] { return boost<BoostPanel>(BoostRules::addVideo); }},
        {"boost-100x", [] { return boost<BoostPanel100x>([] {}); }},
        {"boost-100x-running", [] { return boost<BoostPanel100x>(BoostRules::startHundredfold); }},
        {"boost-100x-claim",
         [] { return boost<BoostPanel100x>([] { BoostRules::setLumpSumWaiting(true); }); }},
        {"boost-5x", [] { return BoostPanel5x::create(MineBooks::kFirstShaftIndex); }},
        {"assistant", [] { return ElevatorAssistantPanel::create(); }},
    };
}
