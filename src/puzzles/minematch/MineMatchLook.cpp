#include "puzzles/minematch/MineMatchLook.h"

#include "core/GameApplication.h"
#include "core/TagManager.h"
#include "engine/tree/Screen.h"
#include "ui/StorePanel.h"

using namespace Folders;
using MineParts::figureFile;

namespace {

constexpr Size kNeeded{720, 0};
constexpr Size kCabSize{110, 195}, kWarehouseSize{260, 300};
constexpr Vec2 kBottom{0.5f, 0}, kKeeperAtStorage{115, 45};
constexpr float kKeeperAtCart = -15; // any further left, the cart would hide him
constexpr float kKeeperBeyondGate = 65;
constexpr float kKeeperInCab = 28; // he looks over the cab's parapet
constexpr int kKeeper = 7306, kWarehouseKeeper = 7312;

Size measure(const PuzzleParts::Picture& picture) {
    return MineParts::measure(picture.folder + picture.file, picture.size);
}

} // namespace

MineMatchLook MineMatchLook::choose() {
    const GameApplication& title = *GameApplication::sharedApplication();
    const int imageSet = TagManager::getIsImageSetType(), placement = TagManager::getIsWizardNewPlacement();

    MineMatchLook look;
    look.skySize = measure(kSky);
    look.floorSize = measure(kFloor);
    look.widthScale = Screen::size().width / look.floorSize.width;
    look.unit = StorePanel::unitToFit(kNeeded) / look.widthScale;

    look.elevatorFolder =
        imageSet == 1 || imageSet == 2 ? kImagesIdleGameElevatorTagAB : kImagesIdleGameElevator;
    look.cab = {look.elevatorFolder, "elevator-1.png", kCabSize};
    look.warehouse = {kImagesIdleGameTagABC, "warehouse.png", kWarehouseSize};
    look.cartCoinSink = title.isDerudiTitle || title.isBoneTitle ? 0 : 7;
    look.barBelowTop = 60;
    if (title.isWaterTitle) {
        look.cab = {kFolder, "elevator.png", kCabSize};
        look.warehouse.folder = kFolder;
        look.hasSea = true;
        look.barBelowTop = 100;
    }

    const float facing = title.isSeaTitle || title.isWaterTitle ? -1 : 1;
    look.cabKeeper = {figureFile(kKeeper), {kBottom, {0, kKeeperInCab}, -1}, {facing * 0.1f, 0.1f}, "1"};
    if (placement == 0)
        look.storageKeeper = {figureFile(kKeeper), {kBottom, kKeeperAtStorage, 1}, {0.12f, 0.12f}, "1"};
    const float size = imageSet == 2 && placement == 1 ? 0.08f : 0.096f;
    look.warehouseKeeper = {figureFile(kWarehouseKeeper),
                            {kBottom, {placement == 1 ? kKeeperAtCart : kKeeperBeyondGate, 12}, 1},
                            {-size, size},
                            "1"};
    return look;
}
