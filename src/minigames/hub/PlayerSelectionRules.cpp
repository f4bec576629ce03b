#include "minigames/hub/PlayerSelection.h"

#include "core/Folders.h"
#include "core/GameApplication.h"
#include "core/KALOApplicationWrapper.h"
#include "core/Numbers.h"
#include "core/TagManager.h"
#include "data/IdleItemData.h"
#include "data/records/DBIdleItem.h"
#include "data/records/DBProductInfo.h"
#include "engine/system/Audio.h"
#include "engine/system/Files.h"
#include "engine/system/Settings.h"
#include "features/goals/GoalHud.h"
#include "mine/hud/GameHud.h"
#include "minigames/MinigameLauncher.h"
#include "minigames/MinigameRules.h"
#include "minigames/hub/MinigameTable.h"
#include "ui/AlertView.h"

#include <algorithm>

namespace {

constexpr char kProductKey[] = "Minigame_Product_Id_";
constexpr char kProgressKey[] = "Minigame_Progress_";
constexpr char kResultShownKey[] = "Minigame_isShownAtFirstSession";

constexpr int kFirstCreature = 2808, kFirstWaterCreature = 2357;
constexpr char kUnlistedGate[] = "3003,1";

void store(const char* key, int value) {
    Settings::setInt(key, value);
    Settings::flush();
}

std::string lockedMessage(const std::string& gate) {
    if (IdleItemData::getShaftGate(gate).empty())
        return "This game is Locked.";
    const auto fields = GameApplication::componentsSeparatedByString(gate, ",");
    const std::string mine = std::to_string(DBIdleItem::getIdleItem(Numbers::toInt(fields[0]))->mineNumber);
    const int level = Numbers::toInt(fields[1]);
    return level == 1 ? "You have to unlock mine " + mine + "."
                      : "You have to update mine " + mine + " to level " + std::to_string(level) + ".";
}

} // namespace

int PlayerSelection::getStoredProductId() {
    const bool isWater = GameApplication::sharedApplication()->isWaterTitle;
    return Settings::getInt(kProductKey, isWater ? kFirstWaterCreature : kFirstCreature);
}

int PlayerSelection::getSelectedProductId() {
    const int stored = getStoredProductId();
    const auto& all = DBProductInfo::getAllProductInfo();
    const bool isKnown =
        std::ranges::any_of(all, [&](const auto& info) { return info->productId == stored; });
    return isKnown ? stored : kFirstCreature;
}

void PlayerSelection::setSelectedProductId(int productId) {
    store(kProductKey, productId);
}

int PlayerSelection::getMinigameProgress() {
    return Settings::getInt(kProgressKey, 1);
}

void PlayerSelection::updateMinigameProgress() {
    store(kProgressKey, MinigameRules::nextProgress(getMinigameProgress()));
}

bool PlayerSelection::isShownAtFirstSession() {
    return Settings::getInt(kResultShownKey) != 0;
}

void PlayerSelection::updateShownAtFirstSession() {
    store(kResultShownKey, 1);
    startGoals();
}

// If the game began in the hub, the goals start only here.
void PlayerSelection::startGoals() {
    if (GameHud::sharedManager())
        GoalHud::addToHud();
}

bool PlayerSelection::isFirstSessionFlow() {
    return !isShownAtFirstSession() && TagManager::loadMinigameAtStart() == 1;
}

std::string PlayerSelection::getMinigameUnlock(int hubId) {
    const auto gates =
        GameApplication::componentsSeparatedByString(TagManager::getMingamesUnlockLevel(), ";");
    return hubId >= 1 && hubId <= std::ssize(gates) ? gates[hubId - 1] : kUnlistedGate;
}

bool PlayerSelection::isMinigameEnable(int hubId) {
    return IdleItemData::checkEnableLevel(getMinigameUnlock(hubId)) ||
           MinigameTable::getTotalNumberOfAdsSeen(hubId) >= MinigameTable::getTotalNumberOfAdsNeed(hubId);
}

void PlayerSelection::showLockedAlert(int hubId) {
    AlertView::create("Can't play???", lockedMessage(getMinigameUnlock(hubId)))->show();
}

bool PlayerSelection::loadMinigame(int hubId) {
    Audio::playEffect(Folders::kReplaceSound + "tap-button.mp3");
    return MinigameLauncher::startByCard(hubId);
}

std::string PlayerSelection::getCountryName() {
    const std::string code = GameApplication::capitalizeWord(KALOApplicationWrapper::getUserCountryCode());
    const ValueMap names =
        Files::readPlist(Folders::kImagesIdleGameStorePlayerSelection + "country-names.plist");
    const auto name = names.find(code);
    return name == names.end() ? code : name->second.asText();
}

PlayerSelection::Creatures PlayerSelection::inOrderOfCards(Creatures all, int playerLevel) {
    const auto outOfReach =
        std::ranges::stable_partition(all, [&](const auto& info) { return info->level <= playerLevel; });
    std::reverse(all.begin(), outOfReach.begin());
    return all;
}
