#include "upgrades/boosts/BoostManager.h"

#include "core/GameApplication.h"
#include "core/TagManager.h"
#include "data/IdleItemData.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "engine/tree/Action.h"
#include "mine/ControlNode.h"
#include "mine/MineParts.h"
#include "mine/hud/FeatureGate.h"
#include "mine/hud/GameHud.h"
#include "mine/hud/IdleScoreBar.h"
#include "ui/FitText.h"
#include "ui/HudLayers.h"
#include "upgrades/PanelParts.h"
#include "upgrades/boosts/BoostPanel.h"
#include "upgrades/boosts/BoostPanel100x.h"
#include "upgrades/boosts/BoostRules.h"
#include "upgrades/rewards/CashRules.h"

// What the two buttons differ in.
struct BoostOffer {
    const char* name; // of the button's node
    Folder folder;
    const char *picture, *lockPicture;
    GameHud::Spot spot;
    RemoteInt isOn;
    RemoteText gate;
    const char* featureName;
    ControlNode::Feature alertTag;
    const char* unannouncedKey;
    const char* lockedHint; // follows "Unlock mine 4"
    const char* sound;
    std::shared_ptr<Node> (*createPanel)();
};

namespace {

constexpr BoostOffer kFourHours{
    .name = "btnBoost",
    .folder = Folders::kImagesIdleGameStoreBoost,
    .picture = "btn-boost-hud-small.png",
    .lockPicture = "btn-boost-hud-locked.png",
    .spot = GameHud::Spot::AboveMiniGame,
    .isOn = TagManager::isBoostEnable,
    .gate = TagManager::getBoostEnableLevel,
    .featureName = "Boost",
    .alertTag = ControlNode::Boost,
    .unannouncedKey = "BoostIsLocked",
    .lockedHint = " to avail Boost 4 hours.",
    .sound = "boost-4-hours.mp3",
    .createPanel = []() -> std::shared_ptr<Node> { return BoostPanel::create(); },
};

constexpr BoostOffer kHundredfold{
    .name = "btnBoost100",
    .folder = Folders::kImagesIdleGameStoreBoost100,
    .picture = "btn-boost-hud-100x.png",
    .lockPicture = "btn-boost-hud-100x-locked.png",
    .spot = GameHud::Spot::BelowDailyTask,
    .isOn = TagManager::isBoost100Enable,
    .gate = TagManager::getBoost100EnableLevel,
    .featureName = "Boost 100",
    .alertTag = ControlNode::Boost100,
    .unannouncedKey = "Boost100IsLocked",
    .lockedHint = " to avail Boost 100x.",
    .sound = "tap-button.mp3",
    .createPanel = []() -> std::shared_ptr<Node> { return BoostPanel100x::create(); },
};

// In the buttons' own units.
constexpr TextSpot kTimeCaption{.fontSize = 20, .at = {0.5f, 0}, .shift = {0, 16}, .z = 1, .outline = 2};
constexpr TextSpot kFactorCaption{.fontSize = 24, .shift = {0, -18}, .z = 1, .outline = 2};
constexpr float kCaptionRoom = 78;
constexpr PictureSpot kGlow{kHundredfold.folder, "btn-boost-hud-100x-glow.png", {0.5f, 0.5f}, {}, -1};
constexpr float kGlowRoundSeconds = 10;

constexpr char kDoublingTimer[] = "updateTimeLeft", kHundredfoldTimer[] = "updateBoost100TimeLeft";

Weak<BoostManager> current;

bool isOpen(const BoostOffer& offer) {
    return IdleItemData::checkEnableLevel(offer.gate());
}

void press(const BoostOffer& offer) {
    if (!isOpen(offer))
        return FeatureGate::refuse(offer.gate, offer.lockedHint);
    Audio::playEffect(Folders::kReplaceSound + offer.sound);
    GameApplication::sharedApplication()->hud->add(offer.createPanel(), HudLayers::kPanel);
}

void announce(const BoostOffer& offer, const MenuItem& item) {
    if (ControlNode* const mine = ControlNode::sharedManager())
        mine->showAlertForNewFeatureUnlock(offer.featureName, offer.alertTag, item.parent()->position());
}

} // namespace

BoostManager* BoostManager::sharedManager() {
    return current;
}

bool BoostManager::init() {
    current = this;
    loadBoostData();
    loadBoost100Data();
    return true;
}

// -- four hours

void BoostManager::addFourHours() {
    BoostRules::addVideo();
    loadBoostData();
}

