#include "puzzles/bridge/PatternBrick.h"

#include "puzzles/PuzzleParts.h"

using namespace PuzzleParts;

namespace {

constexpr Folder kFolder = Folders::kImagesMiniGameBridgeCross;
constexpr Picture kBond{kFolder, "bond.png"}, kDot{kFolder, "brickdot.png"};
constexpr int kLayer = 1; // above the dot

struct Wood {
    Picture picture, highlight;
};
constexpr Wood kPlank{{kFolder, "wood-road.png", {90, 30}}, {kFolder, "wood-road-white.png", {96, 48}}};
constexpr Wood kCurve{{kFolder, "connector-curve.png", {90, 36}},
                      {kFolder, "connector-curve-white.png", {90, 36}}};

constexpr Place kLevel{.z = kLayer};
constexpr Place kRising{{0, 30}, {1, 1}, kLayer, -30}, kFalling{{0, 30}, {1, 1}, kLayer, 30};

// By `BrickType`. Where a bond's x is 0, there is no bond; a bond on the right is mirrored.
constexpr struct {
    Wood wood;
    Place place;
    float firstBondX = 0, secondBondX = 0;
} kTypes[] = {
    {kPlank, kLevel},       {kPlank, kLevel, -52, 52}, {kPlank, kLevel, -57}, {kPlank, kLevel, 57},
    {kCurve, kRising, -57}, {kCurve, kFalling, 57},    {kCurve, kRising},     {kCurve, kFalling},
};

constexpr Material kBouncing{.restitution = 1};
constexpr float kMass = 20'000, kDamping = 1.5f;

Weak<Sprite> addBond(Node& brick, float x) {
    return x == 0 ? Weak<Sprite>() : addPicture(brick, kBond, {{x, 0}, {x > 0 ? -1.f : 1.f, 1}, kLayer});
}

void fit(Sprite* sprite, Bond bond) {
    if (!sprite)
        return;
    sprite->setVisible(bond.isShown);
    sprite->setRotation(bond.rotation);
}

} // namespace

bool PatternBrick::init(BrickType brickType) {
    type = brickType;
    const auto& row = kTypes[static_cast<int>(type)];
    brickSprite = addPicture(*this, row.wood.picture, row.place);
    brickSprite->setVisible(false);
    highlightSprite = addPicture(*this, row.wood.highlight, row.place);
    highlightSprite->setVisible(false);
    firstBond = addBond(*this, row.firstBondX);
    secondBond = addBond(*this, row.secondBondX);
    if (type == BrickType::BondedPlank)
        dotSprite = addPicture(*this, kDot, {});
    setContentSize(brickSprite->contentSize());
    return true;
}

void PatternBrick::fitBonds(Bond first, Bond second) {
    fit(firstBond, first);
    fit(secondBond, second);
}

void PatternBrick::getOnlyStucture() {
    fill();
    for (Sprite* const fitting : {firstBond.get(), secondBond.get(), dotSprite.get()})
        fit(fitting, {.isShown = false});
}

void PatternBrick::initPhysicBody() {
    Body& body = *brickSprite->setBody(Body::circle(brickSprite->contentSize().width / 2, kBouncing));
    body.setMass(kMass);
    body.setDamping(kDamping);
}
