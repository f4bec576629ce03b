#pragma once

#include "engine/tree/Geometry.h"

#include <memory>

class DBMyProductsLand;
class DBProductsLandInfo;
class ProductData;

// A habitat with its kind. The application has a list of the player's habitats, which stays empty unless an
// old save is imported.
class ProductLandData {
public:
    std::shared_ptr<DBProductsLandInfo> landInfo;
    std::shared_ptr<DBMyProductsLand> myLand;

    static std::shared_ptr<ProductLandData> create(int myProductLandId);

    static void reloadProductLandData();
    static void addProductLandData(int myProductLandId);
    static void createProductLandInDatabase(int productsLandId, Vec2 tile);

    // The indexes are those in the application's lists of active creatures and of habitats.
    static void addProductInProductLand(int creatureIndex, int habitatIndex);
    // Where the creature lives; null for nowhere.
    static std::shared_ptr<ProductLandData> getProductLandData(const ProductData& creature);
};
