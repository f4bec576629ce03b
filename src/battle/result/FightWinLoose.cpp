#include "battle/result/FightWinLoose.h"

#include "ads/Ads.h"
#include "ads/VideoAdsManager.h"
#include "battle/BattleKit.h"
#include "battle/result/CampaignProgress.h"
#include "core/Folders.h"
#include "core/KALOApplicationWrapper.h"
#include "core/SettingsKeys.h"
#include "core/TagManager.h"
#include "data/IdleResources.h"
#include "data/MapData.h"
#include "data/Resources.h"
#include "data/RewardData.h"
#include "data/WinUpdate.h"
#include "data/records/DBUserInfo.h"
#include "engine/draw/Texture.h"
#include "engine/nodes/Menu.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "engine/system/Settings.h"
#include "engine/tree/Action.h"
#include "engine/tree/Input.h"
#include "engine/tree/Screen.h"
#include "mine/hud/GameHud.h"
#include "mine/hud/IdleScoreBar.h"
#include "services/Analytics.h"
#include "services/KALOFirebaseManager.h"
#include "services/KALONetworking.h"
#include "services/ReportNames.h"
#include "services/ResourceEventsManager.h"
#include "ui/Counters.h"
#include "ui/Layout.h"
#include "ui/ResourceFlyAnimation.h"
#include "ui/WalletBars.h"

#include <utility>

namespace {

constexpr Size kNeeded{640, 1000};
constexpr int kFieldLayer = 1;
constexpr int kBackdropOpacity = 204;
constexpr WalletBars::Look kBars{1, {-20, -24}, {-10, -74}};

constexpr Vec2 kDoubledCoinsShift{0, -30};
constexpr float kAfterDoubledCoins = 0.5f;

void play(const char* sound) {
    Audio::playEffect(Folders::kReplaceSound + sound);
}

void countWin(const char* counterKey, const NumberedName& event) {
    const int wins = Settings::getInt(counterKey) + 1;
    Settings::setInt(counterKey, wins);
    if (wins <= 5 || wins == 10 || wins == 15 || wins == 20)
        KALONetworking::getInstance()->sendCustomEvent(event(wins));
}

} // namespace

const FightWinLoose::Campaign FightWinLoose::kFirstCampaign{
    .rules = &ResultRules::fromRemote,
    .loadWinButtons = &FightWinLoose::loadFirstCampaignButtons,
    .writeWin = &FightWinLoose::writeFirstCampaignWin,
    .map = PanelId::kFirstCampaign,
    .hasSounds = true,
    .screenName = "Battle_Campaign",
    .reportsDetails = true,
    .winsKey = SettingsKeys::kBattleId,
    .winEvent = ProgressEvents::kBattleComplete,
    .sky = Folders::kReplaceFightWinLoose + "bg-win-background-variant.png",
    .retryButton = Folders::kReplaceFightWinLoose + "btnRetry.png",
    .hint = {.fontSize = 22, .at = {}, .shift = {0, -10}, .box = {380, 0}, .color = {255, 231, 85}},
};

const FightWinLoose::Campaign FightWinLoose::kSecondCampaign{
    .rules = &ResultRules::ofWar,
    .loadWinButtons = &FightWinLoose::loadSecondCampaignButtons,
    .writeWin = &FightWinLoose::writeSecondCampaignWin,
    .map = PanelId::kSecondCampaign,
    .screenName = "Battle",
    .tellsHost = true,
    .winsKey = SettingsKeys::kValorFrontBattleId,
    .winEvent = ProgressEvents::kValorfrontBattleComplete,
    .sky = Folders::kReplaceFightFightDerudi3WinLoose + "bg-defeated-background.png",
    .retryButton = Folders::kReplaceButton + "buy-bg.png",
    .isRetryBlank = true,
    .hint = {.fontSize = 20, .at = {}, .shift = {0, -10}, .box = {380, 0}, .color = {200, 200, 0}},
};

std::shared_ptr<FightWinLoose> FightWinLoose::create(const FoughtBattle& battle, bool won) {
    return makeNode<FightWinLoose>(battle, won);
}

bool FightWinLoose::init(const FoughtBattle& fought, bool isWon) {
    if (!initWithTouch())
        return false;
    battle = fought;
    won = isWon;
    campaign = battle.campaign == MapData::kFirstCampaign ? &kFirstCampaign : &kSecondCampaign;
    rules = campaign->rules();
    // Decided now: once the win is written, the level may rise before the rewards are shown.
    levelBefore = application->userInfo->level;
    hasChests = won && rules.canShowCampaignBattleBoxReward(levelBefore);
    if (campaign->tellsHost)
        GameHud::updateUserInfo("FightWinLoose");

    coverMainScreen();
    TapRuns::rest();
    loadBackgroundColor();
    backdropLayer->setOpacity(kBackdropOpacity);
    field = addField(kNeeded, kFieldLayer);
    bars = WalletBars::addTo(*this, kBars); // before the payment, so that the cash bar shows the old amount
    bars->gemsBar->setVisible(false);

    Audio::playEffect(Folders::kReplaceSoundFight + (won ? "victory.mp3" : "failure.mp3"));
    if (won && !hasChests)
        claimReward();
    if (won) {
        loadVictory();
        (this->*campaign->loadWinButtons)();
    } else {
        loadDefeat();
        loadRetryButton();
    }
    reportResult();
    if (won)
        (this->*campaign->writeWin)();
    return true;
}

FightWinLoose::~FightWinLoose() {
    WinUpdate::finish(); // a test may end the game while the result shows
    // The battle and its field, which is a large picture, are gone only now.
    MainThread::post(Texture::dropUnused);
}

