#include "mine/MineLook.h"

#include "core/Folders.h"
#include "core/GameApplication.h"
#include "core/TagManager.h"

// A look is a stack of sheets: the plain one, then a picture set, then what a title does differently.
// Each sheet names only what it changes, and the last one wins.

using namespace Folders;
using MineParts::figureFile;

namespace {

constexpr Vec2 kBottom{0.5f, 0}, kMiddle{0.5f, 0.5f}, kTop{0.5f, 1}, kTopRight{1, 1};
constexpr int kToStorage = 1, kToCastle = -1; // facings of a carrier that is drawn looking left
constexpr bool kOnce = false;
// At the right end of the tower's balcony: the HUD's left column of buttons covers the rest of the balcony.
constexpr MineLook::Place kStoragePlate{kTop, {66, -100}};

// What decides which sheets are laid.
struct Choice {
    const GameApplication& title = *GameApplication::sharedApplication();
    const int imageSet = TagManager::getIsImageSetType();
    const bool isNew = TagManager::isNewVisual() == 1;
    const bool isThemed = isNew && title.isThemedTitle;
    const bool hasCreatureInCabin = TagManager::getIsWizardNewPlacement() == 1;
    const bool buildingsGrow = TagManager::isTowerWarehouseImageChangeEnabled() == 1;
    const bool isGloomTown =
        title.packageId == "com.ozu.gloomtown" || title.packageId == "com.ludobrite.gloomtown";
};

// The three stages of a building: "storage" gives storage-1.png and so on.
MineLook::ByLevel growing(const std::string& name) {
    return {{1, name + "-1.png"}, {10, name + "-2.png"}, {25, name + "-3.png"}};
}

template <class T> std::array<T, 3> numbered(const std::string& name) {
    return {T(name + "-1.png"), T(name + "-2.png"), T(name + "-3.png")};
}

void useElevatorFolder(MineLook& look, Folder folder, const Choice& choice) {
    look.column.railFolder = look.shaft.railFolder = folder;
    look.elevator.rail = folder + "elevatorRail.png";
    look.elevator.back = {folder + "elevator-back.png", {kMiddle, {}, -3}};
    look.elevator.cabin = choice.buildingsGrow ? growing(folder + "elevator") : folder + "elevator-1.png";
}

// The coins lie on the tower's balcony, in front of the roof.
void stackCoinsOnStorage(MineLook::Storage& storage) {
    const std::string stack = kImagesIdleGame + "coin-stack.png";
    storage.bigStack = {stack, {kTop, {0, -52}}};
    storage.smallStacks = {
        {{stack, {kTop, {0, -62}}, 1, {1, 0.5f}}, {stack, {kTop, {0, -62}}, 1, {0, 0.5f}}}};
}

void plainUnderground(MineLook& look, const Choice& choice) {
    look.column.measuredShaft = kImagesIdleGameBackground + "production-cell-bg-narrow.png";
    look.column.measuredSky = kImagesIdleGameBackground + "sky-bg.png";
    look.column.end = kImagesIdleGameBackground + "locked-cell-bg.png";

    auto& shaft = look.shaft;
    shaft.locked = numbered<std::string>(kImagesIdleGameBackgroundTagABC + "bg-production-cell");
    shaft.onOffer =
        numbered<std::string>(kImagesIdleGameBackgroundTagABC + "production-cell-bg-narrow-available");
    shaft.open.fill(look.column.measuredShaft);
    shaft.hasMinerShadows = choice.title.isThemedTitle;

    useElevatorFolder(look, kImagesIdleGameElevator, choice);
    auto& elevator = look.elevator;
    elevator.restShift = -35;
    elevator.z = 9;
    elevator.coinStack = kImagesIdleGame + "coin-stack.png";
    const bool looksRight = choice.title.isSeaTitle || choice.title.isWaterTitle;
    const bool isFish = choice.title.isAquariumTitle && !choice.isNew;
    elevator.creature = {
        figureFile(isFish ? 7770 : 7306), {kBottom, {0, 7}, -1}, {looksRight ? -0.1f : 0.1f, 0.1f}, "1"};
    elevator.amount =
        choice.hasCreatureInCabin ? MineLook::Place{kTop, {0, -5}, 1} : MineLook::Place{kBottom, {0, 35}, 1};
    elevator.bar = {kTop, {0, -20}};
    elevator.startSound = "elevator-start.mp3";
}

void plainSurface(MineLook& look, const Choice& choice) {
    look.sky.picture = look.column.measuredSky;
    look.sky.rail = {kImagesIdleGameBackground + "rail-line.png", {kBottom, {60, 25}}, 1, kBottom};
    look.sky.ground = kImagesIdleGameBackground + "land-thick-line.png";

    auto& storage = look.storage;
    storage.picture = kImagesIdleGame + "storage.png";
    storage.doorLayer = kImagesIdleGame + "door-layer.png";
    storage.plate = {kImagesIdleGame + "storageCoinBg.png", kStoragePlate};
    stackCoinsOnStorage(storage);
    storage.manager = {figureFile(7306), {kBottom, {150, 45}, 1}, {0.12f, 0.12f}, "1"};
    storage.pipeCoins = {figureFile(7746), {{1, 0.5f}, {-20, -15}, -1}, {0.05f, 0.05f}};
    storage.shine = kImagesIdleGame + "storage-shine.png";
    storage.arrivingCoinsZ = 11;

    auto& castle = look.castle;
    castle.measured = kImagesIdleGame + "warehouse.png";
    castle.door = {figureFile(7748), {kBottom}};
    const float size = (choice.imageSet == 2 && choice.hasCreatureInCabin ? 0.1f : 0.12f) *
                       (choice.title.isBoneTitle && !choice.isNew ? 0.8f : 1);
    castle.manager = {figureFile(choice.title.isWaterTitle ? 7306 : 7312),
                      {kBottom, {choice.hasCreatureInCabin ? -55.f : -130.f, 12}, 1},
                      {-size, size},
                      "1"};
    castle.shine = kImagesIdleGame + "warehouse-shine.png";
    castle.claimStart = {kMiddle, {0, -70}};

    auto& cart = look.cart;
    cart.picture = kImagesIdleGame + "cart.png";
    cart.scale = 1.1f;
    cart.z = 10;
    cart.height = 35;
    cart.storageStop = {-20, 0};
    cart.coins = {{{kImagesIdleGame + "cart-coin.png", {kTop}, 1, kBottom},
                   {kImagesIdleGame + "cart-coin-extra.png", {kTop, {0, -10}, -1}, 1, kBottom}}};
    cart.amountSize = 18;
    cart.amount = {kMiddle, {0, 5}, 3};
    cart.bar = {kTop, {0, 40}};
    cart.barScale = 0.6f;
}

// What the picture sets 1 and 2 have in common.
void laterSets(MineLook& look, const Choice& choice) {
    look.sky.picture = look.column.measuredSky = kImagesIdleGameBackgroundTagAB + "sky-bg.png";
    look.sky.ground = kImagesIdleGameBackgroundTagAB + "land-thick-line.png";
    useElevatorFolder(look, kImagesIdleGameElevatorTagAB, choice);
}

void firstSet(MineLook& look, const Choice&) {
    look.column.measuredShaft = kImagesIdleGameBackgroundTagAB + "production-cell-bg-narrow.png";
    look.shaft.open.fill(look.column.measuredShaft);
    look.storage.picture = kImagesIdleGameTagAB + "storage.png";
    look.storage.doorLayer = kImagesIdleGameTagAB + "door-layer.png";
    look.storage.plate.file = kImagesIdleGameTagAB + "storageCoinBg.png";
}

void secondSet(MineLook& look, const Choice& choice) {
    const auto building = [](const std::string& name, bool grows) {
        return grows ? growing(kImagesIdleGameTagABC + name) : kImagesIdleGameTagABC + name + ".png";
    };
    auto& storage = look.storage;
    storage.picture = building("storage", choice.buildingsGrow);
    storage.doorLayer = building("door-layer", choice.buildingsGrow && choice.isGloomTown);
    storage.plate.file = kImagesIdleGameTagABC + "storageCoinBg.png";

    auto& castle = look.castle;
    castle.measured = kImagesIdleGameTagABC + "warehouse.png";
    castle.picture = building("warehouse", choice.buildingsGrow);
    castle.door = {};
    castle.coins = {figureFile(7752), {kBottom, {-10, choice.isThemed ? 10.f : 0.f}}};
    castle.coinStack = {kImagesIdleGame + "coin-stack.png", {kTop, {72, -20}, -1}, 0.6f};
    if (choice.isThemed) {
        castle.picture = kImagesIdleGameTagAB + "warehouse.png";
        castle.coinStack = {kImagesIdleGameTagAB + "castle-coin-stack.png", {kTopRight, {-68, -39}, 1}};
    }
    castle.showsEachStep = TagManager::getIsNewCoinAnimationSequence() == 1;

    look.cart.picture = kImagesIdleGameTagABC + "cart.png";
}

void shaftsThatDeepen(MineLook& look, const Choice&) {
    const std::string name = kImagesIdleGameBackground + "production-cell-bg-narrow";
    look.shaft.open.fill({{1, name + "-1.png"}, {50, name + "-2.png"}, {100, name + "-3.png"}});
}

// The new visuals of dragon, water and bone titles.
void themed(MineLook& look, const Choice&) {
    look.column.end = kImagesIdleGameBackgroundTagABC + "locked-cell-bg.png";
    look.shaft.open =
        numbered<MineLook::ByLevel>(kImagesIdleGameBackgroundTagABC + "production-cell-bg-narrow");
    look.shaft.railFolder = kImagesIdleGameElevatorTagABTagAB;
    look.shaft.isBoxAmountBold = true;

    auto& elevator = look.elevator;
    elevator.restShift = -65;
    elevator.z = 12;
    elevator.cabin = kImagesIdleGameElevatorTagABTagAB + "elevator-1.png";
    elevator.coinStack = {};
    elevator.amount = {kTop, {0, -86}, 1};
    elevator.throwsCoins = true;
    elevator.loading = "1";
    elevator.unloading = {"7", "7"};
    elevator.waiting = elevator.goingOn = "7";

    look.sky.picture = kImagesIdleGameBackgroundTagABC + "sky-bg.png";
    look.sky.ground = kImagesIdleGameBackgroundTagABC + "land-thick-line.png";

    auto& storage = look.storage;
    storage.picture = kImagesIdleGameTagAB + "storage.png";
    storage.doorLayer = kImagesIdleGameTagAB + "door-layer.png";
    storage.drop = 25;
    storage.plate.file = kImagesIdleGameTagAB + "storageCoinBg.png";
    storage.bigStack = {};
    storage.smallStacks = {{{kImagesIdleGameTagAB + "tower-coin-stack-1.png", {kTop, {0, -60}}},
                            {kImagesIdleGameTagAB + "tower-coin-stack-2.png", {{}, {38, 135}}}}};
    storage.pipeCoins = {};
    storage.shine = kImagesIdleGameTagAB + "storage-shine.png";
    storage.throwsCoins = true;
    storage.throwFrom = -40;
    storage.throwTo = 10;

    look.castle.fillsStack = true;
    look.castle.claimStart = {kTopRight, {-68, -54}, 1};
    look.cart.coins = {};
}

// Dragon and bone titles: a creature of the title carries the cart.
void carriedCart(MineLook& look, const Choice&) {
    look.sky.rail.file = kImagesIdleGameBackgroundTagAB + "rail-line.png";
    look.elevator.creature.file = figureFile(7312, "TagAB/");
    look.cart.picture = kImagesIdleGameTagAB + "cart.png";
    look.cart.scale = 0.8f;
    look.cart.carrier.file = figureFile(7306, "TagAB/");
}

void dragon(MineLook& look, const Choice&) {
    auto& elevator = look.elevator;
    elevator.creature.scale = {-0.12f, 0.12f};
    elevator.shadow = {kImagesIdleGameElevatorTagABTagAB + "elevator-shadow.png", {kBottom, {0, -70}, -1}};
    elevator.amount.shift = {0, -68};
    elevator.bar.shift = {0, 10};
    elevator.startSound = "TagAB/elevator-start.mp3";

    auto& cart = look.cart;
    cart.storageStop = {35, 90};
    cart.amountSize = 26;
    cart.amount = {kMiddle, {0, -65}, 3};
    cart.bar = {kTop, {0, 170}, 3}; // above the carrier's wings and the storage's amount
    cart.barScale = 1.25f;
    cart.carrier = {cart.carrier.file, {kBottom, {0, 85}, 2}, {-0.15f, 0.15f}, "7"};
    cart.leavingCastle = cart.atStorage = {kToStorage};
    cart.loading = {{kToStorage, "7"}, {kToStorage, "1"}};
    cart.caughtCoin.fill({0, "1"});
    cart.leavingStorage = {{kToCastle, "7"}, {kToCastle, "1"}};
    cart.unloading = {{0, "7"}, {0, "1"}};
    cart.waiting = {kToStorage, "7"};
    cart.goingOn = {kToCastle, "7"};
}

void catchCoinsWithHands(MineLook::Cart& cart) {
    cart.caughtCoin.front() = {0, "3", kOnce};
    cart.caughtCoin.back() = {0, "2"};
}

void bone(MineLook& look, const Choice&) {
    auto& elevator = look.elevator;
    elevator.restShift = -125;
    elevator.floorShift = 80;
    elevator.creature = {elevator.creature.file, {kBottom, {}, -1}, {-0.1f, 0.1f}, "7"};
    elevator.bar.shift = {0, 50};
    elevator.descending = {"3", "2"};
    elevator.atFloor = elevator.unloading = {"7", "1"};
    elevator.climbing = {"9", "8"};
    elevator.goingOn = "9";

    look.storage.throwFrom = -10;
    look.storage.arrivingCoinsZ = 12;
    look.castle.manager.file = figureFile(7309);
    look.castle.manager.place.shift.x = 65;
    look.castle.shine = kImagesIdleGameTagAB + "warehouse-shine.png";
    look.castle.showsEachStep = true;

    auto& cart = look.cart;
    cart.z = 9;
    cart.storageStop = {25, 0};
    cart.amountSize = 24;
    cart.amount = {kBottom, {0, 25}, 3};
    cart.bar = {kTop, {0, -20}};
    cart.barScale = 1;
    cart.carrier = {cart.carrier.file, {kBottom, {}, 2}, {-0.12f, 0.12f}, "1"};
    cart.leavingCastle = {-1, "5"};
    cart.atStorage = {1, "1"};
    cart.loading = {{1, "1"}, {1, "3", kOnce}};
    catchCoinsWithHands(cart);
    cart.leavingStorage = {{1, "5"}, {1, "6"}};
    cart.atCastle = {{0, "1"}, {0, "2"}};
    cart.unloading = {{0, "1"}, {0, "4", kOnce}};
    cart.settled = {0, "1"};
}

// The carrier of sea and water titles and of Gloomtown.
void swimmer(MineLook& look, const Choice& choice) {
    auto& cart = look.cart;
    cart.carrier = {figureFile(7758), {kBottom, {}, 2}, {-0.15f, 0.15f}, "5"};
    if (!choice.isGloomTown && TagManager::isWarehouseTransporterChangeEnabled() == 1)
        cart.carrierByLevel = {{1, figureFile(7758, "TagAB/a/")},
                               {10, figureFile(7758, "TagAB/b/")},
                               {25, figureFile(7758, "TagAB/c/")},
                               {50, figureFile(7758, "TagAB/d/")}};
    cart.leavingCastle = {0, "1"};
    cart.atStorage = {1};
    cart.loading = {{1, "5"}, {1, "3", kOnce}};
    cart.leavingStorage = {{1, "1"}, {1, "2"}};
    cart.atCastle = {{-1}, {-1}};
    cart.unloading = {{-1, "5"}, {-1, "4", kOnce}};
    cart.settled = {-1, "5"};
}

void water(MineLook& look, const Choice& choice) {
    look.sky.hasClouds = false;
    if (!choice.isNew) {
        look.sky.frame = kImagesIdleGameBackground + "sky-bg-frame.png";
        return;
    }
    auto& elevator = look.elevator;
    elevator.creature.file = figureFile(7306, "b/");
    elevator.creature.scale = {-0.13f, 0.13f};
    elevator.shadow = {kImagesIdleGameElevatorTagABTagAB + "elevator-shadow.png", {kBottom, {0, -40}, -1}};
    elevator.bar.shift = {0, 30};
    look.castle.isManagerShown = false;
    catchCoinsWithHands(look.cart);
}

void aquarium(MineLook& look, const Choice&) {
    look.sky.wire = kImagesIdleGameBackground + "wire-line.png";
    look.castle.isManagerShown = false;
    look.cart.height = 50;
}

void sea(MineLook& look, const Choice&) {
    look.sky.hasSea = true;
}

void creatureInCabin(MineLook& look, const Choice&) {
    look.storage.manager = {};
}

void creatureBesideStorage(MineLook& look, const Choice&) {
    look.elevator.creature = {};
    look.elevator.shadow = {};
}

MineLook::Figure boostEffectBeside(const MineLook::Figure& manager) {
    return {
        figureFile(7749, "", 'b'), {manager.place.at, manager.place.shift + Vec2{5, 0}}, {0.32f, 0.32f}, "1"};
}

} // namespace

