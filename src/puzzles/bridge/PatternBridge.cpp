#include "puzzles/bridge/PatternBridge.h"

#include "core/GameApplication.h"
#include "puzzles/PuzzleParts.h"
#include "puzzles/bridge/PatternBrick.h"

#include <algorithm>

using namespace PuzzleParts;

namespace {

constexpr Folder kFolder = Folders::kImagesMiniGameBridgeCross;
constexpr Picture kLeftBank{kFolder, "soil-left.png"}, kRightBank{kFolder, "soil-right.png"},
    kPier{kFolder, "soil-water.png"}, kRiver{kFolder, "grass-water.png"}, kPlan{kFolder, "dotdotline.png"};
constexpr float kBankTop = 25;
constexpr Vec2 kRiverTop{0, -230}, kPlanAt{0, -25};

// Hangs the picture from its anchor on the upper edge, and stretches it where it would not fill `room`.
void hang(Sprite& picture, float anchorX, Size room) {
    picture.setAnchor({anchorX, 1});
    if (const Size size = picture.contentSize(); picture.texture())
        picture.setScale(std::max(room.width / size.width, 1.f), std::max(room.height / size.height, 1.f));
}

} // namespace

bool PatternBridge::init(int number, Vec2 toCorner) {
    level = &BridgeCrossGameLevel::of(number);
    loadGorge(toCorner);
    for (const BridgeSlot& slot : level->slots) {
        const auto brick = add(PatternBrick::create(slot.type), slot.z);
        brick->setPosition(slot.at);
        brick->fitBonds(slot.firstBond, slot.secondBond);
        if (slot.role == BridgeSlot::kFixed)
            brick->fill();
        bricks.push_back(brick);
    }
    return true;
}

void PatternBridge::loadGorge(Vec2 toCorner) {
    if (level->hasPlan)
        addPicture(*this, kPlan, {kPlanAt});
    const Size bank{-toCorner.x - level->bankX, kBankTop - toCorner.y};
    hang(*addPicture(*this, kLeftBank, {{-level->bankX, kBankTop}}), 1, bank);
    hang(*addPicture(*this, kRightBank, {{level->bankX, kBankTop}}), 0, bank);
    for (const Vec2 pier : level->piers)
        addPicture(*this, kPier, {pier});
    if (!GameApplication::sharedApplication()->isWaterTitle)
        hang(*addPicture(*this, kRiver, {kRiverTop}), 0.5f, {-2 * toCorner.x, kRiverTop.y - toCorner.y});
}

PatternBrick* PatternBridge::slotAt(Vec2 point, BrickType type) const {
    for (std::size_t i = 0; i < bricks.size(); ++i) {
        PatternBrick& slot = *bricks[i];
        if (!isFixed(i) && BridgeRules::checkPatternType(slot.brickType(), type) &&
            slot.dropArea().contains(parent()->toNode(slot, point)))
            return &slot;
    }
    return nullptr;
}

void PatternBridge::showWhitePattern(Vec2 point, BrickType type) {
    hideWhitePattern();
    if (PatternBrick* const slot = slotAt(point, type))
        slot->setHighlighted(true);
}

void PatternBridge::hideWhitePattern() {
    for (const auto& brick : bricks)
        brick->setHighlighted(false);
}

bool PatternBridge::checkProperbrick(Vec2 point, BrickType type) {
    PatternBrick* const slot = slotAt(point, type);
    if (slot)
        slot->fill();
    return slot != nullptr;
}

BridgeRules::Crossing PatternBridge::crossing() const {
    std::vector<bool> filled;
    for (const auto& brick : bricks)
        filled.push_back(brick->isFilled());
    return BridgeRules::crossing(*level, filled);
}

void PatternBridge::showAnimation() {
    for (std::size_t i = 0; i < bricks.size(); ++i)
        if (!isFixed(i))
            bricks[i]->initPhysicBody();
}
