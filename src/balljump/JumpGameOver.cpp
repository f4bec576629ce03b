#include "balljump/JumpGameOver.h"

#include "ads/Ads.h"
#include "balljump/JumpScreen.h"
#include "balljump/NativeInterface.h"
#include "balljump/Universal.h"
#include "balljump/chests/PGBoard.h"
#include "core/GameApplication.h"
#include "data/Resources.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/Action.h"
#include "engine/tree/Input.h"
#include "mine/hud/GameHud.h"
#include "mine/hud/PanelId.h"
#include "services/Analytics.h"
#include "services/ReportNames.h"
#include "services/ResourceEventsManager.h"
#include "ui/Counters.h"
#include "ui/HudLayers.h"
#include "ui/WalletBars.h"

namespace {

using JumpScreen::kFolder;
using NativeInterface::Sound;

constexpr Size kRoom{640, 960};
constexpr Vec2 kMiddle{0.5f, 0.5f};

// Banner and score panel start outside the window. The banner's lower edge comes to rest `kBannerHeight`
// above the middle.
constexpr PictureSpot kBanner{.folder = kFolder, .file = "gameover.png", .at = {0.5f, 1}, .scale = 0.75f};
constexpr float kBannerHeight = 200;
constexpr PictureSpot kScorePanel{kFolder, "scorepanel-new.png", {1, 0.5f}, {0, 115}};
constexpr Vec2 kScorePanelRest{22, 15};
constexpr float kSlideSeconds = 0.15f;

// On the score panel.
constexpr TextSpot kScore{50, {0.75f, 0.5f}, {-125, 100}, 10, {300, 100}, Align::Left};
constexpr TextSpot kBest{50, {0.75f, 0.5f}, {150, 100}, 10, {300, 100}, Align::Left};

constexpr TextSpot kPrompt{.fontSize = 70, .shift = {0, -35}, .z = 100};
constexpr TextSpot kPromptBelowPrizes{.fontSize = 60, .shift = {0, -100}};

constexpr float kPrizeGap = 125;
constexpr float kPrizeIconScale = 1.25f;
constexpr TextSpot kPrizeAmount{.fontSize = 30, .shift = {0, -35}};

} // namespace

Weak<JumpGameOver> JumpGameOver::createGameOverScene(int coins) {
    Node* const hud = GameApplication::sharedApplication()->hud;
    return hud ? hud->add(makeNode<JumpGameOver>(coins), HudLayers::kButtons) : nullptr;
}

bool JumpGameOver::init(int coins) {
    if (!initWithTouch())
        return false;
    TapRuns::rest();
    JumpScreen::loadDimmedScenery(*this);
    loadCrossButton();
    recordRun(coins);
    bars = WalletBars::addGemsTo(*this);
    News<WalletListener>::listen(this);

    field = addField(kRoom);
    loadBanner();
    loadScorePanel();
    prompt = JumpScreen::addCaption(Layout(*field, Layout::Units::Own), kPrompt, "Tap to Play");
    JumpScreen::breathe(*prompt);
    JumpScreen::addShopButton(*field, [this](MenuItem&) { menuShopCallback(); });

    NativeInterface::showAllFullScreenAds();
    loadRewardPopUp();
    JumpScreen::open(*this, "JumpGameOver");
    return true;
}

void JumpGameOver::recordRun(int coins) {
    Resources::sharedManager()->addResource(Resources::kGems, coins, true);
    ResourceEventsManager::getInstance()->addEvent(GemEvents::kEarn, "HopTrio", "", coins);
    Universal::countRun();
}

void JumpGameOver::loadBanner() {
    const Layout layout(*field, Layout::Units::Own);
    const auto banner = layout.picture(kBanner);
    if (!banner)
        return;
    const float height = banner->scaledSize().height;
    banner->setY(banner->position().y + height);
    banner->run(act::moveTo(kSlideSeconds, layout.point(kMiddle, {0, kBannerHeight + height / 2})));
}

void JumpGameOver::loadScorePanel() {
    const Layout layout(*field, Layout::Units::Own);
    const auto panel = layout.picture(kScorePanel);
    if (!panel)
        return;
    Layout(*panel, Layout::Units::Own).text(kScore, std::to_string(Universal::SCORE));
    Layout(*panel, Layout::Units::Own).text(kBest, std::to_string(Universal::getHighScore()));
    panel->setX(panel->position().x + panel->contentSize().width);
    panel->run(act::sequence(
        {act::delay(kSlideSeconds), act::moveTo(kSlideSeconds, layout.point(kMiddle, kScorePanelRest))}));
}

// Opens the pop-up in the next frame: by then this panel stands on the HUD, and the pop-up lies above it.
void JumpGameOver::loadRewardPopUp() {
    const Universal::RewardPopUp kind = Universal::takeRewardPopUp(Universal::SCORE);
    if (kind == Universal::RewardPopUp::ChestBoard)
        once("popUp", 0, [this] { loadPGBoardPopUp(); });
    else if (kind == Universal::RewardPopUp::Boxes)
        once("popUp", 0, [this] { loadChestPopUp(); });
}

void JumpGameOver::loadPGBoardPopUp() {
    PGBoard::topUpKeys();
    PGBoard::loadPGBoardPanel(PGBoard::CallFrom::BallJump);
}

void JumpGameOver::loadChestPopUp() {
    JumpChestPopUp::loadJumpChestPopUp(this);
    sendPlainEvent("HtxgameendFreegiftshow");
}

// The chest board and the reward boxes pay while they lie above this panel.
void JumpGameOver::amountsChanged() {
    bars->gemsBar->setAmount(
        getStringFromValue(Resources::sharedManager()->amountOfResource(Resources::kGems)));
}

void JumpGameOver::JumpChestPopUpDelegateCallBack(const std::vector<Prize>& taken) {
    if (taken.empty())
        return;
    prompt->setPosition(
        Layout(*field, Layout::Units::Own).point(kPromptBelowPrizes.at, kPromptBelowPrizes.shift));
    setLabelFontSize(*prompt, kPromptBelowPrizes.fontSize);
    for (std::size_t i = 0; i < taken.size(); ++i)
        showPrize(taken[i], (i - (taken.size() - 1) / 2.0f) * kPrizeGap);
}

void JumpGameOver::showPrize(const Prize& prize, float x) {
    const auto slot =
        Layout(*field, Layout::Units::Own).picture({kFolder, "jump-box-slot.png", kMiddle, {x, 0}, 1});
    if (slot)
        prize.showOn(*slot, kPrizeIconScale, kPrizeAmount, "+");
}

void JumpGameOver::onTouchEnded(const Touch&) {
    if (!Ads::isUnderWay()) // it would cover the run
        playAgain();
}

void JumpGameOver::playAgain() {
    NativeInterface::playSound(Sound::Click);
    Universal::drawBackground();
    StorePanel::removeFromParentAndCleanup(true);
    JumpScreen::startRun();
}

void JumpGameOver::menuShopCallback() {
    NativeInterface::playSound(Sound::Click);
    StorePanel::removeFromParentAndCleanup(true);
    GameHud::loadStorePanel(PanelId::kBallShop);
}

void JumpGameOver::removeFromParentAndCleanup(bool cleanup) {
    StorePanel::removeFromParentAndCleanup(cleanup);
    JumpScreen::returnToMine();
}
