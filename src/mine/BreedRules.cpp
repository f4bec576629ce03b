#include "mine/BreedRules.h"

#include "core/Duration.h"
#include "core/GameApplication.h"
#include "core/Numbers.h"
#include "core/TagManager.h"
#include "data/records/DBProductInfo.h"

namespace BreedRules {

namespace {

constexpr int kHour = 3600;
constexpr int kHeroicKind = 2;
constexpr int kBasicSeconds = 10 * kHour, kHeroicSeconds = 2 * kHour;
constexpr int kParents = 2;
constexpr int kGemsPerHour = 20;
constexpr std::size_t kFields = 5;

} // namespace

std::optional<Record> Record::read(const std::string& text) {
    std::vector<int> fields;
    for (const std::string& field : GameApplication::componentsSeparatedByString(text, "-"))
        fields.push_back(Numbers::toInt(field));
    if (fields.size() != kFields && fields.size() != kFields - 1)
        return {};
    fields.resize(kFields);
    return Record{fields[0], fields[1], fields[2], fields[3],
                  DBProductInfo::getProductInfo(fields[4])->productId};
}

std::string Record::text() const {
    std::string all = std::to_string(kind);
    for (const int field : {first, second, start, result})
        all += "-" + std::to_string(field);
    return all;
}

int Record::seconds() const {
    if (result != 0)
        return secondsOfDuration(DBProductInfo::getProductInfo(result)->breedTime);
    return kind == kHeroicKind ? kHeroicSeconds : kBasicSeconds;
}

bool qualifies(int shaft, int level, int creatures) {
    const int interval = TagManager::getBreedCellInterval();
    return interval > 0 && shaft % interval == 0 && creatures == kParents &&
           level >= TagManager::getBreedStartLevel();
}

int instantPrice(int secondsLeft) {
    return secondsLeft > 0 ? ((secondsLeft - 1) / kHour + 1) * kGemsPerHour : 0;
}

} // namespace BreedRules
