#include "features/jigsaw/JigsawMainNode.h"

#include "core/GameApplication.h"
#include "core/Localized.h"
#include "core/TagManager.h"
#include "data/Resources.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "engine/tree/Action.h"
#include "features/jigsaw/FreeClaims.h"
#include "features/jigsaw/JigsawBoard.h"
#include "features/jigsaw/JigsawCards.h"
#include "features/jigsaw/JigsawControls.h"
#include "mine/hud/GameHud.h"
#include "services/Analytics.h"
#include "services/KALOFirebaseManager.h"
#include "ui/Counters.h"
#include "ui/FitText.h"
#include "ui/HudLayers.h"
#include "ui/Layout.h"
#include "ui/WalletBars.h"

#include <sstream>

namespace {

constexpr char kName[] = "JigsawMainNode";
constexpr Folder kFolder = Folders::kImagesMiniGameJigsaw;
constexpr auto kOwn = Layout::Units::Own;
constexpr Vec2 kMiddle{0.5f, 0.5f};
constexpr int kFieldZ = 1;

namespace popUp {
constexpr Size kField{640, 820};
constexpr int kBackdropOpacity = 192;
constexpr PictureSpot kBox{kFolder, "bg-sub-window-3.png"};
constexpr PictureSpot kRibbon{kFolder, "ribbon.png", kMiddle, {0, 330}};
constexpr TextSpot kTitle{.fontSize = 26, .shift = {0, 264}};
constexpr float kTitleRoom = 324;
constexpr Vec2 kCross{-250, 265};
constexpr Vec2 kBoard{0, -25};
constexpr float kBoardScale = 0.65f;
} // namespace popUp

namespace fullView {
constexpr Size kField{640, 960};
constexpr Vec2 kBoard{0, 100};
constexpr PictureSpot kOrnament{kFolder, "days.png", kMiddle, {0, 350}};
constexpr float kCardsBottom = 30;
} // namespace fullView

constexpr float kFirstHintSeconds = 2, kHintSeconds = 5;
constexpr char kHintTimer[] = "highlightJigsawPieces";

// The wreath lies on the controls, so that it does not hide the finished picture.
constexpr PictureSpot kWreath{
    .folder = kFolder, .file = "jigsaw-completed-text.png", .shift = {0, -76}, .z = 1000, .scale = 0.5f};
constexpr struct { float seconds, scale; } kWreathPop[] = {{0.15f, 1.15f}, {0.1f, 0.9f}, {0.1f, 1}};
constexpr float kCompletionSeconds = 1.85f;

// Shows more digits than other counters, so that paying for a piece changes the text: 12.345 K.
std::string gemsText(int gems) {
    if (gems < 10'000)
        return std::to_string(gems);
    const bool isMillions = gems >= 10'000'000;
    std::ostringstream text;
    text.imbue(std::locale::classic());
    text << gems / (isMillions ? 1e6 : 1e3) << (isMillions ? " M" : " K");
    return text.str();
}

// Never opens a second jigsaw: a claim in one would leave the board of the other stale.
void open(bool asPopUp) {
    GameApplication& app = *GameApplication::sharedApplication();
    if (!app.hud || app.hud->childNamed(kName))
        return;
    app.jigsawOpenedAtStart = asPopUp;
    app.hud->add(JigsawMainNode::create(), asPopUp ? HudLayers::kJigsawPopUp : HudLayers::kButtons);
}

} // namespace

void JigsawMainNode::openFullView() {
    open(false);
}

void JigsawMainNode::openAtStart() {
    if (TagManager::isJigsawEnable() != 0 && !JigsawProgress::isJigsawAllPuzzlesSolved() &&
        JigsawProgress::checkEnableLevel())
        open(true);
}

bool JigsawMainNode::init() {
    if (!initWithTouch())
        return false;
    setName(kName);
    application->currentPlaceName = kName;
    GameHud::updateUserInfo(kName);

    JigsawProgress::preparePieceList();
    puzzle = JigsawProgress::currentPuzzle();
    isSolved = JigsawProgress::isJigsawAllPuzzlesSolved();
    isPopUp = application->jigsawOpenedAtStart;
    usesKeys = !isPopUp && TagManager::getJigsawClaimType() == 1;

    isPopUp ? loadPopUp() : loadFullView();
    crossButton->setName("btnCloseJigsaw");
    if (!isSolved)
        loadControls();
    updateTimeLabel();
    eachSecond("updateTimeLabel", [this] { updateTimeLabel(); });
    highlightJigsawPieces(kFirstHintSeconds);

    KALOFirebaseManager& analytics = *KALOFirebaseManager::sharedManager();
    sendPlainEvent(isPopUp ? "gaeJigsawMainNode_Popup" : "gaeJigsawMainNode_Button");
    analytics.setCurrentScreen("Jigsaw", isPopUp ? "JigsawPopup" : kName);
    return true;
}

void JigsawMainNode::loadPopUp() {
    loadBackgroundColor();
    backdropLayer->setOpacity(popUp::kBackdropOpacity);
    field = addField(popUp::kField, kFieldZ);
    const Layout layout(*field, kOwn);
    box = layout.picture(popUp::kBox);
    layout.picture(popUp::kRibbon);
    const std::string title =
        GameApplication::replaceAll(localized("Daily Dino Discovery"), "Dino", application->creatureNoun);
    fitText(*layout.text(popUp::kTitle, title), popUp::kTitleRoom);
    loadBoard(popUp::kBoard, popUp::kBoardScale);

    loadCrossButton();
    crossButton->setScale(field->scale());
    crossMenu->setPosition(field->toNode(*this, layout.point(kMiddle, popUp::kCross)));
}

void JigsawMainNode::loadFullView() {
    loadBackground(kFolder + "claim_background.png");
    coverMainScreen();
    field = addField(fullView::kField, kFieldZ);
    const Layout layout(*field, kOwn);
    layout.picture(fullView::kOrnament);
    loadBoard(fullView::kBoard, 1);
    field->add(JigsawCards::create([this](int card) { buttonClicked(card); }))
        ->setPosition(layout.point({0.5f, 0}, {0, fullView::kCardsBottom}));

    const auto bars = WalletBars::addGemsTo(*this);
    gemsBar = bars->gemsBar;
    loadCrossButton();
}

void JigsawMainNode::loadBoard(Vec2 shift, float scale) {
    board = field->add(JigsawBoard::create(puzzle, JigsawProgress::coveredPieces()));
    board->setScale(scale);
    board->setPosition(Layout(*field, kOwn).point(kMiddle, shift));
}

void JigsawMainNode::loadControls() {
    using Form = JigsawControls::Form;
    const JigsawControls::Callbacks callbacks{
        .claim = [this] { claimBtnCallBack(JigsawProgress::getCurrentJigsawPieceClaimIndex()); },
        .tryLater = [this] { removeFromParent(); },
        .watchVideo = [this] { btnAdsCallback(); },
    };
    controls = field->add(JigsawControls::create(isPopUp    ? Form::PopUp
                                                 : usesKeys ? Form::Keys
                                                            : Form::Button,
                                                 callbacks));
    controls->setPosition(board->position().x, board->boundingBox().y);
}

// Updates both the time and the gems, since the free-gems panel may have brought some.
void JigsawMainNode::updateTimeLabel() {
    FreeClaims::refill();
    if (controls)
        controls->update();
    if (gemsBar)
        gemsBar->setAmount(gemsText(Resources::sharedManager()->amountOfResource(Resources::kGems)));
}

// Takes the glow away. After the delay a covered piece glows for a while, then none, then another.
void JigsawMainNode::highlightJigsawPieces(float delay) {
    board->removeHighlight();
    cancel(kHintTimer);
    if (isPopUp || isSolved)
        return;
    once(kHintTimer, delay, [this] {
        board->highlight(JigsawProgress::getRandomJigsawPieceClaimIndex());
        once(kHintTimer, kHintSeconds, [this] { highlightJigsawPieces(kHintSeconds); });
    });
}

void JigsawMainNode::showClaim(int piece) {
    Audio::playEffect(Folders::kReplaceSound + "auto-reward-open.mp3");
    board->reveal(piece);
    highlightJigsawPieces(kHintSeconds);
    updateTimeLabel();
}

void JigsawMainNode::showCompletion() {
    Audio::playEffect(kFolder + "jigsaw-completed.mp3");
    controls->finish();
    if (const auto wreath = Layout(*controls, kOwn).picture(kWreath)) {
        std::vector<ActionPtr> steps;
        for (const auto& step : kWreathPop)
            steps.push_back(act::scaleTo(step.seconds, step.scale));
        wreath->run(act::sequence(std::move(steps)));
    }
    once("close", kCompletionSeconds, [this] { removeFromParent(); });
}

// Without the cross's sound: `removeFromParentAndCleanup` plays that for every way of closing.
void JigsawMainNode::crossCallBack(MenuItem*) {
    removeFromParent();
}

void JigsawMainNode::removeFromParentAndCleanup(bool cleanup) {
    if (!parent())
        return;
    Audio::playEffect(Folders::kReplaceSound + "market-cross.mp3");
    application->jigsawOpenedAtStart = false;
    StorePanel::removeFromParentAndCleanup(cleanup);
    if (GameHud* const hud = GameHud::sharedManager())
        hud->jigsawExclamatoryAnimationShow();
    if (isRewardDue)
        GameHud::loadStorePanel(PanelId::kQueuedRewards);
}
