#include "data/DecorData.h"

#include "core/TagManager.h"
#include "data/records/DBActiveDecor.h"
#include "data/records/DBDecorInfo.h"
#include "data/records/DBScreenInfo.h"

namespace {

constexpr int kAnimatedBreedLab = 4501, kRoad = 154;
constexpr int kThemeWithExtra = 975;
constexpr int kLowestZ = -10;

template <class Family>
void append(std::vector<std::shared_ptr<Family>> GameApplication::*list, int activeDecorId) {
    (GameApplication::sharedApplication()->*list).push_back(std::make_shared<Family>(activeDecorId));
}

void addToItsFamily(const DBActiveDecor& row) {
    switch (DBDecorInfo::create(row.decorId)->themeId) {
    case BreedLabData::kTheme:
        return BreedLabData::addBreedLabData(row.activeDecorId);
    case ColosseumData::kTheme:
        return ColosseumData::addColosseumData(row.activeDecorId);
    case FusionData::kTheme:
        return FusionData::addFusionData(row.activeDecorId);
    case NurseryData::kTheme:
        return NurseryData::addNurseryData(row.activeDecorId);
    case OuterDecorData::kTheme:
        return OuterDecorData::addOuterDecorData(row.activeDecorId);
    default:
        return DecorData::addDecorData(row.activeDecorId);
    }
}

} // namespace

PlacedDecor::PlacedDecor(int activeDecorId)
    : activeDecor(DBActiveDecor::create(activeDecorId)),
      decorInfo(DBDecorInfo::create(activeDecor->decorId)) {}

bool BreedLabData::isAnimatedBreedLab() const {
    return decorInfo->decorId == kAnimatedBreedLab;
}

void DecorData::reloadDecorData() {
    auto* application = GameApplication::sharedApplication();
    application->decorList.clear();
    application->breedLabList.clear();
    application->colosseumList.clear();
    application->fusionList.clear();
    application->nurseryList.clear();
    application->outerDecorList.clear();
    if (const auto screen = DBScreenInfo::current())
        for (const auto& row : DBActiveDecor::list("WHERE screenid=? AND decorid<9000", screen->screenId))
            if (row->c2 == 0)
                addToItsFamily(*row);
    std::erase_if(application->breedLabList, [](const auto& lab) { return lab->isAnimatedBreedLab(); });
}

void DecorData::addDecorData(int activeDecorId) {
    append(&GameApplication::decorList, activeDecorId);
}
void BreedLabData::addBreedLabData(int activeDecorId) {
    append(&GameApplication::breedLabList, activeDecorId);
}
void ColosseumData::addColosseumData(int activeDecorId) {
    append(&GameApplication::colosseumList, activeDecorId);
}
void FusionData::addFusionData(int activeDecorId) {
    append(&GameApplication::fusionList, activeDecorId);
}
void NurseryData::addNurseryData(int activeDecorId) {
    append(&GameApplication::nurseryList, activeDecorId);
}
void OuterDecorData::addOuterDecorData(int activeDecorId) {
    append(&GameApplication::outerDecorList, activeDecorId);
}

void DecorData::createDecorInDatabase(int decorId, Vec2 tile, int extra) {
    const auto screen = DBScreenInfo::current();
    if (!screen)
        return;
    const auto kind = DBDecorInfo::create(decorId);
    const auto row = DBActiveDecor::create();
    row->decorId = kind->decorId;
    row->screenId = screen->screenId;
    row->tileX = static_cast<int>(tile.x);
    row->tileY = static_cast<int>(tile.y);
    const int halfSize = kind->sizeX / 2 + kind->sizeY / 2;
    row->zIndex = static_cast<int>(tile.x + tile.y + static_cast<float>(kLowestZ - halfSize));
    if (kind->decorId == kRoad)
        row->roadId = kRoad;
    else if (kind->themeId == NurseryData::kTheme)
        row->roadId = TagManager::maxNuserySlot();
    if (kind->themeId == kThemeWithExtra)
        row->c5 = extra;
    row->insertIntoDatabase();
    addToItsFamily(*row);
}
