#include "features/wheel/LuckyGiftsPanel.h"

#include "ads/Ads.h"
#include "core/Folders.h"
#include "data/RewardData.h"
#include "engine/system/Audio.h"
#include "engine/tree/Action.h"
#include "engine/tree/Random.h"
#include "features/wheel/LuckyGifts.h"
#include "mine/hud/GameHud.h"
#include "services/Analytics.h"
#include "ui/AlertView.h"
#include "ui/HudLayers.h"
#include "ui/Sounds.h"

namespace {

constexpr int kFewestRounds = 3, kRoundChoices = 3;
constexpr float kGlideSeconds = 0.25f;
constexpr char kReelTimer[] = "loop1";

// The names in the reports, by `CallFrom`; the first row serves all other values.
struct Opener {
    const char *placement, *openEvent, *eventPrefix;
};
constexpr Opener kOpeners[] = {
    {"LuckyGifts", "Open", ""},
    {"LuckyGifts_Gamehud", "Open_GameHud", ""},
    {"LuckyGifts_Minigame", "Open_MiniGame", ""},
    {"LuckyGifts_HtxGameEnd", "Open_HtxGameEnd", "HTXGE_"},
};
const Opener* opener = kOpeners; // set by the latest `loadLuckyGiftsPanel`

void report(const std::string& event) {
    sendPlainEvent("gaeLuckyGifts_" + event);
}

void reportForOpener(const std::string& event) {
    report(opener->eventPrefix + event);
}

int playBeep(bool loops) {
    return Audio::playEffect(Folders::kReplaceSoundMinigameHopTrio + "lucky-gift-spin-beep.mp3", loops);
}

} // namespace

void LuckyGiftsPanel::loadLuckyGiftsPanel(CallFrom from) {
    opener = &kOpeners[from > 0 && from < std::ssize(kOpeners) ? from : 0];
    GameHud::loadStorePanel(PanelId::kLuckyGifts);
}

void LuckyGiftsPanel::reportOpening() const {
    report(opener->openEvent);
}

// -- the three ways to a spin

void LuckyGiftsPanel::btnSpinCallBack() {
    if (isBusy)
        return;
    playRewardTap();
    reportForOpener("SpinBy_Free");
    isFreeSpinOpen = true;
    startSpin();
}

void LuckyGiftsPanel::btnOpenByGemsCallBack() {
    if (isBusy || Ads::isUnderWay()) // a video that ends during a spin would pay nothing
        return;
    playRewardTap();
    reportForOpener("SpinBy_Gems_Clicked");
    if (!LuckyGifts::buySpin())
        return AlertView::create("Can't Purchase!", "You do not have enough resources to buy this item.")
            ->show();
    report("SpinBy_Gems");
    updateBars();
    startSpin();
}

void LuckyGiftsPanel::btnWatchAdsCallBack() {
    if (isBusy)
        return;
    playRewardTap();
    reportForOpener("AdWatchClicked");
    reportForOpener("AdWatched");
    ConditionalAdsManager::sharedManager()->showConditionalVideoAds(this, opener->placement);
}

void LuckyGiftsPanel::provideContentForConditionalAd(const std::string&) {
    if (isBusy || !RewardedVideo::takeReward())
        return;
    reportForOpener("AdWatchCompleted");
    report("SpinBy_Ads");
    startSpin();
}

// -- the spin

void LuckyGiftsPanel::startSpin() {
    isBusy = true;
    unpaidSlot = LuckyGifts::getWeightedRandomPosition();
    reel.start(*unpaidSlot, kFewestRounds + Random::next() % kRoundChoices);
    spinSound = playBeep(true);
    every(kReelTimer, Reel::kTickSeconds, [this] { loop1(); });
    hideWhenSpinStart();
}

void LuckyGiftsPanel::loop1() {
    const bool goesOn = reel.tick();
    reelMover->setX(reel.x());
    if (goesOn)
        return;
    cancel(kReelTimer);
    reelMover->run(
        act::sequence({act::moveTo(kGlideSeconds, {reel.target(), 0}), act::call([this] { stopSpin(); })}));
}

void LuckyGiftsPanel::stopSpin() {
    reel.settle();
    stopSpinSound();
    playBeep(false);
    noteFreeSpin();
    flyPrizeToChest();
}

void LuckyGiftsPanel::stopSpinSound() {
    if (const auto id = std::exchange(spinSound, {}))
        Audio::stopEffect(*id);
}

void LuckyGiftsPanel::noteFreeSpin() {
    if (std::exchange(isFreeSpinOpen, false))
        LuckyGifts::useFreeSpin();
}

// -- the prize

// The offer is shown before the prize is paid, so that its counters start from the old amounts.
void LuckyGiftsPanel::offerPrize() {
    const LuckyGifts::Prize& prize = LuckyGifts::kPrizes[*unpaidSlot];
    parent()
        ->add(RewardDoubleClaimPanel::create(prize.type, prize.amount), HudLayers::kAbovePanel)
        ->delegate = this;
    payPrize();
}

void LuckyGiftsPanel::payPrize() {
    if (const auto slot = std::exchange(unpaidSlot, {}))
        RewardData::pay(LuckyGifts::kPrizes[*slot].type, LuckyGifts::kPrizes[*slot].amount);
}

void LuckyGiftsPanel::RewardDoubleClaimDelegateCallBack() {
    isBusy = false;
    updateBars();
    updatedSpinButton();
    showAfterSpinStop();
}

// The free spin is used up before its prize is paid, so that it can't pay twice if the process is killed in
// between.
void LuckyGiftsPanel::removeFromParentAndCleanup(bool cleanup) {
    noteFreeSpin();
    payPrize();
    StorePanel::removeFromParentAndCleanup(cleanup);
}

// Unlike `removeFromParentAndCleanup`, also called when the wheel's parent is removed.
void LuckyGiftsPanel::leftScene() {
    stopSpinSound();
}
