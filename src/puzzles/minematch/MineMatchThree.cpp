#include "puzzles/minematch/MineMatchThree.h"

#include "data/Resources.h"
#include "engine/nodes/ScrollView.h"
#include "engine/tree/Random.h"
#include "engine/tree/Screen.h"
#include "puzzles/OneFinger.h"
#include "puzzles/match/MatchBoard.h"
#include "puzzles/match/MovesRing.h"
#include "puzzles/minematch/MineMatchLook.h"
#include "puzzles/minematch/MineMatchProductionCell.h"
#include "puzzles/minematch/MineMatchThreeElevator.h"
#include "puzzles/minematch/MineMatchTopCell.h"
#include "services/KALONetworking.h"
#include "services/ReportNames.h"
#include "ui/ResourceFlyAnimation.h"

#include <algorithm>
#include <utility>

namespace {

constexpr int kMaxFloors = 7;
constexpr int kSlots = kMaxFloors + 1; // the last one is always locked
constexpr int kCagedCreatureIds[] = {2338, 2824, 2864, 2826, 2865, 2862, 2892, 2358, 2376, 2839};
constexpr int kTopCellLayer = 1, kElevatorLayer = 9, kFlightLayer = 100'000;

constexpr float kLoadSeconds = 0.75f, kHomeSeconds = 2, kScoreSeconds = 1; // waits during a delivery
constexpr float kJailSeconds = 0.5f, kWinSeconds = 2, kLossSeconds = 0.25f;

} // namespace

void MineMatchThree::setMineMatchThreeLevel(int level) {
    kLevel.writeWin(level);
}

bool MineMatchThree::init() {
    if (!initWithTouch())
        return false;
    levelNumber = getMineMatchThreeLevel();
    floorCount = std::min(levelNumber, kMaxFloors);
    loadScrollView(MineMatchLook::choose());
    keepToOneFinger(*this);
    round.open(*this, GameOverId::kMineMatchThree, MinigameRound::kMineMusic);
    KALONetworking::getInstance()->sendCustomEvent(ProgressEvents::kMineMatchThree);
    return true;
}

// -- layout

void MineMatchThree::loadScrollView(const MineMatchLook& look) {
    const float depth = kSlots * look.floorSize.height;
    scrollView = add(ScrollView::create(Screen::size()));
    scrollView->setPosition(-Screen::safeArea().x, -Screen::safeArea().y);
    scrollView->setBounce(false);
    scrollView->setScrollSize({Screen::size().width, (depth + look.skySize.height) * look.widthScale});
    scrollView->setOffset(scrollView->minimumOffset());

    const auto mine = scrollView->add(Node::create()); // its origin is the left end of the ground
    mine->setScale(look.widthScale);
    mine->setY(depth * look.widthScale);
    topCell = mine->add(MineMatchTopCell::create(look, level()), kTopCellLayer);
    elevator = topCell->add(MineMatchThreeElevator::create(look, floorCount), kElevatorLayer);
    elevator->arrived = [this] { autoMode(); };
    loadFloors(*mine, look);
}

void MineMatchThree::loadFloors(Node& mine, const MineMatchLook& look) {
    std::vector<int> creatures(std::begin(kCagedCreatureIds), std::end(kCagedCreatureIds));
    Random::shuffle(creatures);
    for (int index = 0; index < kSlots; ++index) {
        const auto floor =
            mine.add(MineMatchProductionCell::create(look, index, floorCount, creatures[index]));
        floor->setY(-(index + 1) * look.floorSize.height);
        floors.push_back(floor);
        if (floor->board())
            playOn(*floor);
    }
}

void MineMatchThree::playOn(MineMatchProductionCell& floor) {
    MatchBoard& board = *floor.board();
    // Stops the scrolling, which would move the gem under the finger and turn a tap into a swipe.
    board.touched = [this] { scrollView->setOffset(scrollView->offset()); };
    board.swapped = [this] {
        topCell->moves().spendMove();
        lossCheck();
    };
    board.matched = [this, &floor](Ore kind) {
        ore.mine(kind);
        coinFlyAnimation(floor);
    };
}

// -- from a match to the score

void MineMatchThree::coinFlyAnimation(const Node& floor) {
    const Vec2 from = floor.parent()->toNode(scrollView->content(), floor.boundingBox().center());
    scrollView->add(ResourceFlyAnimation::create(Resources::kCoins, ResourceFlight::kMostIcons, from,
                                                 elevator->toWindow({})),
                    kFlightLayer);
}

void MineMatchThree::autoMode() {
    if (ore.isOreWaiting())
        topCell->transporterAnimation();
    once("coinToCart", kLoadSeconds, [this] { coinToCart(); });
}

void MineMatchThree::coinToCart() {
    if (!ore.loadCart())
        return;
    topCell->coinFlyToCartAnimation(elevator->position());
    once("coinToScore", kHomeSeconds, [this] { coinToScore(); });
}

// The bar shows what was delivered, the labels all that was mined.
void MineMatchThree::coinToScore() {
    ore.isCartLoaded = false;
    topCell->coinFlyAnimation();
    once("updateLabel", kScoreSeconds, [this] {
        topCell->showScore(100.f * level().score(ore.scoreTally) / level().targets.total(), ore.collected);
        winCheck();
    });
}

// -- the end

void MineMatchThree::winCheck() {
    if (!level().isReachedBy(ore.scoreTally) || std::exchange(isGameOver, true))
        return;
    once("openJails", kJailSeconds, [this] {
        for (const auto& floor : floors)
            floor->openJail();
    });
    once("gameWin", kWinSeconds, [this] {
        setMineMatchThreeLevel(MatchRules::nextLevel(levelNumber));
        round.end(true);
    });
}

// The last move loses the game, even if enough ore is on its way.
void MineMatchThree::lossCheck() {
    if (topCell->moves().movesLeft() == 0 && !std::exchange(isGameOver, true))
        once("gameLoss", kLossSeconds, [this] { round.end(false); });
}
