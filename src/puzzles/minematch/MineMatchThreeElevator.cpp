#include "puzzles/minematch/MineMatchThreeElevator.h"

#include "engine/system/Audio.h"
#include "engine/tree/Action.h"
#include "puzzles/minematch/MineMatchLook.h"

using namespace PuzzleParts;

namespace {

constexpr Vec2 kTopStop{MineMatchLook::kRailMiddle, 112}; // where the cab's middle stops
constexpr int kBackLayer = -3;
constexpr float kTripUnit = 1.5f, kLoadSeconds = 1, kRestSeconds = 2;

} // namespace

bool MineMatchThreeElevator::init(const MineMatchLook& look, int floorCount) {
    floorHeight = look.floorSize.height;
    addPicture(*this, {look.elevatorFolder, "elevator-back.png"}, {.z = kBackLayer});
    MineParts::addFigure(*addPicture(*this, look.cab, {}), look.cabKeeper);
    setPosition(kTopStop);
    moveToFloor(floorCount);
    return true;
}

void MineMatchThreeElevator::moveToFloor(int floor) {
    Audio::playEffect(Folders::kReplaceSound + "elevator-start.mp3");
    const float seconds = kTripUnit * (floor + 1);
    run(act::sequence({
        act::moveTo(seconds, kTopStop - Vec2{0, floorHeight * floor}),
        act::delay(kLoadSeconds),
        act::moveTo(seconds, kTopStop),
        act::call([this] { arrived(); }),
        act::delay(kRestSeconds),
        act::call([this, floor] { moveToFloor(floor); }),
    }));
}
