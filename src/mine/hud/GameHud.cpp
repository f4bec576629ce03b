#include "mine/hud/GameHud.h"

#include "ads/AppTrackingManager.h"
#include "app/PanelTable.h"
#include "core/GameApplication.h"
#include "core/KALOApplicationWrapper.h"
#include "core/SettingsKeys.h"
#include "data/Goal.h"
#include "data/RewardQueue.h"
#include "data/records/DBUserInfo.h"
#include "engine/nodes/Skeleton.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Settings.h"
#include "engine/tree/Action.h"
#include "engine/tree/Screen.h"
#include "features/goals/GoalHud.h"
#include "features/jigsaw/JigsawMainNode.h"
#include "mine/ControlNode.h"
#include "mine/hud/IdleScoreBar.h"
#include "mine/hud/JackpotButton.h"
#include "minigames/hub/PlayerSelection.h"
#include "ui/HudLayers.h"
#include "ui/Layout.h"
#include "ui/Objects.h"
#include "ui/SoundPanel.h"
#include "upgrades/boosts/BoostManager.h"
#include "upgrades/rewards/OfflineEarning.h"

namespace {

constexpr Vec2 kBottomMiddle{0.5f, 0};

constexpr int kBubbles = 7755, kSwipeHand = 7639; // skeletons

constexpr char kSwipeHintShownKey[] = "isSwipeAnimationLoaded";
constexpr Vec2 kSwipeHandShift{0, 200};
constexpr TextSpot kSwipeText{.fontSize = 40, .at = kBottomMiddle, .shift = {0, 100}, .outline = 2};
constexpr float kSwipeBandBottom = 80, kSwipeBandHeight = 220;
constexpr int kSwipeBandOpacity = 127;

constexpr TextSpot kSpeedUpText{.fontSize = 40, .z = HudLayers::kJoystick, .outline = 2};
constexpr Vec2 kSpeedUpRise{0, 80};
constexpr float kSpeedUpSeconds = 1;

void addLoop(Node& parent, int skeleton, const char* letter, Vec2 fromBottomMiddle, int z) {
    const auto figure =
        parent.add(Objects::loadSkeleton(Folders::kReplaceSkeletalAnimationSpine, skeleton, letter), z);
    if (!figure)
        return;
    const Layout layout(parent);
    figure->setScale(layout.unit());
    figure->setPosition(layout.point(kBottomMiddle, fromBottomMiddle));
    figure->play("1", true);
}

} // namespace

GameHud* GameHud::sharedManager() {
    return dynamic_cast<GameHud*>(GameApplication::sharedApplication()->hud.get());
}

bool GameHud::init() {
    GameApplication::sharedApplication()->hud = this;
    const Rect safeArea = Screen::safeArea();
    setContentSize({safeArea.width, safeArea.height});
    const auto scoreBar = IdleScoreBar::create();
    loadStorePanel(PanelId::kMine);
    const bool beginsInHub = PlayerSelection::isFirstSessionFlow();
    if (beginsInHub)
        add(PlayerSelection::create(), HudLayers::kButtons + 1);
    once("start-up chain", 0, [this, scoreBar, beginsInHub] { CallAfterLoad(scoreBar, beginsInHub); });
    return true;
}

// On each layer, whatever is added later lies on top.
void GameHud::CallAfterLoad(const std::shared_ptr<Node>& scoreBar, bool beginsInHub) {
    SoundPanel::setSoundVolume();
    loadBottomBar();
    if (!beginsInHub) // otherwise the goals start when the hub closes, or with the first minigame's result
        GoalHud::addToHud();
    if (Goal::sharedManager()->currentGoal.empty() &&
        !ClickerCalculation::isNumberZero(OfflineEarning::setOfflineEarning()))
        add(OfflineEarning::create(), HudLayers::kPanel);
    addChild(scoreBar, HudLayers::kButtons);
    add(BoostManager::create(), HudLayers::kButtons);
    loadAll();
    loadSoundButton();
    JigsawMainNode::openAtStart();
    AppTrackingManager::sharedManager()->decideToShowPopUp();
    add(JackpotButton::create(), HudLayers::kButtons);
    bubleAnimation();
    if (!RewardQueue::isEmpty())
        loadStorePanel(PanelId::kQueuedRewards);
    loadLockedInfo();
    loadSwipeAnimation();
}

bool GameHud::loadStorePanel(int panelId) {
    Node* const hud = GameApplication::sharedApplication()->hud;
    return hud && PanelTable::open(panelId, *hud);
}

void GameHud::bubleAnimation() {
    const GameApplication& app = *GameApplication::sharedApplication();
    if (app.isSeaTitle || app.isWaterTitle)
        addLoop(*this, kBubbles, "a", {}, HudLayers::kOverlay);
}

// Once for each installation.
void GameHud::loadSwipeAnimation() {
    if (!ControlNode::sharedManager() || Settings::getBool(kSwipeHintShownKey))
        return;
    Settings::setBool(kSwipeHintShownKey, true);
    Settings::flush();

    swipeHintNode = add(Node::create(), HudLayers::kButtons); // below any panel that opens
    swipeHintNode->setContentSize(contentSize());
    const Layout layout(*swipeHintNode);
    const auto band = swipeHintNode->add(ColorLayer::create(
        {kBlack, kSwipeBandOpacity}, {contentSize().width, kSwipeBandHeight * layout.unit()}));
    band->setY(kSwipeBandBottom * layout.unit());
    layout.text(kSwipeText, "SWIPE TO MOVE");
    addLoop(*swipeHintNode, kSwipeHand, "b", kSwipeHandShift, 1);
}

void GameHud::removeSwipeAnimation() {
    if (swipeHintNode && swipeHintNode->isVisible())
        removeChild(swipeHintNode);
}

void GameHud::holdSwipeAnimation(bool isHeld) {
    if (swipeHintNode)
        swipeHintNode->setVisible(!isHeld);
}

void GameHud::loadSpeedUpText(const std::string& text) {
    const Layout layout(*this);
    layout.text(kSpeedUpText, text)
        ->run(act::sequence({act::moveBy(kSpeedUpSeconds, kSpeedUpRise * layout.unit()), act::removeSelf()}));
}

void GameHud::updateUserInfo(const std::string& lastClass) {
    const GameApplication& app = *GameApplication::sharedApplication();
    const std::int64_t now = GameApplication::getTime();
    const auto send = KALOApplicationWrapper::setString;
    send("LastClass", lastClass);
    send("SessionDuration", std::to_string(now - Settings::getInt(SettingsKeys::kSessionStartTime) + 1));
    send("SelectedTool", std::to_string(app.placementMode));
    send("SelectedBattle", std::to_string(app.battleId));
    send("UserLevel", std::to_string(app.userInfo->level));
}