std::shared_ptr<const MineLook> MineLook::choose() {
    const Choice choice;
    const GameApplication& title = choice.title;
    const std::pair<bool, void (*)(MineLook&, const Choice&)> sheets[] = {
        {true, plainUnderground},
        {true, plainSurface},
        {choice.imageSet == 1 || choice.imageSet == 2, laterSets},
        {choice.imageSet == 1, firstSet},
        {choice.imageSet == 2, secondSet},
        {TagManager::isMineBgChangeEnabled() == 1, shaftsThatDeepen},
        {choice.isThemed, themed},
        {choice.isNew && (title.isDerudiTitle || title.isBoneTitle), carriedCart},
        {choice.isNew && title.isDerudiTitle, dragon},
        {choice.isNew && title.isBoneTitle, bone},
        {title.isSeaTitle || title.isWaterTitle || choice.isGloomTown, swimmer},
        {title.isWaterTitle, water},
        {title.isAquariumTitle, aquarium},
        {title.isSeaTitle, sea},
        {choice.hasCreatureInCabin, creatureInCabin},
        {!choice.hasCreatureInCabin, creatureBesideStorage},
    };
    auto look = std::make_shared<MineLook>();
    for (const auto& [applies, lay] : sheets)
        if (applies)
            lay(*look, choice);
    look->castle.boostEffect = boostEffectBeside(look->castle.manager);
    return look;
}
