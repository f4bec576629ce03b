#include "mine/hud/GameHud.h"

#include "balljump/chests/PGBoard.h"
#include "balljump/chests/PGBoardGameHudButton.h"
#include "core/GameApplication.h"
#include "core/Localized.h"
#include "core/TagManager.h"
#include "data/Goal.h"
#include "data/IdleItemData.h"
#include "engine/nodes/Skeleton.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "engine/tree/Action.h"
#include "engine/tree/Screen.h"
#include "features/daily/DailyTaskPanel.h"
#include "features/goals/GoalHud.h"
#include "features/jigsaw/FreeClaims.h"
#include "features/jigsaw/JigsawGameHudButton.h"
#include "features/jigsaw/JigsawMainNode.h"
#include "features/jigsaw/JigsawPlacement.h"
#include "mine/ControlNode.h"
#include "mine/hud/FeatureGate.h"
#include "mine/hud/IdleScoreBar.h"
#include "mine/shaft/ElevatorAssistant.h"
#include "mine/shaft/ProductionCell.h"
#include "minigames/hub/PlayerSelection.h"
#include "services/Analytics.h"
#include "services/KALONetworking.h"
#include "services/ReportNames.h"
#include "ui/FitText.h"
#include "ui/HudLayers.h"
#include "ui/Layout.h"
#include "ui/Objects.h"
#include "ui/StorePanel.h"
#include "ui/SwingingBadge.h"
#include "upgrades/IdleAllLevelUp.h"
#include "upgrades/boosts/BoostManager.h"

#include <utility>

// One row of the table below. Buttons that other classes own have their places in GoalHud.cpp,
// JackpotButton.cpp and ElevatorAssistant.cpp; the places of the boost buttons follow from
// `GameHud::placeOf`.
struct FeatureButton {
    // What a height is measured from.
    enum class Edge { Top, ScoreBar, Bottom, WindowBottom };

    // The button's middle: a fraction of the HUD's width and an edge, moved by `sizes` times the button's own
    // width and height and by `shift` design points.
    struct Place {
        float at;
        Edge edge;
        Vec2 sizes;
        Vec2 shift;
    };

    // In the button's own units, from the middle of its lower edge.
    struct Caption {
        const char* text = nullptr;
        float fontSize = 0;
        Vec2 shift{};
        float lineAbove = 0;             // the distance of two lines; 0 if there is one
        const char* textAbove = nullptr; // the upper line; null: the first half of `text`'s words
    };

    // For a feature that is shown as locked, and announced when its gate is passed, if the remote setting
    // `lockHudButtons` asks for that.
    struct Lock {
        const char* picture = nullptr; // in the button's folder
        const char* featureName = nullptr;
        ControlNode::Feature alertTag{};
        const char* unannouncedKey = nullptr;
    };

    const char* name; // of its node
    Folder folder;
    const char* picture;
    std::shared_ptr<MenuItem> (*create)(const std::string& image) = StorePanel::createButton;
    bool (*isSwitchedOn)() = [] { return true; };
    const RemoteText* gate = nullptr;
    Place place;
    // `otherPlace` takes over while `otherPlaceSwitch` is 1.
    const RemoteInt* otherPlaceSwitch = nullptr;
    Place otherPlace{};
    Caption caption{};
    bool showsBottomBar = false;
    Lock lock{};
    const char* lockedHint = nullptr; // follows "Unlock mine 2"
    bool endsGuidance = false;        // when it is tapped, even while it is locked
    const char* sound = nullptr;
    void (*open)();
};

