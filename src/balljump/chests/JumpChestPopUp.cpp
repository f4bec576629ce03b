#include "balljump/chests/JumpChestPopUp.h"

#include "balljump/JumpScreen.h"
#include "balljump/Universal.h"
#include "balljump/chests/ChestSlot.h"
#include "core/GameApplication.h"
#include "data/RewardData.h"
#include "data/records/DBUserInfo.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "engine/tree/Action.h"
#include "engine/tree/Input.h"
#include "services/Analytics.h"
#include "services/ReportNames.h"
#include "services/ResourceEventsManager.h"
#include "ui/Counters.h"
#include "ui/HudLayers.h"
#include "ui/MenuAdsLoading.h"
#include "ui/Sounds.h"
#include "ui/WalletBars.h"

namespace {

using JumpScreen::kFolder;

constexpr Vec2 kMiddle{0.5f, 0.5f};
constexpr int kBackdropOpacity = 204;
constexpr float kCrossDrop = 42;

constexpr PictureSpot kBestBar{kFolder, "jump-box-reward-bar.png", kMiddle, {0, 90}};
constexpr PictureSpot kBestGlow{kFolder, "jump-box-reward-bar-glow.png", {1, 0.5f}, {-32, 0}, -1};
constexpr TextSpot kBestText{.fontSize = 24, .shift = {-20, 0}};
constexpr float kBestGemWidth = 35;
constexpr Vec2 kBestGemShift{-28, 0}; // from the bar's right end
constexpr TextSpot kBestAmount{.fontSize = 26, .at = {1, 0.5f}, .shift = {-6, -14}, .outline = 2};
constexpr float kGlowRoundSeconds = 5;

constexpr Vec2 kFirstBox{195.5f, -40}, kBoxStep{-195.5f, 0};
constexpr ChestSlot::Look kBoxLook{.folder = kFolder,
                                   .slot = "jump-box-slot.png",
                                   .emptiedSlot = "jump-box-slot.png",
                                   .closed = "jump-box-locked-icon.png",
                                   .open = "jump-box-open-box-icon.png",
                                   .size = {124, 130},
                                   .pulse = {1.1f, 1},
                                   .prizeScale = 2,
                                   .prizeAmount = {.fontSize = 40, .shift = {0, -45}}};
constexpr PictureSpot kBoxGlow{kFolder, "jump-chest-box-glow.png"};
constexpr float kLidSeconds = 0.5f;

// Below a box.
constexpr TextSpot kFree{.fontSize = 28, .at = {0.5f, 0}, .shift = {0, -15}};
constexpr PictureSpot kTick{kFolder, "jump-box-open-marked.png", {0.5f, 0}, {0, -22}};
constexpr float kOpenFontSize = 24, kLoadingFontSize = 18, kIconMargin = 10;

constexpr TextSpot kPrompt{.fontSize = 30, .shift = {0, -165}, .z = 100};
constexpr TextSpot kOk{.fontSize = 40, .shift = {0, -170}, .z = 100};

constexpr char kSource[] = "HTXGOBestReward";

void report(const std::string& what) {
    sendPlainEvent(std::string("gae") + kSource + "_" + what);
}

void addTurning(Node& parent, const PictureSpot& spot) {
    if (const auto glow = Layout(parent, Layout::Units::Own).picture(spot))
        glow->run(act::forever(act::rotateBy(kGlowRoundSeconds, 360)));
}

std::shared_ptr<MenuItem> createVideoButton() {
    constexpr Folder folder = Folders::kReplaceButtonAdsLoading;
    const auto button = MenuAdsLoading::create(folder + "btn-ads-open-normal.png",
                                               folder + "btn-ads-open-disable.png", "OPEN", kOpenFontSize);
    button->setVideoIcon(folder + "icon-ads-play.png", kIconMargin);
    button->setVideoAdsLoadingIcon(folder + "icon-loading-dot-circle.png", "Loading", kLoadingFontSize,
                                   kIconMargin);
    return button;
}

} // namespace

Weak<JumpChestPopUp> JumpChestPopUp::loadJumpChestPopUp(Weak<JumpChestPopUpDelegate> delegate) {
    Node* const hud = GameApplication::sharedApplication()->hud;
    const auto popUp = hud ? hud->add(makeNode<JumpChestPopUp>(), HudLayers::kButtons) : nullptr;
    if (popUp)
        popUp->delegate = delegate;
    return popUp;
}

bool JumpChestPopUp::init() {
    if (!initWithSmallWindow())
        return false;
    loadBackgroundColor();
    backdropLayer->setOpacity(kBackdropOpacity);
    loadSmallBackground(kFolder + "jump-chest-popup.png");
    loadCrossButton();
    crossMenu->setY(crossMenu->position().y - kCrossDrop * deviceScale());
    loadTitle("REWARDS!");
    titleLabel->setColor(kWhite);
    titleLabel->setBold(true);

    prizes = Prizes::drawForBoxes(Universal::SCORE, application->userInfo->level);
    loadBoxReward();
    loadAllItems();
    prompt = JumpScreen::addCaption(Layout(*this), kPrompt, "TAP TO OPEN");
    JumpScreen::breathe(*prompt);
    bars = WalletBars::addTo(*this);
    return true;
}

