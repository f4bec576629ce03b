#include "ads/promo/AdsManager.h"

#include "ads/promo/CrossPromoUnit.h"
#include "ads/promo/PromoReports.h"
#include "core/Folders.h"
#include "core/GameApplication.h"
#include "core/KALOApplicationWrapper.h"
#include "core/Numbers.h"
#include "core/TagManager.h"
#include "engine/system/Files.h"
#include "engine/system/Log.h"
#include "engine/tree/Random.h"
#include "services/KALOAppInfo.h"
#include "services/KALONetworking.h"

#include <limits>
#include <map>
#include <optional>

namespace {

constexpr char kFile[] = "online-config.plist";

enum Field : std::size_t { Name, Package, Icon, StoreAppId, Loading, ReportNumber, Weight, FieldCount };

struct List {
    const char* key;
    bool needsWeight;
};
constexpr List kMoreGames{"kaload", false}, kOwnAds{"kaloadReward", true};

std::optional<AdsManager> shared;

std::optional<PromoRecord> readRecord(const std::string& text, bool needsWeight) {
    std::vector<std::string> fields = GameApplication::componentsSeparatedByWord(text, ",");
    const std::size_t given = fields.size();
    fields.resize(FieldCount);
    const bool hasWeight = Numbers::readInt(fields[Weight]) && Numbers::toFloat(fields[Weight]) >= 0;
    if (fields[Package].empty() || (needsWeight && !hasWeight))
        return {};

    PromoRecord record{.name = fields[Name],
                       .packageId = fields[Package],
                       .storeAppId = fields[StoreAppId],
                       .reportNumber = Numbers::toInt(fields[ReportNumber]),
                       .weight = Numbers::toInt(fields[Weight])};
    if (given > Icon)
        record.icon = fields[Icon];
    if (given > Loading)
        record.loadingImage = fields[Loading];
    return record;
}

// The list's records, sorted by their keys as texts: "10" comes before "2".
std::vector<PromoRecord> readList(const Value& plist, const List& list) {
    const ValueMap& entries = plist[list.key].asMap();
    std::vector<PromoRecord> records;
    for (const auto& [key, value] : std::map(entries.begin(), entries.end())) {
        const auto record = readRecord(value.asText(), list.needsWeight);
        if (!record)
            Log::line(std::string(kFile) + ": record " + key + " of " + list.key + " is left out");
        else if (record->packageId != GameApplication::sharedApplication()->packageId)
            records.push_back(*record);
    }
    return records;
}

} // namespace

AdsManager* AdsManager::sharedManager() {
    if (!shared) {
        shared.emplace().parseData();
        shared->setCurrentCrossPromoIndex();
        shared->fetchStatistics();
    }
    return &*shared;
}

void AdsManager::init() {
    shared.reset();
}

void AdsManager::parseData() {
    const Value plist = Files::readPlist(Folders::kReplacePlist + kFile);
    adsList = readList(plist, kMoreGames);
    Random::shuffle(adsList);
    rewardAdsList = readList(plist, kOwnAds);
}

// Asks for the figures of the game that the own ad shows next. The ad doesn't wait for them.
void AdsManager::fetchStatistics() const {
    if (TagManager::getIsInstallInfoShow() != 1 || rewardAdsList.empty())
        return;
    const std::string packageId = CrossPromoUnit::create(rewardAdsList[currentCrossPromoIndex]).packageId;
    if (KALOAppInfo::getMemberDataFromUserDefaults(packageId).title.empty())
        KALONetworking::getInstance()->setAppDetailsOf(packageId);
}

int AdsManager::getCurrentCrossPromoIndex() const {
    std::int64_t total = 0;
    for (const PromoRecord& record : rewardAdsList)
        total += record.weight;
    if (total == 0 || total > std::numeric_limits<std::int32_t>::max())
        return 0;

    // Now and then the second random number lets `rest` reach `sum`. Otherwise the last of several records
    // could never win with a weight of 1.
    const auto sum = static_cast<std::uint32_t>(total);
    const std::uint32_t first = Random::next(), second = Random::next();
    std::int64_t rest = first % sum + second % (sum + 1) / sum;
    int index = 0;
    while (rest > rewardAdsList[index].weight)
        rest -= rewardAdsList[index++].weight;
    return index;
}

int AdsManager::setCurrentCrossPromoIndex() {
    return currentCrossPromoIndex = getCurrentCrossPromoIndex();
}

void AdsManager::openURLAds(const std::string& packageId, const std::string& placement) {
    using PromoReports::Stage;
    KALONetworking::getInstance()->crossPromoAppId = packageId;
    const bool isInstalled = KALOApplicationWrapper::isGameInstalledWithPackageName(packageId);
    PromoReports::sendWithLevel(isInstalled ? "gaeCrossPromoGameOpen" : "gaeCrossPromoStoreOpen");
    PromoReports::sendForGame(isInstalled ? "gOpen_" : "gUrl_", placement, packageId);
    PromoReports::sendStage(isInstalled ? Stage::GameOpen : Stage::StoreOpen);
    if (isInstalled)
        return KALOApplicationWrapper::startInstalledGameWithPackageName(packageId);
    const std::string referrer =
        KALOApplicationWrapper::getBundleId() + "_" + placement + "%26utm_medium%3D" + placement;
    KALOApplicationWrapper::startGameFromPlayStoreWithPackageName(packageId, referrer);
}
