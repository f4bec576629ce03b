#include "data/ProductLandData.h"

#include "core/Numbers.h"
#include "data/Lists.h"
#include "data/ProductData.h"
#include "data/records/DBMyProduct.h"
#include "data/records/DBMyProductsLand.h"
#include "data/records/DBProductsLandInfo.h"
#include "data/records/DBScreenInfo.h"

namespace {

auto& habitats() {
    return GameApplication::sharedApplication()->productLandList;
}

} // namespace

std::shared_ptr<ProductLandData> ProductLandData::create(int myProductLandId) {
    auto habitat = std::make_shared<ProductLandData>();
    habitat->myLand = DBMyProductsLand::create(myProductLandId);
    habitat->landInfo = DBProductsLandInfo::create(habitat->myLand->productLandId);
    return habitat;
}

void ProductLandData::reloadProductLandData() {
    habitats().clear();
    if (const auto screen = DBScreenInfo::current())
        for (int key : DBMyProductsLand::keys("WHERE screenid=?", screen->screenId))
            addProductLandData(key);
}

void ProductLandData::addProductLandData(int myProductLandId) {
    habitats().push_back(create(myProductLandId));
}

void ProductLandData::createProductLandInDatabase(int productsLandId, Vec2 tile) {
    const auto screen = DBScreenInfo::current();
    if (!screen)
        return;
    const auto kind = DBProductsLandInfo::create(productsLandId);
    const auto row = DBMyProductsLand::missing();
    row->productLandId = kind->productsLandId;
    row->screenId = screen->screenId;
    row->tileX = static_cast<int>(tile.x);
    row->tileY = static_cast<int>(tile.y);
    row->landLevel = 1;
    row->lastTimeCoinCollection = GameApplication::getTime();
    if (kind->element == -1)
        row->c2 = "6";
    addProductLandData(row->insertIntoDatabase());
}

void ProductLandData::addProductInProductLand(int creatureIndex, int habitatIndex) {
    const auto creature = entryAt(ProductData::allActiveProductData(), creatureIndex);
    const auto habitat = entryAt(habitats(), habitatIndex);
    if (!creature || !habitat)
        return;
    std::string& residents = habitat->myLand->myProductIds;
    residents = (residents == "0" ? "" : residents + ",") + std::to_string(creature->myProduct->myProductId);
    habitat->myLand->updateDatabase();
}

std::shared_ptr<ProductLandData> ProductLandData::getProductLandData(const ProductData& creature) {
    if (!creature.myProduct)
        return nullptr;
    return firstWhere(habitats(), [&](const auto& habitat) {
        return std::ranges::any_of(
            GameApplication::componentsSeparatedByString(habitat.myLand->myProductIds, ","),
            [&](const auto& key) { return Numbers::toInt(key) == creature.myProduct->myProductId; });
    });
}
