#include "ads/PurchaseUnitByAds.h"

#include "core/GameApplication.h"
#include "core/Numbers.h"
#include "engine/system/Settings.h"

namespace {

constexpr char kKey[] = "PurchaseUnitByAds_"; // followed by the id

enum Piece { kWatched, kNeeded, kClaimed, kPieces };

} // namespace

PurchaseUnitByAds PurchaseUnitByAds::create(const std::string& id) {
    const auto pieces = GameApplication::componentsSeparatedByWord(getUDInfoForPurchaseUnitByAds(id), ";");
    if (pieces.size() != kPieces)
        return {id};
    return {id, Numbers::toInt(pieces[kWatched]), Numbers::toInt(pieces[kClaimed])};
}

std::string PurchaseUnitByAds::getUDInfoForPurchaseUnitByAds(const std::string& id) {
    return Settings::getText(kKey + id, "0");
}

void PurchaseUnitByAds::setUDInfoForPurchaseUnitByAds(const std::string& id, const std::string& data) {
    Settings::setText(kKey + id, data);
    Settings::flush();
}

void PurchaseUnitByAds::updateAndSetData() const {
    setUDInfoForPurchaseUnitByAds(unitId, std::to_string(watchedCount) + ";" + std::to_string(neededCount) +
                                              ";" + std::to_string(claimed));
}