namespace {

using Edge = FeatureButton::Edge;
using FeatureGate::kLocksOnButtons;
using FeatureGate::kLocksOnShafts;

constexpr float kCaptionOutline = 2;
constexpr float kCaptionMargin = 10; // a long caption shrinks to stay this far inside its button

constexpr Vec2 kBadgeShift{0, 10}; // how far the badge sticks out of the button's top left corner
constexpr int kBadgeZ = 100;

constexpr int kLockChain = 7759; // a skeleton
constexpr float kLockChainScale = 0.18f, kLockChainSeconds = 1.1f;

void sendProgress(const char* name) {
    KALONetworking::getInstance()->sendCustomEvent(name);
}

template <int id> void openPanel() {
    GameHud::loadStorePanel(id);
}

template <int id> void openCampaign() {
    GameHud::loadStorePanel(id);
    sendProgress(ProgressEvents::kBattleOpen);
}

constexpr FeatureButton kSettings{
    .name = "btnSettings",
    .folder = Folders::kImagesIdleGameStoreSoundPanel,
    .picture = "settings-icon.png",
    .isSwitchedOn = [] { return TagManager::isSoundPanelEnabled() == 1; },
    .place = {0, Edge::ScoreBar, {0.5f, -0.5f}, {20, 10}},
    .sound = "tap-button.mp3",
    .open = openPanel<PanelId::kSettings>,
};

// GoalAnimation.cpp has the place of the guide's arrow above this button.
constexpr FeatureButton kAllLevelUp{
    .name = "btnAllLevelUp",
    .folder = Folders::kImagesIdleGameStoreAllLevelUp,
    .picture = "btn-all-levelup-hud.png",
    .isSwitchedOn = [] { return TagManager::getIdleButtonInGameNode() == 2; },
    .place = {1, Edge::WindowBottom, {0, 0.5f}, {-85, 10}},
    .caption = {"UPGRADE", 22, {0, 20}},
    .sound = "upgrade-panel-pop-up.mp3",
    .open = [] { GameHud::sharedManager()->add(IdleAllLevelUp::create(), HudLayers::kPanel); },
};

constexpr FeatureButton kFreeGems{
    .name = "btnFreeGems",
    .folder = Folders::kReplaceAdmob,
    .picture = "btn-free-gems.png",
    .isSwitchedOn = [] { return TagManager::isFreeGemsBtnOff() != 1; },
    .gate = &TagManager::getFreeGemsEnableLevel,
    .place = {0, Edge::Bottom, {0.5f, 0.5f}, {10, 15}},
    .otherPlaceSwitch = &TagManager::isFightEnable,
    .otherPlace = {0, Edge::Bottom, {0.5f, 1.5f}, {40, 36}}, // between battle button and goal button
    .sound = "free-reward.mp3",
    .open = openPanel<PanelId::kFreeGems>,
};

constexpr FeatureButton kFreeRewards{
    .name = "btnFreeRewards",
    .folder = Folders::kImagesMiniGamePuzzleGame,
    .picture = "btn-free-rewards.png",
    .create = PGBoardGameHudButton::create,
    .isSwitchedOn = [] { return TagManager::isPGBoardEnable() != 0; },
    .gate = &TagManager::getPGBoardEnableLevel,
    .place = {0, Edge::ScoreBar, {0.5f, 0}, {20, -60}},
    .otherPlaceSwitch = &TagManager::isSoundPanelEnabled,
    .otherPlace = {0, Edge::ScoreBar, {0.5f, 0}, {20, -90}},
    .caption = {"Reward", 24, {0, 18}, 20, "Free"},
    .lock = {"btn-free-rewards-locked.png", "Free Rewards", ControlNode::FreeRewards, "PGIsLocked"},
    .lockedHint = " to avail Free Rewards.",
    .sound = "free-reward.mp3",
    .open = [] { PGBoard::loadPGBoardPanel(PGBoard::CallFrom::Hud); },
};

constexpr FeatureButton kBattle{
    .name = "btnBattle",
    .folder = Folders::kReplaceFight,
    .picture = "btn-battle-icon.png",
    .isSwitchedOn = [] { return TagManager::isFightEnable() != 0; },
    .gate = &TagManager::getFightEnableLevel,
    .place = {0, Edge::Bottom, {0.5f, 0.5f}, {10, 10}},
    .otherPlaceSwitch = &TagManager::isMinigameButtonEnabled,
    .otherPlace = {0, Edge::WindowBottom, {0.5f, 0.5f}, {30, 15}},
    .caption = {"BATTLE", 21, {0, 18}},
    .lock = {"btn-battle-icon-locked.png", "Battle", ControlNode::Battle, "BattleIsLocked"},
    .lockedHint = " and Level up to avail Battle.",
    .endsGuidance = true,
    .sound = "battle-button.mp3",
    .open = openCampaign<PanelId::kFirstCampaign>,
};

constexpr FeatureButton kWar{
    .name = "btnWar",
    .folder = Folders::kReplaceFightFightDerudi3,
    .picture = "btn-battle-icon.png",
    .gate = &TagManager::getFight3EnableLevel,
    .place = {0.5f, Edge::WindowBottom, {-1, 0.5f}, {-15, 15.5f}},
    .caption = {"WAR", 21, {-15, 13}},
    .lockedHint = kBattle.lockedHint,
    .endsGuidance = true,
    .sound = "battle-button.mp3",
    .open =
        [] {
            sendProgress(ProgressEvents::kValorfrontBattleOpen);
            sendPlainEvent("ValorfrontbattlePanel_Open");
            openCampaign<PanelId::kSecondCampaign>();
        },
};

constexpr FeatureButton kJigsaw{
    .name = "btnJigsaw",
    .folder = Folders::kImagesMiniGameJigsaw,
    .picture = "btn-mini-game-jigsaw.png",
    .create = [](const std::string& image) -> std::shared_ptr<MenuItem> {
        return JigsawGameHudButton::create(image);
    },
    .isSwitchedOn =
        [] { return TagManager::isJigsawEnable() != 0 && !JigsawPlacement::isJigsawAllProductsClaimed(); },
    .gate = &TagManager::getJigsawEnableLevel,
    .place = {1, Edge::Top, {-0.5f, -0.5f}, {-20, -120}},
    .caption = {"Jigsaw", 22, {0, 20}},
    .lock = {"btn-mini-game-jigsaw-lock.png", "Jigsaw", ControlNode::Jigsaw, "JigsawIsLocked"},
    .lockedHint = " and Level up to avail Jigsaw.",
    .sound = "click.mp3",
    .open =
        [] {
            sendPlainEvent("gaeJigsawMainNode_GameHud");
            JigsawMainNode::openFullView();
        },
};

constexpr FeatureButton kMiniGame{
    .name = "btnMiniGame",
    .folder = Folders::kReplaceButton,
    .picture = "btn-minigame.png",
    .isSwitchedOn = [] { return TagManager::isMinigameButtonEnabled() != 0; },
    .gate = &TagManager::getMinigameEnableLevel,
    .place = {0.5f, Edge::WindowBottom, {0, 0.5f}, {0, 10}},
    .caption = {"Mini Game", 20, {0, 23}},
    .sound = "click.mp3",
    .open =
        [] {
            sendPlainEvent("MiniGameOpen");
            sendPlainEvent("MinigameBtnClicked");
            sendProgress(ProgressEvents::kMinigameOpen);
            GameHud::sharedManager()->add(PlayerSelection::create(), HudLayers::kButtons);
        },
};

constexpr FeatureButton kTriHop{
    .name = "btnTriHop",
    .folder = Folders::kImagesMiniGameHopTrio,
    .picture = "btn-trihop.png",
    .gate = &TagManager::getTriHopEnableLevel,
    .place = {0.5f, Edge::WindowBottom, {1, 0.5f}, {15, 10}},
    .caption = {"Tri Hop", 23, {0, 23}},
    .showsBottomBar = true,
    .open = openPanel<PanelId::kBallJump>,
};

constexpr FeatureButton kDailyTask{
    .name = "btnDailyTask",
    .folder = Folders::kImagesDailyTask,
    .picture = "btn-daily-task.png",
    .gate = &TagManager::getDailyTaskEnable,
    .place = {0, Edge::ScoreBar, {0.5f, -0.5f}, {20, -135}},
    .caption = {"Daily Task", 18, {0, 15}, 17},
    .open = [] { DailyTaskPanel::loadDailyTaskPanel(DailyTaskPanel::CallFrom::GameHud); },
};

// In the order in which they are built and announced.
constexpr const FeatureButton* kFeatures[] = {&kFreeGems, &kFreeRewards, &kBattle, &kWar,
                                              &kJigsaw,   &kMiniGame,    &kTriHop, &kDailyTask};

// What is written on the shaft that opens a feature, in the mode `kLocksOnShafts`.
struct ShaftInfo {
    RemoteInt isOn;
    RemoteText gate;
    const char *icon, *title;
};
constexpr ShaftInfo kShaftInfos[] = {
    {TagManager::isFightEnable, TagManager::getFightEnableLevel, "fight", "BATTLE"},
    {TagManager::isBoost100Enable, TagManager::getBoost100EnableLevel, "boost100x", "BOOST 100X"},
    {TagManager::isBoostEnable, TagManager::getBoostEnableLevel, "boost", "BOOST"},
    {TagManager::isPGBoardEnable, TagManager::getPGBoardEnableLevel, "pgBoard", "FREE REWARDS"},
    {TagManager::isJigsawEnable, TagManager::getJigsawEnableLevel, "jigsaw", "JIGSAW"},
};

// -- gates

bool isGatePassed(const FeatureButton& row) {
    return !row.gate || IdleItemData::checkEnableLevel((*row.gate)());
}

// -- looks

Vec2 middleOf(const FeatureButton& row, Size button, Node& hud) {
    const bool isMoved = row.otherPlaceSwitch && (*row.otherPlaceSwitch)() == 1;
    const FeatureButton::Place& place = isMoved ? row.otherPlace : row.place;
    const bool isHigh = place.edge == Edge::Top || place.edge == Edge::ScoreBar;
    Vec2 middle = Layout(hud).point({place.at, isHigh ? 1.0f : 0.0f}, place.shift);
    if (place.edge == Edge::ScoreBar)
        middle.y -= IdleScoreBar::height();
    if (place.edge == Edge::WindowBottom)
        middle.y -= Screen::safeArea().y;
    return middle + Vec2{place.sizes.x * button.width, place.sizes.y * button.height};
}

void addCaptionLine(MenuItem& item, const std::string& text, float fontSize, Vec2 shift) {
    const auto label =
        Layout(item, Layout::Units::Own)
            .text({.fontSize = fontSize, .at = {0.5f, 0}, .shift = shift, .outline = kCaptionOutline}, text);
    fitText(*label, item.contentSize().width - 2 * (std::abs(shift.x) + kCaptionMargin));
}

void addCaption(MenuItem& item, const FeatureButton::Caption& caption) {
    std::string below = localized(caption.text), above;
    if (caption.textAbove) {
        above = localized(caption.textAbove);
    } else if (caption.lineAbove > 0) {
        const auto words = GameApplication::componentsSeparatedByString(std::exchange(below, {}), " ");
        for (std::size_t i = 0; i < words.size(); ++i) {
            std::string& line = i < words.size() / 2 ? above : below;
            line += (line.empty() ? "" : " ") + words[i];
        }
    }
    addCaptionLine(item, below, caption.fontSize, caption.shift);
    if (!above.empty())
        addCaptionLine(item, above, caption.fontSize, caption.shift + Vec2{0, caption.lineAbove});
}

// -- answers

void playSound(const char* file) {
    if (file)
        Audio::playEffect(Folders::kReplaceSound + file);
}

void press(const FeatureButton& row) {
    if (row.endsGuidance)
        Goal::sharedManager()->removeGoalAssistence(false);
    // A feature whose button can show a lock is refused only in the mode that shows it.
    const bool canRefuse =
        row.lock.picture ? TagManager::lockHudButtons() == kLocksOnButtons : !!row.lockedHint;
    if (canRefuse && !isGatePassed(row)) {
        FeatureGate::refuse(*row.gate, row.lockedHint);
        return;
    }
    playSound(row.sound);
    row.open();
}

void announce(const FeatureButton& row, const MenuItem& item) {
    if (ControlNode* const mine = ControlNode::sharedManager())
        mine->showAlertForNewFeatureUnlock(row.lock.featureName, row.lock.alertTag,
                                           item.parent()->position());
}

} // namespace

