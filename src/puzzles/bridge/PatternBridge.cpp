#include "puzzles/bridge/PatternBridge.h"

#include "core/GameApplication.h"
#include "puzzles/PuzzleParts.h"
#include "puzzles/bridge/PatternBrick.h"

using namespace PuzzleParts;

namespace {

constexpr Folder kFolder = Folders::kImagesMiniGameBridgeCross;
constexpr Picture kLeftBank{kFolder, "soil-left.png"}, kRightBank{kFolder, "soil-right.png"},
    kPier{kFolder, "soil-water.png"}, kRiver{kFolder, "grass-water.png"}, kPlan{kFolder, "dotdotline.png"};
constexpr float kBankTop = 25;
constexpr Vec2 kRiverAt{0, -550}, kPlanAt{0, -25};

} // namespace

bool PatternBridge::init(int number) {
    level = &BridgeCrossGameLevel::of(number);
    loadGorge();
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

void PatternBridge::loadGorge() {
    if (level->hasPlan)
        addPicture(*this, kPlan, {kPlanAt});
    addPicture(*this, kLeftBank, {{-level->bankX, kBankTop}})->setAnchor({1, 1});
    addPicture(*this, kRightBank, {{level->bankX, kBankTop}})->setAnchor({0, 1});
    for (const Vec2 pier : level->piers)
        addPicture(*this, kPier, {pier});
    if (!GameApplication::sharedApplication()->isWaterTitle)
        addPicture(*this, kRiver, {kRiverAt});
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
