#include "data/ProductData.h"

#include "core/Numbers.h"
#include "core/TagManager.h"
#include "data/FighterAttributes.h"
#include "data/IdleItemData.h"
#include "data/Lists.h"
#include "data/Resources.h"
#include "data/records/DBFighterEvolve.h"
#include "data/records/DBFighterInfo.h"
#include "data/records/DBFighterUpdate.h"
#include "data/records/DBMyFighter.h"
#include "data/records/DBMyProduct.h"
#include "data/records/DBProductInfo.h"
#include "data/records/DBScreenInfo.h"
#include "data/records/DBSkillInfo.h"
#include "engine/tree/Random.h"

namespace {

constexpr int kCampaignTeams[] = {1, 2};

ProductData::List& active() {
    return GameApplication::sharedApplication()->activeProductList;
}

ProductData::List& inventory() {
    return GameApplication::sharedApplication()->inventoryProductList;
}

auto hasKey(int myProductId) {
    return [=](const ProductData& creature) { return creature.myProduct->myProductId == myProductId; };
}

auto isOfKind(int productId) {
    return [=](const ProductData& creature) { return creature.productInfo->productId == productId; };
}

const char* drawFighterName() {
    constexpr const char* kNames[] = {"Soi", "MiKe", "Gigi", "Furu", "Kuku", "Mikeey"};
    constexpr unsigned kDrawsPerName = 24;
    return kNames[Random::next() % (kDrawsPerName * std::size(kNames)) / kDrawsPerName];
}

// Writes both rows of a new creature. Returns its key, or 0 when the save did not take them.
int insertCreature(int productId, int screenId, bool hatching, int level, const std::string& text) {
    const auto fighterInfo = DBFighterInfo::create(productId);
    const auto row = DBMyProduct::create();
    row->productId = productId;
    row->screenId = screenId;
    row->myName = fighterInfo->name;
    row->myLevel = hatching ? 1 : level;
    if (hatching) {
        row->timeStamp = GameApplication::getTime();
        if (!text.empty())
            row->c1 = text;
    }
    const int key = row->insertIntoDatabase();
    const auto fighter = ProductData::insertIntoMyFighter(*DBProductInfo::create(productId), *fighterInfo,
                                                          key, level, DBMyFighter::kPlayer, 0, 0);
    return fighter->myFighterId != 0 ? key : 0;
}

void putLastCreatureIntoTeams() {
    const int place = static_cast<int>(active().size());
    for (int team : kCampaignTeams)
        if (place > 0 && place <= TagManager::maxFighterInTeam(team))
            active().back()->myFighter->addFighterInTeam(team, place);
}

ProductData::Pointer withFighter(const DBMyFighter::Pointer& row) {
    auto creature = std::make_shared<ProductData>();
    creature->myFighter = row;
    creature->fighterInfo = DBFighterInfo::getFighterInfo(row->productId);
    creature->productInfo = DBProductInfo::getProductInfo(row->productId);
    DBSkillInfo::mendSkills(*row, *creature->fighterInfo);
    return creature;
}

} // namespace

ProductData::Pointer ProductData::createOwned(int myProductId) {
    auto creature = withFighter(DBMyFighter::createFor(myProductId));
    creature->myProduct = DBMyProduct::create(myProductId);
    creature->setUpdateInfo();
    return creature;
}

ProductData::Pointer ProductData::createOpponent(int myFighterId) {
    return withFighter(DBMyFighter::create(myFighterId));
}

void ProductData::setUpdateInfo() {
    if (!myProduct)
        return;
    fighterUpdate = DBFighterUpdate::create(myProduct->myTier, productInfo->rarity);
    fighterEvolve = DBFighterEvolve::create(myProduct->myTier, productInfo->rarity);
    setFighterUpdatePrice();
}

void ProductData::setFighterUpdatePrice() {
    if (myProduct)
        updatePrice = myProduct->getUpdatePrice();
}