void GameHud::loadBottomBar() {
    bottomBar = add(Sprite::create(Folders::kImagesIdleGame + "bottom-bar.png"), HudLayers::kMine);
    if (!bottomBar)
        return;
    bottomBar->setScale(Screen::size().width / bottomBar->contentSize().width);
    bottomBar->setAnchor({0.5f, 0});
    bottomBar->setPosition(contentSize().width / 2, -Screen::safeArea().y);
    bottomBar->setVisible(false);
}

void GameHud::loadSoundButton() {
    loadButton(kSettings);
}

void GameHud::loadAll() {
    if (TagManager::lockHudButtons() == kLocksOnButtons &&
        ClickerCalculation::isNumberZero(IdleScoreBar::sharedManager()->getIdleCashAmount()))
        return;
    for (const FeatureButton* row : kFeatures)
        loadButton(*row);
    loadButton(kAllLevelUp);
    if (ElevatorAssistant* const assistant = ElevatorAssistant::sharedManager())
        assistant->loadHudButton();
    if (BoostManager* const boosts = BoostManager::sharedManager()) {
        boosts->loadHudButton();
        boosts->loadHudButtonBoost100();
    }
}

void GameHud::loadButton(const FeatureButton& row) {
    ShownButton& shown = buttons[&row];
    if (!shown.item) {
        if (row.isSwitchedOn() &&
            (isGatePassed(row) || (row.lock.picture && TagManager::lockHudButtons() == kLocksOnButtons)))
            addButton(row);
    } else if (shown.isLocked && isGatePassed(row)) {
        shown.isLocked = false;
        shown.item->removeChild(shown.lock);
        showLockChainAnimation(*shown.item);
        announce(row, *shown.item);
    }
}

