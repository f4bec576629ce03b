#include "balljump/chests/PGBoard.h"

#include "balljump/chests/ChestSlot.h"
#include "core/GameApplication.h"
#include "core/Localized.h"
#include "core/TagManager.h"
#include "data/DailyTaskData.h"
#include "data/records/Database.h"
#include "engine/system/Audio.h"
#include "engine/tree/Action.h"
#include "mine/hud/GameHud.h"
#include "mine/hud/PanelId.h"
#include "services/Analytics.h"
#include "services/ReportNames.h"
#include "services/ResourceEventsManager.h"
#include "ui/Counters.h"
#include "ui/FitText.h"
#include "ui/HudLayers.h"
#include "ui/KeyRow.h"
#include "ui/ResourceFlyAnimation.h"
#include "ui/Sounds.h"
#include "ui/WalletBars.h"

#include <algorithm>

namespace {

using CallFrom = PGBoard::CallFrom;

constexpr Folder kFolder = Folders::kImagesMiniGamePuzzleGame;
constexpr Size kRoom{640, 1000};
constexpr Vec2 kMiddle{0.5f, 0.5f};

constexpr PictureSpot kBanner{kFolder, "puzzle-game-banner.png", kMiddle, {0, 250}};
constexpr TextSpot kBannerTitle{.fontSize = 30, .at = {0.5f, 1}, .shift = {0, -30}};
constexpr TextSpot kBannerAmount{.fontSize = 40, .shift = {50, -50}, .z = 1, .outline = 2};
constexpr float kBannerGemWidth = 88;
constexpr Vec2 kBannerGemShift{0, -10};

constexpr PictureSpot kWall{kFolder, "puzzle-game-market-bg.png", kMiddle, {0, -100}};
constexpr int kColumns = 3;
constexpr Vec2 kChestStep{142.5f, -137.5f};
constexpr ChestSlot::Look kChestLook{.folder = kFolder,
                                     .slot = "puzzle-game-slot.png",
                                     .emptiedSlot = "puzzle-game-slot-collected.png",
                                     .closed = "puzzle-game-locked-icon.png",
                                     .open = "puzzle-game-open-box-icon.png",
                                     .size = {145, 145},
                                     .pulse = {0.95f, 1.05f},
                                     .prizeScale = 1,
                                     .prizeAmount = {.fontSize = 28, .shift = {0, -35}}};
constexpr int kAdIconLayer = 2;

// The key row and the buttons take turns on one spot.
constexpr Vec2 kFootShift{0, -450};
constexpr float kFootScale = 0.9f;
constexpr PictureSpot kWatchAds{kFolder, "btn-puzzle-game-watch-ads.png", kMiddle, kFootShift, 1, kFootScale};
constexpr PictureSpot kOk{kFolder, "btn-rect-cir-green-nor.png", kMiddle, kFootShift, 1, kFootScale};
constexpr Color kOnGreen{0, 68, 6};
constexpr TextSpot kGet{.fontSize = 32, .at = {0.5f, 0}, .shift = {-6, 56}, .color = kOnGreen};
constexpr TextSpot kByWatching{.fontSize = 18, .at = {0.5f, 0}, .shift = {0, 28}, .color = kOnGreen};
constexpr float kVideoTextWidth = 140; // between video sign and key
constexpr TextSpot kOkText{.fontSize = 60, .shift = {0, 5}, .outline = 2};
constexpr TextSpot kUnlockText{.fontSize = 40, .shift = {0, 5}, .outline = 2};
constexpr float kOkTextWidth = 270;
constexpr TextSpot kSelect{.fontSize = 40, .at = {0.5f, 1}, .shift = {0, 30}, .outline = 2};
constexpr Vec2 kFreeKeyShift{0, -385};
constexpr TextSpot kFreeKeyText{.fontSize = 16, .color = kBlack};

constexpr float kAppearSeconds = 0.05f; // from one chest to the next
constexpr float kSlideFrom = -265, kSlideSeconds = 0.5f;
constexpr float kKeySeconds = 0.85f, kLidSeconds = 0.5f, kGemsSeconds = 1.5f;
constexpr int kFlightLayer = 10000;

// In the order of `CallFrom`.
constexpr const char* kPlacements[] = {"PGBoard",           "PGBoard_GameHud",         "PGBoard_BallShop",
                                       "PGBoard_DailyTask", "PGBoard_Campaign_Battle", "PGBoard_HTXEnd"};

CallFrom opener = CallFrom::None;

} // namespace