bool ProductData::addLevels(int levels) {
    if (!myProduct)
        return false;
    const auto grow = [=](int& value, int perLevel) {
        value = Numbers::sum(value, std::int64_t{levels} * perLevel);
    };
    grow(myProduct->myLevel, 1);
    grow(myFighter->fighterLevel, 1);
    if (fighterUpdate) {
        grow(myFighter->power, fighterUpdate->power);
        grow(myFighter->attack, fighterUpdate->attack);
        grow(myFighter->defence, fighterUpdate->defence);
        grow(myFighter->health, fighterUpdate->health);
        grow(myFighter->speed, fighterUpdate->speed);
    }
    setFighterUpdatePrice();
    Transaction together;
    myProduct->updateDatabase();
    myFighter->updateDatabase();
    return together.commit();
}

// -- creatures that come and go

std::shared_ptr<DBMyFighter> ProductData::insertIntoMyFighter(const DBProductInfo& productInfo,
                                                              const DBFighterInfo& fighterInfo,
                                                              int myProductId, int level, int ownership,
                                                              int battleId, int wave) {
    const auto stats = FighterAttributes::create(&productInfo, &fighterInfo, level);
    auto row = DBMyFighter::missing();
    row->myProductId = myProductId;
    row->productId = productInfo.productId;
    row->battleId = battleId;
    row->fighterName = drawFighterName();
    row->fighterLevel = level;
    row->power = stats->power;
    row->attack = stats->attack;
    row->defence = stats->defence;
    row->health = stats->hitPoints;
    row->speed = stats->speed;
    row->skills = DBSkillInfo::skillsForNewFighter(fighterInfo.productId);
    row->ownership = ownership;
    row->c1 = std::to_string(wave);
    row->insertIntoDatabase();
    return row;
}

bool ProductData::createProductInDatabase(int productId, bool hatching, int level, const std::string& text,
                                          bool show, const std::string& price) {
    const auto* application = GameApplication::sharedApplication();
    const auto screen = DBScreenInfo::current();
    // A creature that the content doesn't list would be paid for and never loaded.
    if (!screen || !DBProductInfo::find(productId))
        return false;
    const auto workplace =
        hatching ? nullptr : entryAt(application->idleItemList, application->placementItemIndex);

    Transaction together;
    const int key = insertCreature(productId, screen->screenId, hatching, level, text);
    if (key == 0)
        return false;
    addProductData(key);
    if (!hatching)
        putLastCreatureIntoTeams();
    if (workplace)
        workplace->addProductData(key, false);
    Resources::sharedManager()->addResourceForBuy(price);
    if (!together.commit())
        return false;
    if (workplace && show)
        workplace->tellOfNewCreature();
    return true;
}

ProductData::Pointer ProductData::createOpponentFighterInDatabase(int productId, int level, int battleId,
                                                                  int wave) {
    const auto productInfo = DBProductInfo::create(productId);
    const auto fighterInfo = DBFighterInfo::create(productId);
    if (productInfo->productId == 0 || fighterInfo->productId == 0)
        return nullptr;
    const int fighterLevel =
        std::max(Numbers::product(std::max(level, 1), TagManager::getBattleLevelMultiplier()), 1);
    const auto row = insertIntoMyFighter(*productInfo, *fighterInfo, 0, fighterLevel, DBMyFighter::kOpponent,
                                         battleId, wave);
    return row->myFighterId != 0 ? createOpponent(row->myFighterId) : nullptr;
}

void ProductData::removeProductData(int index, bool fromInventory) {
    List& list = fromInventory ? inventory() : active();
    const auto creature = entryAt(list, index);
    if (!creature)
        return;
    Transaction together;
    DBMyProduct::deleteDatabase(creature->myProduct->myProductId);
    DBMyFighter::deleteDatabase(creature->myFighter->myFighterId);
    if (together.commit())
        std::erase(list, creature);
}

void ProductData::updateOtherProductObjectAtIndex(int index) {
    if (entryAt(active(), index))
        active().erase(active().begin() + index);
}

// -- the application's lists