void GameHud::addButton(const FeatureButton& row) {
    ShownButton& shown = buttons[&row];
    const auto button = row.create(row.folder + row.picture);
    add(Menu::create({button}), HudLayers::kButtons);
    shown.item = button;
    MenuItem& item = *button;
    item.setScale(deviceScale());
    item.setCallback([&row](MenuItem&) { press(row); });
    item.setName(row.name);
    item.parent()->setPosition(middleOf(row, item.scaledSize(), *this));
    shown.isLocked = !isGatePassed(row);
    if (shown.isLocked)
        shown.lock = Layout(item, Layout::Units::Own).picture({row.folder, row.lock.picture});
    if (row.caption.text)
        addCaption(item, row.caption);
    if (row.showsBottomBar)
        showBottomBar();
    if (GoalHud* const goals = GoalHud::sharedManager(); goals && &row == &kBattle)
        goals->loadGoalListBtn();
}

void GameHud::showBottomBar() {
    if (bottomBar)
        bottomBar->setVisible(true);
}

bool GameHud::hasBattleButton() const {
    const auto shown = buttons.find(&kBattle);
    return shown != buttons.end() && shown->second.item;
}

Vec2 GameHud::placeOf(Spot spot) {
    const bool isAbove = spot == Spot::AboveMiniGame;
    const FeatureButton& neighbour = isAbove ? kMiniGame : kDailyTask;
    const Size size = Sprite::measure(neighbour.folder + neighbour.picture) * deviceScale();
    return middleOf(neighbour, size, *this) + Vec2{0, isAbove ? size.height : -size.height};
}