Weak<PGBoard> PGBoard::loadPGBoardPanel(CallFrom from) {
    opener = from;
    Node* const hud = GameApplication::sharedApplication()->hud;
    // The battle result stays open, on the panels' layer.
    const int z = from == CallFrom::CampaignBattle ? HudLayers::kAbovePanel : HudLayers::kButtons;
    return hud ? hud->add(create(), z) : nullptr;
}

bool PGBoard::init() {
    if (!initWithTouch())
        return false;
    coverMainScreen();
    loadBackground(kFolder + "puzzle-game-bg.png");
    loadCrossButton(kFolder + "btn-in-app-cross.png");
    bars = WalletBars::addGemsTo(*this);

    prizes = Prizes::drawForBoard();
    field = addField(kRoom);
    loadBanner();
    loadAllItems();
    loadWatchAdsBtn();
    loadFreeKeyBar();
    updateFreeKeyBar();
    loadAnimation();
    return true;
}

void PGBoard::loadBanner() {
    const auto banner = Layout(*field, Layout::Units::Own).picture(kBanner);
    if (!banner)
        return;
    const Layout layout(*banner, Layout::Units::Own);
    layout.text(kBannerTitle, localized("Best Reward"))->setBold(true);
    layout.picture(Counters::icon(Resources::kGems), kBannerGemWidth, kMiddle, kBannerGemShift);
    layout.text(kBannerAmount, getStringFromValue(Prizes::kBest))->setBold(true);
}

void PGBoard::loadAllItems() {
    const Layout layout(*field, Layout::Units::Own);
    layout.picture(kWall);
    for (int i = 0; i < kChests; ++i) {
        const Vec2 fromMiddle{kChestStep.x * (i % kColumns - 1), kChestStep.y * (i / kColumns - 1)};
        auto& [slot, adIcon] = chests[i];
        slot =
            ChestSlot::addTo(layout, *field, layout.point(kWall.at, kWall.shift + fromMiddle), kChestLook, i);
        slot->setCallback([this, i](MenuItem&) { itemsCallback(*chests[i].slot); });
        adIcon = slot->add(Sprite::create(), kAdIconLayer);
        adIcon->setPicture(kFolder + "ad-icon.png");
        adIcon->setName("adIcon");
        adIcon->setAnchor({0, 1});
        adIcon->setY(slot->contentSize().height);
    }
}

void PGBoard::loadWatchAdsBtn() {
    const Layout layout(*field, Layout::Units::Own);
    keyRow = field->add(KeyRow::create(0));
    keyRow->setScale(kFootScale);
    keyRow->setPosition(layout.point(kMiddle, kFootShift));
    Layout(*keyRow, Layout::Units::Own).text(kSelect, localized("Select a Chest"))->setBold(true);

    const auto video = layout.button(kWatchAds, [this](MenuItem&) { watchAds(); });
    const Layout onVideo(*video, Layout::Units::Own);
    fitText(*onVideo.text(kGet, localized("Get") + " " + std::to_string(kMostKeys)), kVideoTextWidth);
    fitText(*onVideo.text(kByWatching, localized("By Watching Ad")), kVideoTextWidth);
    watchAdsMenu = video->parent();

    const auto ok = layout.button(kOk, [this](MenuItem&) { removeFromParent(); });
    const bool leadsToShop = opener == CallFrom::BallShop;
    const auto text = Layout(*ok, Layout::Units::Own)
                          .text(leadsToShop ? kUnlockText : kOkText,
                                leadsToShop ? "Unlock " + application->creatureNoun : "OK");
    text->setBold(true);
    fitText(*text, kOkTextWidth);
    okMenu = ok->parent();
}

void PGBoard::loadFreeKeyBar() {
    freeKeyBar = field->add(Sprite::create(), 1);
    freeKeyBar->setPicture(kFolder + "jigsaw-time-bar.png");
    freeKeyBar->setPosition(Layout(*field, Layout::Units::Own).point(kMiddle, kFreeKeyShift));
    freeKeyLabel = Layout(*freeKeyBar, Layout::Units::Own).text(kFreeKeyText, "");
}

