#include "data/FightAttributes.h"

#include "core/Numbers.h"
#include "data/FighterAttributes.h"
#include "data/ProductData.h"
#include "data/records/DBElementFactor.h"
#include "data/records/DBMyFighter.h"
#include "data/records/DBProductInfo.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int kLeastDamage = 10;
// The first battles last longer, for the player to see what goes on.
constexpr int kLastGentleBattle = 5, kGentleForce = 2, kForce = 3;

double elementFactor(const FighterAttributes& attacker, const FighterAttributes& defender) {
    if (!attacker.product || !defender.product)
        return 1;
    return DBElementFactor::create(attacker.product->productInfo->element,
                                   defender.product->productInfo->element,
                                   GameApplication::sharedApplication()->contentDatabase)
        ->factor;
}

} // namespace

std::shared_ptr<FightAttributes> FightAttributes::create(std::shared_ptr<const FighterAttributes> own,
                                                         std::shared_ptr<const FighterAttributes> opponent) {
    return std::make_shared<FightAttributes>(FightAttributes{std::move(own), std::move(opponent)});
}

FightAttributes::Hit FightAttributes::hit(int side, bool isPlainHit, float multiplier) const {
    const FighterAttributes& attacker = side == kOwnSide ? *own : *opponent;
    const FighterAttributes& defender = side == kOwnSide ? *opponent : *own;
    const int attack = attacker.product ? attacker.product->myFighter->attack : attacker.attack;
    const int battleId = GameApplication::sharedApplication()->battleId;
    const int force = battleId >= 1 && battleId <= kLastGentleBattle ? kGentleForce : kForce;
    const double factor = elementFactor(attacker, defender);
    const int damage = std::max(Numbers::cut(std::floor(force * (factor * attack) + 0.5)), kLeastDamage);
    return {isPlainHit ? damage : Numbers::cut(static_cast<float>(damage) * multiplier), factor};
}