void GameHud::showLockChainAnimation(MenuItem& button) {
    const auto chain =
        button.add(Objects::loadSkeleton(Folders::kReplaceSkeletalAnimationIdleGame, kLockChain), 1);
    if (!chain)
        return;
    chain->play("1", false);
    chain->setScale(kLockChainScale);
    chain->setPosition(button.contentSize().center());
    chain->run(act::sequence({act::delay(kLockChainSeconds), act::removeSelf()}));
}

void GameHud::showUnlockAlert() {
    for (const FeatureButton* row : kFeatures) {
        const MenuItem* const item = buttons[row].item;
        if (!item || !row->lock.unannouncedKey || !row->isSwitchedOn())
            continue;
        if (FeatureGate::takeAnnouncement(*row->gate, row->lock.unannouncedKey))
            announce(*row, *item);
    }
    if (BoostManager* const boosts = BoostManager::sharedManager())
        boosts->showBoostUnlockAlert();
}

void GameHud::loadLockedInfo() {
    if (TagManager::lockHudButtons() != kLocksOnShafts)
        return;
    for (const ShaftInfo& info : kShaftInfos)
        if (const FeatureGate::Shaft shaft = FeatureGate::shaftOf(info.gate);
            info.isOn() == 1 && shaft.cell && shaft.cell->level() <= 0)
            shaft.cell->showLockedInfo(info.icon, info.title, shaft.number, shaft.level);
}

void GameHud::freeRewardsCallBack(MenuItem*) {
    press(kFreeRewards);
}

void GameHud::fightCallBack(MenuItem*) {
    press(kBattle);
}

void GameHud::warCallBack(MenuItem*) {
    press(kWar);
}

void GameHud::jigsawButtonCallBack(MenuItem*) {
    press(kJigsaw);
}

void GameHud::jigsawExclamatoryAnimationShow() {
    MenuItem* const item = buttons[&kJigsaw].item;
    if (!item || !kJigsaw.isSwitchedOn() || !isGatePassed(kJigsaw))
        return;
    if (!jigsawBadge) {
        jigsawBadge = item->add(SwingingBadge::create(), kBadgeZ);
        const Size badge = jigsawBadge->contentSize();
        jigsawBadge->setPosition(Vec2{badge.width / 2, item->contentSize().height - badge.height / 2} +
                                 kBadgeShift);
    }
    jigsawBadge->setSwinging(FreeClaims::getJigsawFreeClaimNumber() > 0);
}

void GameHud::hideFinishedJigsaw() {
    if (const MenuItem* const item = buttons[&kJigsaw].item;
        item && JigsawPlacement::isJigsawAllProductsClaimed())
        item->parent()->setVisible(false);
}