void PGBoard::loadAnimation() {
    for (int i = 0; i < kChests; ++i)
        chests[i].slot->appearAfter(i * kAppearSeconds);

    Node& foot = keyRow->isVisible() ? *keyRow : *watchAdsMenu;
    const Vec2 place = foot.position();
    foot.setY(kSlideFrom);
    foot.run(act::moveTo(kSlideSeconds, place));
    if (freeKeyBar->isVisible()) {
        freeKeyBar->setVisible(false);
        freeKeyBar->once("show", kSlideSeconds, [this] { updateFreeKeyBar(); });
    }
}

void PGBoard::loadUnlockedKeys() {
    const int keys = getUnlockedKeysAmount();
    keyRow->setKeys(keys);
    keyRow->setVisible(keys > 0 && !isCollectCompleted());
    watchAdsMenu->setVisible(keys <= 0 && !isCollectCompleted());
    okMenu->setVisible(isCollectCompleted());
    for (const auto& [slot, adIcon] : chests)
        adIcon->setVisible(keys <= 0 && slot->isClosed());
}

void PGBoard::updateFreeKeyBar() {
    const int seconds = grantFreeKey();
    loadUnlockedKeys();
    freeKeyBar->setVisible(seconds > 0);
    freeKeyLabel->setText(timeFormatter(seconds));
    if (seconds <= 0)
        cancel("updateTimer");
    else if (!isPending("updateTimer"))
        eachSecond("updateTimer", [this] { updateFreeKeyBar(); });
}

void PGBoard::itemsCallback(ChestSlot& slot) {
    if (!slot.isClosed() || !tapsAllowed)
        return;
    playRewardTap();
    const int keys = getUnlockedKeysAmount();
    if (keys <= 0)
        return watchAds();

    // First the gems are stored, then the used key; the animation after that may be cut short.
    const Prize& prize = prizes[collected++];
    {
        const Transaction together;
        DailyTaskData::currentDailyTaskComplete(DailyTaskData::ChestItemOpened, false);
        Resources::sharedManager()->addResource(prize.type, prize.amount, true);
    }
    useKey();
    ResourceEventsManager::getInstance()->addEvent(GemEvents::kEarn, "PGBoard", "0", prize.amount);

    tapsAllowed = false;
    slot.assign(prize);
    keyRow->sendKey(std::min(keys, kMostKeys) - 1, slot.parent()->position());
    loadUnlockedKeys();
    slot.run(act::sequence({act::delay(kKeySeconds), act::call([&slot] { slot.openLid(); }),
                            act::delay(kLidSeconds), act::call([this, &slot] { itemsCollected(slot); })}));
}

void PGBoard::itemsCollected(ChestSlot& slot) {
    const Prize& prize = slot.showPrize();
    Audio::playEffect(Folders::kReplaceSound + "boxOpen.mp3");
    if (TagManager::isPGBoardGemsFlyEnabled() == 1)
        add(ResourceFlyAnimation::create(prize.type, ResourceFlight::kMostIcons,
                                         slot.parent()->toNode(*this, {}), bars->landing(prize.type)),
            kFlightLayer);
    bars->updateGemsIn(kGemsSeconds);

    tapsAllowed = true;
    restartFreeKeyTime();
    updateFreeKeyBar();
}

void PGBoard::watchAds() {
    ConditionalAdsManager::sharedManager()->showConditionalVideoAds(this,
                                                                    kPlacements[static_cast<int>(opener)]);
}

void PGBoard::provideContentForConditionalAd(const std::string&) {
    if (!RewardedVideo::takeReward())
        return;
    refillKeys();
    updateFreeKeyBar();
    if (!application->ownAdShown)
        sendPlainEvent("gaeIdle_AllRwAdWatchCompleted");
}

void PGBoard::removeFromParentAndCleanup(bool cleanup) {
    if (!parent())
        return;
    StorePanel::removeFromParentAndCleanup(cleanup);
    if (opener == CallFrom::BallShop)
        GameHud::loadStorePanel(PanelId::kBallShop);
}
