#include "battle/rules/Fighter.h"

#include "core/Numbers.h"
#include "data/FightAttributes.h"
#include "data/FighterAttributes.h"
#include "data/ProductData.h"
#include "data/records/DBFighterInfo.h"
#include "data/records/DBMyFighter.h"
#include "data/records/DBMyProduct.h"
#include "data/records/DBProductInfo.h"
#include "data/records/DBSkillInfo.h"

#include <algorithm>

namespace {

constexpr int kEnergyForStriking = 50, kEnergyForBeingStruck = 30;
constexpr int kLeastPercentage = 10;
constexpr int kOwnHealPercent = 30, kOpponentHealPercent = 20;

} // namespace

Fighter::Fighter(std::shared_ptr<ProductData> creature, bool isOwned)
    : product(std::move(creature)), owned(isOwned), attributes(FighterAttributes::create(product)),
      level(product->myProduct ? product->myProduct->myLevel : product->myFighter->fighterLevel),
      startingHealth(std::max(attributes->hitPoints, 0)), health(startingHealth) {}

Fighter::Team Fighter::team(const std::vector<std::shared_ptr<ProductData>>& creatures, bool owned) {
    Team fighters;
    for (const auto& creature : creatures) {
        fighters.push_back(std::make_shared<Fighter>(creature, owned));
        fighters.back()->index = static_cast<int>(fighters.size()) - 1;
    }
    return fighters;
}

int Fighter::healthPercentage() const {
    return isAlive() ? std::max(static_cast<int>(health * 100LL / startingHealth), kLeastPercentage) : 0;
}

Fighter::Wound Fighter::strike(Fighter& target, float multiplier) const {
    const FightAttributes pair = owned ? FightAttributes{attributes, target.attributes}
                                       : FightAttributes{target.attributes, attributes};
    const int side = owned ? FightAttributes::kOwnSide : FightAttributes::kOpponentSide;
    const auto [damage, factor] = pair.hit(side, multiplier == 1, multiplier);
    const int amount = std::min(damage, target.health);
    target.health -= amount;
    return {&target, amount, factor};
}

int Fighter::heal() {
    const long long percent = owned ? kOwnHealPercent : kOpponentHealPercent;
    const int amount = static_cast<int>(startingHealth * percent / 100);
    health = std::min(Numbers::sum(health, amount), startingHealth);
    return amount;
}

void Fighter::updateSkill(bool attacker) {
    if (attacker && isSkillCharged())
        skillEnergy = 0;
    else
        skillEnergy += attacker ? kEnergyForStriking : kEnergyForBeingStruck;
}

DBSkillInfo::List Fighter::loadSKillInfo() const {
    DBSkillInfo::List skills;
    if (product->fighterInfo->skills == "0")
        return skills;
    for (const auto& entry : GameApplication::componentsSeparatedByString(product->myFighter->skills, ",")) {
        const auto idAndFlag = GameApplication::componentsSeparatedByString(entry, "-");
        if (idAndFlag.size() != 2)
            continue;
        const int id = Numbers::toInt(idAndFlag.front());
        if (const auto skill = DBSkillInfo::find(id == 0 ? kFallbackSkill : id))
            skills.push_back(skill);
    }
    return skills;
}