void FightWinLoose::reportResult() {
    KALOFirebaseManager& analytics = *KALOFirebaseManager::sharedManager();
    if (campaign->reportsDetails) {
        // In the statistics, the place of a defeat begins with "Map_" and a blank.
        const std::string place = (won ? "Map_" : "Map_ ") + std::to_string(battle.mapId) + "_Battle_" +
                                  std::to_string(battle.battleId);
        analytics.sendAnalyticsEvent("FightDerudi_Campaign",
                                     won ? "CampaignBattleWin" : "CampaignBattleLoose", place);
    }
    analytics.sendAnalyticsEvent("gaeFightWinLoose", std::to_string(levelBefore));
    analytics.setCurrentScreen(campaign->screenName, "FightWinLoose");
    if (won)
        countWin(campaign->winsKey, campaign->winEvent);
}

void FightWinLoose::writeFirstCampaignWin() {
    CampaignProgress::updateBattleCampaign(battle.mapId, battle.battleId,
                                           [panel = Weak<FightWinLoose>(this)] {
                                               if (!panel || !panel->parent())
                                                   return;
                                               panel->levelAfter = panel->application->userInfo->level;
                                               panel->loadAdWachBtn();
                                               panel->loadAdsStatus();
                                           });
}

void FightWinLoose::writeSecondCampaignWin() {
    CampaignProgress::updateBattleCampaign2Data(battle.mapId, battle.battleId);
}

// -- payments

BigNumber FightWinLoose::cashFor(int listedAmount) const {
    if (!rules.paysByIncome())
        return std::to_string(listedAmount);
    return ClickerCalculation::multiplication(std::to_string(TagManager::getBattleRewardAmountMultiplier()),
                                              IdleScoreBar::sharedManager()->getIdleCashAmount());
}

void FightWinLoose::claimReward() {
    Transaction together;
    for (const ResourceEntry& reward : RewardData::resourceReward(battle.rewards))
        if (reward.id == Resources::kCoins)
            IdleResources::sharedManager()->addResource(IdleResources::kCash, cashFor(reward.amount), true);
        else
            RewardData::pay(reward.id, reward.amount);
    together.commit();
    if (const int gems = Resources::getAmountResource(battle.rewards, Resources::kGems); gems > 0)
        ResourceEventsManager::getInstance()->addEvent(GemEvents::kEarn, "AfterFight", "Claim", gems);
}

void FightWinLoose::button2xCallBack() {
    if (ConditionalAdsManager::sharedManager()->showConditionalVideoAds(this, "BattleEndCollectX2"))
        videoPurpose = VideoPurpose::DoubleReward;
    sendPlainEvent("gaeIdle_BattleEndCollectX2");
}

void FightWinLoose::showVideoAdsBattleCampaign2() {
    if (Ads::isUnderWay())
        return;
    VideoAdsManager& videos = *VideoAdsManager::sharedManager();
    if (!videos.isVideoAdsAvailable())
        return showNotice(KALOApplicationWrapper::isConnectedToInternet()
                              ? "Video is not available right now."
                              : "Connect to the internet to watch the video.");
    videoPurpose = VideoPurpose::DoubleWarReward;
    sendPlainEvent("gaeAdViewPanel_ValorfrontFightSinLoose");
    application->adPlacement = "ValorfrontFightWinLoose";
    videos.showVideoAds(this);
}

void FightWinLoose::provideContentForViewAdd(const std::string&) {
    if (!RewardedVideo::takeReward())
        return;
    switch (std::exchange(videoPurpose, VideoPurpose::None)) {
    case VideoPurpose::None:
        return;
    case VideoPurpose::ExtraGems:
        return claimExtraGems();
    case VideoPurpose::DoubleReward:
        return claimDoubleReward();
    case VideoPurpose::DoubleWarReward:
        claimReward();
        return removeFromParent();
    }
}

void FightWinLoose::claimDoubleReward() {
    claimReward();
    claimMenu->setVisible(false);
    if (adMenu)
        adMenu->setVisible(false);
    fly(Resources::kCoins, toWindow(Layout(*this).point({0.5f, 0.5f}, kDoubledCoinsShift)));
    run(act::sequence({
        act::delay(ResourceFlyAnimation::totalDuration),
        act::call([this] {
            play("coinAd.mp3");
            bars->update(Resources::kCoins);
        }),
        act::delay(kAfterDoubledCoins),
        act::call([this] { collect(); }),
    }));
}

// -- the ways out

void FightWinLoose::collectCallBack() {
    if (videoPurpose != VideoPurpose::None && Ads::isUnderWay())
        return;
    const bool hasOffer = levelAfter && ResultRules::isOfferLevel(*levelAfter);
    collect();
    if (rules.adsType == ResultRules::kAdAfterButton && !hasOffer)
        Ads::showInterstitial({.source = "fight"});
}

void FightWinLoose::collect(bool isReported) {
    if (isReported && campaign->reportsDetails)
        sendPlainEvent(isNoThanks ? "gaeFightWinLoose_NoThanks" : "gaeFightWinLoose_Collect");
    if (campaign->hasSounds)
        play("auto-reward-collect.mp3");
    removeFromParent();
    if (rules.opensMapAfterWin(battle.battleId))
        GameHud::loadStorePanel(campaign->map);
}

void FightWinLoose::retry() {
    if (campaign->hasSounds)
        play("click.mp3");
    removeFromParent();
    if (rules.opensMapAfterDefeat())
        GameHud::loadStorePanel(campaign->map);
}

void FightWinLoose::removeFromParentAndCleanup(bool cleanup) {
    ResourceEventsManager::getInstance()->sendDataToFireBase();
    if (const auto scene = std::exchange(battle.scene, nullptr))
        scene->removeFromParent();
    StorePanel::removeFromParentAndCleanup(cleanup);
}