void JumpChestPopUp::loadBoxReward() {
    const auto bar = Layout(*this).picture(kBestBar);
    if (!bar)
        return;
    const Layout layout(*bar, Layout::Units::Own);
    addTurning(*bar, kBestGlow);
    layout.text(kBestText, "Best Prize")->setBold(true);
    layout.picture(Counters::icon(Resources::kGems), kBestGemWidth, kBestAmount.at, kBestGemShift);
    layout.text(kBestAmount, getStringFromValue(Prizes::kBest))->setBold(true);
}

void JumpChestPopUp::loadAllItems() {
    const Layout layout(*this);
    for (int i = 0; i < kBoxes; ++i) {
        boxes[i].slot =
            ChestSlot::addTo(layout, *this, layout.point(kMiddle, kFirstBox + kBoxStep * i), kBoxLook, i);
        boxes[i].slot->setCallback([this, i](MenuItem&) { itemsCallback(i); });
        addTurning(*boxes[i].slot, kBoxGlow);
        loadFoot(i, false);
    }
}

void JumpChestPopUp::loadFoot(int place, bool showsPrize) {
    auto& [slot, foot] = boxes[place];
    const Layout layout(*slot, Layout::Units::Own);
    slot->removeChild(foot);
    if (showsPrize) {
        foot = layout.picture(kTick);
    } else if (taken == 0) {
        foot = JumpScreen::addCaption(layout, kFree, "FREE");
    } else {
        const auto button = createVideoButton();
        button->setCallback([this, place](MenuItem&) { itemsCallback(place); });
        foot = slot->add(Menu::create({button}));
        foot->setPosition(layout.point({0.5f, 0}, {0, -button->contentSize().height / 2}));
    }
}

void JumpChestPopUp::loadOkButton() {
    const Layout layout(*this);
    const auto label = createLabel("OK", kOk.fontSize * layout.unit());
    label->setBold(true);
    addLabelShadow(*label);
    const auto button = MenuItem::create(label);
    button->setCallback([this](MenuItem&) { removeFromParent(); });
    JumpScreen::breathe(*button);
    add(Menu::create({button}), kOk.z)->setPosition(layout.point(kOk.at, kOk.shift));
}

void JumpChestPopUp::itemsCallback(int place) {
    if (!boxes[place].slot->isClosed() || shown < taken)
        return;
    playRewardTap();
    if (taken == 0)
        itemsClaimed(place);
    else
        watchAds(place);
}

void JumpChestPopUp::itemsClaimed(int place) {
    const Prize& prize = prizes[taken++];
    RewardData::pay(prize.type, prize.amount);
    report("ItemClicked");
    if (prize.type == Resources::kGems) {
        if (prize.amount == Prizes::kBest)
            report("BestItemClicked");
        ResourceEventsManager::getInstance()->addEvent(GemEvents::kEarn, kSource, "", prize.amount);
    }

    ChestSlot& slot = *boxes[place].slot;
    slot.assign(prize);
    slot.openLid();
    slot.once("collect", kLidSeconds, [this, place] { itemsCollected(place); });
}

void JumpChestPopUp::itemsCollected(int place) {
    ChestSlot& slot = *boxes[place].slot;
    bars->fly(slot.showPrize().type, slot.parent()->toWindow({}));
    prompt->setVisible(false);
    for (int i = 0; i < kBoxes; ++i)
        if (i == place || boxes[i].slot->isClosed())
            loadFoot(i, i == place);
    if (++shown == 1)
        TapRuns::rest(); // the other boxes, which were free, now open for a video
    if (shown == kBoxes)
        loadOkButton();
}

void JumpChestPopUp::watchAds(int place) {
    report("AdsWatchClicked");
    report("AdsWatched");
    if (ConditionalAdsManager::sharedManager()->showConditionalVideoAds(this, kSource))
        videoPlace = place;
}

// If an ad that came late brings a second reward for the same box, another box opens.
void JumpChestPopUp::provideContentForConditionalAd(const std::string&) {
    if (!RewardedVideo::takeReward() || !videoPlace)
        return;
    for (int i = 0; i < kBoxes; ++i) {
        if (const int place = (*videoPlace + i) % kBoxes; boxes[place].slot->isClosed()) {
            playRewardTap();
            return itemsClaimed(place);
        }
    }
}

void JumpChestPopUp::removeFromParentAndCleanup(bool cleanup) {
    if (JumpChestPopUpDelegate* const listener = std::exchange(delegate, nullptr))
        listener->JumpChestPopUpDelegateCallBack({prizes.begin(), prizes.begin() + taken});
    StorePanel::removeFromParentAndCleanup(cleanup);
}