void ProductData::reloadProductData() {
    active().clear();
    inventory().clear();
    if (const auto screen = DBScreenInfo::current())
        for (const auto& row : DBMyProduct::list("WHERE screenid=?", screen->screenId))
            if (DBProductInfo::find(row->productId))
                addProductData(row->myProductId);
    // The mine's items still hold the old creature objects.
    for (const auto& item : GameApplication::sharedApplication()->idleItemList)
        item->loadMyProductData();
}

void ProductData::addProductData(int myProductId) {
    const auto creature = createOwned(myProductId);
    // The fighter row names the kind, so this also leaves out a creature without such a row.
    if (creature->productInfo->productId != 0)
        (creature->myProduct->myLevel < 1 ? inventory() : active()).push_back(creature);
}

const ProductData::List& ProductData::allActiveProductData() {
    return active();
}

ProductData::List ProductData::allActiveProductDataForElemental(int element) {
    return allWhere(active(), [=](const auto& creature) { return creature.productInfo->element == element; });
}

ProductData::List ProductData::allActiveProductDataForStar(int star) {
    return allWhere(active(), [=](const auto& creature) { return creature.productInfo->star == star; });
}

ProductData::List ProductData::allActiveProductDataForProductId(int productId) {
    return allWhere(active(), isOfKind(productId));
}

ProductData::List ProductData::allActiveProductData(int element, int star) {
    return allWhere(allActiveProductDataForElemental(element),
                    [=](const auto& creature) { return creature.productInfo->star == star; });
}

ProductData::List ProductData::sortAllProductData(int by) {
    List sorted = active();
    if (by == kByLevel)
        std::ranges::stable_sort(sorted, std::greater(),
                                 [](const auto& creature) { return creature->myProduct->myLevel; });
    else if (by == kByStars)
        std::ranges::stable_sort(sorted, std::greater(),
                                 [](const auto& creature) { return creature->productInfo->star; });
    else
        std::ranges::reverse(sorted);
    return sorted;
}

ProductData::Pointer ProductData::getProductData(int myProductId) {
    return firstWhere(active(), hasKey(myProductId));
}

ProductData::Pointer ProductData::getProductDataForProductId(int productId) {
    return firstWhere(active(), isOfKind(productId));
}

int ProductData::getProductDataIndex(int index, const List& list) {
    const auto creature = entryAt(list, index);
    return creature ? getProductDataIndex(*creature) : 0;
}

int ProductData::getProductDataIndex(const ProductData& creature) {
    return std::max(getObjectAtIndex(creature), 0);
}

int ProductData::getProductDataIndex(int productId, int myProductId) {
    return placeWhere(active(), [=](const auto& creature) {
        return isOfKind(productId)(creature) && hasKey(myProductId)(creature);
    });
}

int ProductData::getObjectAtIndex(const ProductData& creature) {
    return creature.myProduct ? placeWhere(active(), hasKey(creature.myProduct->myProductId)) : -1;
}

int ProductData::getHighestProductLevel() {
    int highest = 0;
    for (const auto& creature : active())
        highest = std::max(highest, creature->myProduct->myLevel);
    return highest;
}

int ProductData::getAvarageProductLevel() {
    int sum = 0;
    for (const auto& creature : active())
        sum = Numbers::sum(sum, creature->myProduct->myLevel);
    return active().empty() ? 0 : sum / static_cast<int>(active().size());
}

int ProductData::getSecondEvolveCount() {
    return static_cast<int>(std::ranges::count_if(
        active(), [](const auto& creature) { return creature->myProduct->myTier > 1; }));
}

// -- teams

ProductData::List ProductData::getFighterList(int teamType) {
    return allWhere(
        active(), [=](const auto& creature) { return creature.myFighter->getFighterOrder(teamType) != -1; });
}

ProductData::List ProductData::getOpponentFighterList() {
    List opponents;
    for (int key : DBMyFighter::keys("WHERE ownership=?", DBMyFighter::kOpponent))
        opponents.push_back(createOpponent(key));
    return opponents;
}