void BoostManager::loadBoostData() {
    doubling = BoostRules::doubling();
    if (doubling.isRunning())
        eachSecond(kDoublingTimer, [this] { updateTimeLeft(); });
    showTimeLeft();
    IdleScoreBar::sharedManager()->checkBoostOn();
}

void BoostManager::updateTimeLeft() {
    doubling.tick();
    showTimeLeft();
    if (doubling.isRunning())
        return;
    cancel(kDoublingTimer);
    BoostRules::endDoubling();
    IdleScoreBar::sharedManager()->checkBoostOn();
}

std::string BoostManager::timeLeftText() const {
    if (doubling.isRunning())
        return StorePanel::getClockTimeString(timeLeft());
    return TagManager::isMinigameButtonEnabled() == 1 ? "" : "Boost 4 Hours";
}

void BoostManager::showTimeLeft() {
    IdleScoreBar::sharedManager()->updateTimerCount(StorePanel::getClockTimeString(timeLeft()));
    if (boostTitleLabel) {
        boostTitleLabel->setText(timeLeftText());
        fitText(*boostTitleLabel, kCaptionRoom);
    }
    News<WalletListener>::tell([](WalletListener& listener) { listener.incomeChanged(); });
}

// -- hundredfold

void BoostManager::startBoost100() {
    BoostRules::startHundredfold();
    loadBoost100Data();
}

// From here on a timer counts, not the clock: the game pays nothing in the background, so the boost waits.
void BoostManager::loadBoost100Data() {
    const Countdown stored = BoostRules::storedHundredfold();
    if (!stored.isRunning())
        return;
    hundredfoldLeft = stored.left();
    every(kHundredfoldTimer, 1, [this] { updateBoost100TimeLeft(); });
}

void BoostManager::updateBoost100TimeLeft() {
    if (--hundredfoldLeft < 0)
        cancel(kHundredfoldTimer);
    else if (!BoostRules::isLumpSumWaiting())
        CashRules::pay(BoostRules::hundredfold(IdleScoreBar::sharedManager()->getIdleCashAmount(), 1));
    News<WalletListener>::tell([](WalletListener& listener) { listener.incomeChanged(); });
}

// -- buttons

void BoostManager::loadHudButton() {
    if (!loadButton(boostButton, kFourHours))
        return;
    boostTitleLabel = Layout(*boostButton.item, Layout::Units::Own).text(kTimeCaption, "");
    showTimeLeft();
    GameHud::sharedManager()->showBottomBar();
}

void BoostManager::loadHudButtonBoost100() {
    if (loadButton(boost100Button, kHundredfold)) {
        const Layout layout(*boost100Button.item, Layout::Units::Own);
        PanelParts::addLine(layout, kFactorCaption, std::to_string(TagManager::getBoost100Value()) + "x",
                            kCaptionRoom);
        if ((boost100Glow = layout.picture(kGlow)))
            boost100Glow->run(act::forever(act::rotateBy(kGlowRoundSeconds, 360)));
    }
    MineParts::setShown(boost100Glow, isOpen(kHundredfold));
}

bool BoostManager::loadButton(Button& button, const BoostOffer& offer) {
    const bool isOn = offer.isOn() == 1;
    if (button.item) {
        button.item->parent()->setVisible(isOn);
        if (isOn && button.item->hasChild(button.lock) && isOpen(offer)) {
            button.item->removeChild(button.lock);
            GameHud::showLockChainAnimation(*button.item);
            announce(offer, *button.item);
        }
        return false;
    }
    const bool showsLock = TagManager::lockHudButtons() == FeatureGate::kLocksOnButtons;
    if (!isOn || !(isOpen(offer) || showsLock) ||
        ClickerCalculation::isNumberZero(IdleScoreBar::sharedManager()->getIdleCashAmount()))
        return false;
    button.item = Layout(*this).button({offer.folder, offer.picture}, [&offer](MenuItem&) { press(offer); });
    button.item->setName(offer.name);
    button.item->parent()->setPosition(GameHud::sharedManager()->placeOf(offer.spot));
    if (!isOpen(offer))
        button.lock = Layout(*button.item, Layout::Units::Own).picture({offer.folder, offer.lockPicture});
    return true;
}

void BoostManager::showBoostUnlockAlert() {
    for (const auto& [item, offer] :
         {std::pair{boostButton.item, &kFourHours}, {boost100Button.item, &kHundredfold}})
        if (item && offer->isOn() == 1 && FeatureGate::takeAnnouncement(offer->gate, offer->unannouncedKey))
            announce(*offer, *item);
}

void BoostManager::adBtnCallBack() {
    press(kFourHours);
}

void BoostManager::boost100CallBack() {
    press(kHundredfold);
}
