#include "puzzles/lava/LavaRescue.h"

#include "engine/nodes/Skeleton.h"
#include "engine/tree/Action.h"
#include "engine/tree/Input.h"
#include "minigames/StoredCounter.h"
#include "puzzles/PuzzleParts.h"
#include "puzzles/lava/LavaRules.h"

#include <algorithm>

using namespace PuzzleParts;

namespace {

constexpr StoredCounter kLevel{"Lava_Rescue_Level", 1, 1, LavaRules::kLevels};

constexpr Folder kFolder = Folders::kImagesMiniGameLavaRescue;
constexpr Size kNeeded{640, 1160};
constexpr float kLavaHeight = 170; // of the lava's middle, from the field's lower edge

// Places count from the middle of the lava.
constexpr Picture kLava{kFolder, "lava2.png", {840, 272}};
constexpr Place kLavaPlace{{}, {1.05f, 1.05f}};
constexpr Place kCreaturePlace{.at = {0, -150}, .z = 250};
constexpr char kLavaFall[] = "7760a_lava/7760a";
constexpr Vec2 kLavaFalls[] = {{-430, -150}, {430, -150}};
constexpr float kLavaFallScale = 0.45f;
constexpr int kLavaFallLayer = 100;

// In the lava's picture: the floor and the two walls.
constexpr Box kPool[] = {{{420, -42}, {840, 100}}, {{260, 140}, {35, 270}}, {{580, 140}, {35, 270}}};

// The two flaps of a pair form a V above their common bolt. While only one has swung down, they make one
// slope without a gap or a step. Bolt and flap are measured from the picture's lower left corner.
const struct {
    Picture picture;
    Vec2 bolt;
    Polygon flap;
    float swing;
} kLevers[] = {
    {{kFolder, "left-liver.png", {170, 125}}, {155, 23}, {{35, 110}, {160, 35}, {145, 20}}, -70},
    {{kFolder, "right-lever.png", {170, 125}}, {15, 23}, {{135, 110}, {10, 35}, {25, 20}}, 70},
};
constexpr Vec2 kLeverScale{1.05f, 1.05f};

constexpr Balls kGold{kCoin, 0.5f, 1.5f, {.density = 1050, .restitution = 0, .friction = 1}};
constexpr int kGoldCount = 14;
constexpr Vec2 kGoldAboveHinge{0, 60};
constexpr float kGoldDamping = 0.2f; // without it a coin may roll up the opposite flap and over its end

constexpr float kSwingSeconds = 0.45f, kCheckSeconds = 2.25f, kResultSeconds = 1.25f;
constexpr float kPatience = 8; // with all levers swung, for coins that may never come down

} // namespace

int LavaRescue::getLavaRescueLevel() {
    return kLevel.read();
}

void LavaRescue::setLavaRescueLevel(int level) {
    kLevel.writeWin(level);
}

bool LavaRescue::init() {
    if (!initWithTouch())
        return false;
    loadBackground(kFolder + "bg.png");
    const auto field = addField(kNeeded);
    shaft = field->add(Node::create());
    shaft->setPosition(field->contentSize().width / 2, kLavaHeight);
    loadLava();
    addCreature(*shaft, kCreaturePlace);
    const std::vector<Vec2>& pairs = LavaRules::pairsOf(getLavaRescueLevel());
    for (const Vec2 hinge : pairs)
        loadPuzzle(hinge);
    golds = addBalls(*shaft, kGold, pairs.front() + kGoldAboveHinge, kGoldCount);
    for (const auto& gold : golds)
        gold->body()->setDamping(kGoldDamping);
    startWorld(*field);
    round.open(*this, GameOverId::kLavaRescue, "bg-music-match-rescue.mp3");
    return true;
}

void LavaRescue::loadLava() {
    const auto lava = addPicture(*shaft, kLava, kLavaPlace);
    for (const Box& box : kPool)
        addWall(*lava, box);
    const std::string files = kFolder + kLavaFall;
    for (const Vec2 foot : kLavaFalls) {
        if (const auto fall =
                shaft->add(Skeleton::create(files + ".json", files + ".atlas"), kLavaFallLayer)) {
            fall->setPosition(foot);
            fall->setScale(kLavaFallScale);
            fall->play("1", true);
        }
    }
}

void LavaRescue::loadPuzzle(Vec2 hinge) {
    for (const Lever side : {kLeft, kRight}) {
        const auto& [picture, bolt, flap, swing] = kLevers[side];
        const auto lever = addPicture(*shaft, picture, {hinge, kLeverScale});
        lever->setAnchor({bolt.x / picture.size.width, bolt.y / picture.size.height});
        lever->setName("lever");
        lever->setTag(side);
        addWall(*lever, flap);
        levers.push_back(lever);
    }
}

bool LavaRescue::onTouchBegan(const Touch& touch) {
    const Vec2 point = shaft->fromWindow(touch.location);
    for (const auto& lever : levers) {
        // The pictures of a pair overlap at the bolt; each lever takes the taps on its own side of the bolt.
        const Lever otherSide = point.x < lever->position().x ? kRight : kLeft;
        if (lever->tag() == otherSide || !lever->boundingBox().contains(point))
            continue;
        touchLever(*lever);
        // Each tap restarts the time until the check.
        every("winLossCheck", kCheckSeconds, [this] { winLossCheck(); });
    }
    return true;
}

void LavaRescue::touchLever(Sprite& lever) {
    if (lever.tag() == kSwung)
        return;
    lever.run(act::rotateBy(kSwingSeconds, kLevers[lever.tag()].swing));
    lever.setTag(kSwung);
    playSound("tap-block.mp3");
    if (std::ranges::all_of(levers, [](const auto& each) { return each->tag() == kSwung; }))
        once("giveUp", kPatience, [this] {
            if (outcome() == Outcome::Open)
                round.end(false);
        });
}

Outcome LavaRescue::outcome() const {
    std::vector<Vec2> coins;
    for (const auto& gold : golds)
        coins.push_back(gold->position());
    return LavaRules::outcome(coins);
}

void LavaRescue::winLossCheck() {
    const Outcome result = outcome();
    if (result == Outcome::Won) {
        once("gameWin", kResultSeconds, [this] { gameWin(); });
    } else if (result == Outcome::Lost) {
        playSound("gold-falling-lava.mp3");
        once("gameLoss", kResultSeconds, [this] { round.end(false); });
    }
}

void LavaRescue::gameWin() {
    setLavaRescueLevel(LavaRules::nextLevel(getLavaRescueLevel()));
    round.end(true);
}
