#include "balljump/Universal.h"

#include "core/Numbers.h"
#include "core/SettingsKeys.h"
#include "engine/system/Settings.h"
#include "engine/tree/Random.h"

#include <algorithm>
#include <cmath>

namespace {

using Universal::RewardPopUp;

constexpr char kCoinsKey[] = "COIN_COUNT";
constexpr char kGamesPlayedKey[] = "GAMESPLAYED";
constexpr char kHighScoreKey[] = "HIGHSCORE";
constexpr char kSelectedSkinKey[] = "selectedBallCharacterId";
constexpr char kPopUpTurnKey[] = "htxGameEndPanelNum";

constexpr int kFirstSkinNumber = 100; // in the names of the ownership flags
constexpr float kEvenWidth = 1136, kEvenHeight = 640;

constexpr int kGoodScore = 20, kPoorRunsForPopUp = 3;
constexpr RewardPopUp kPopUpTurns[] = {RewardPopUp::ChestBoard, RewardPopUp::ChestBoard, RewardPopUp::Boxes};

void store(const char* key, int value) {
    Settings::setInt(key, value);
    Settings::flush();
}

std::string ownershipKey(int skinId) {
    return "SHOP_COLOR_" + std::to_string(kFirstSkinNumber + skinId - BallProperties::kFirstSkin);
}

} // namespace

void Universal::countRun() {
    store(kGamesPlayedKey, Numbers::sum(getGamesPlayed(), 1));
}

int Universal::getGamesPlayed() {
    return Settings::getInt(kGamesPlayedKey);
}

void Universal::offerScore(int score) {
    if (score > getHighScore())
        store(kHighScoreKey, score);
}

int Universal::getHighScore() {
    return Settings::getInt(kHighScoreKey);
}

void Universal::setCoins(int coins) {
    store(kCoinsKey, coins);
}

void Universal::drawBackground() {
    BACKGROUND = Random::between(1, kBackgroundSets);
}

std::string Universal::getResourceNameSuffixWithDevice(const std::string& name,
                                                       const std::string& extension) {
    return name + std::to_string(BACKGROUND) + "." + extension;
}

Universal::ScreenClass Universal::screenClassOf(float width, float height, float deviceScale) {
    const auto percent = [](float share) { return std::lround(share * 100); };
    const long across = percent(width / kEvenWidth), up = percent(height / kEvenHeight);
    if (up <= percent(deviceScale) || across == up)
        return ScreenClass::Even;
    return across > up ? ScreenClass::Wide : ScreenClass::Tall;
}

BallProperties Universal::getCurrentBall() {
    return BallProperties::create(selectedPngNo);
}

int Universal::getSelectedBallCharacterId() {
    const int id = Settings::getInt(kSelectedSkinKey, BallProperties::kFirstSkin);
    return BallProperties::isSkin(id) ? id : BallProperties::kFirstSkin;
}

void Universal::setSelectedBallCharacterId(int id) {
    selectedPngNo = id;
    store(kSelectedSkinKey, id);
}

int Universal::getPurchasePrice() {
    return std::max(Settings::getInt(SettingsKeys::kPurchasePrice), kPriceStep);
}

bool Universal::isSkinOwned(int id) {
    return Settings::getBool(ownershipKey(id));
}

void Universal::setSkinOwned(int id) {
    Settings::setBool(ownershipKey(id), true);
    Settings::flush();
}

void Universal::storePurchase(int id) {
    Settings::setBool(ownershipKey(id), true);
    Settings::setInt(SettingsKeys::kPurchasePrice, Numbers::sum(getPurchasePrice(), kPriceStep));
    setSelectedBallCharacterId(id);
}

RewardPopUp Universal::takeRewardPopUp(int score) {
    if (score < kGoodScore && ++BOXREWARDSHOWCOUNTER < kPoorRunsForPopUp)
        return RewardPopUp::None;
    BOXREWARDSHOWCOUNTER = 0;

    constexpr int kTurns = std::ssize(kPopUpTurns);
    const int turn = Settings::getInt(kPopUpTurnKey);
    store(kPopUpTurnKey, (turn % kTurns + kTurns + 1) % kTurns);
    return turn >= 0 && turn < kTurns ? kPopUpTurns[turn] : RewardPopUp::None;
}
