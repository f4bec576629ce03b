#include "battle/rules/WaveRules.h"

#include "core/Numbers.h"
#include "data/Lists.h"
#include "data/ProductData.h"
#include "data/records/DBMyFighter.h"
#include "data/records/DBProductInfo.h"
#include "engine/tree/Random.h"

namespace {

int chargeSeconds(int stars) {
    if (stars == 1)
        return 5;
    return stars == 2 || stars == 3 ? 4 : 3;
}

bool hasFallen(const Fighter::Team& team) {
    return std::ranges::none_of(team, &Fighter::isAlive);
}

} // namespace

WaveRules::Card::Card(int stars) : chargeTime(chargeSeconds(stars)), counter(chargeTime) {}

bool WaveRules::Card::tick() {
    if (counter >= 0)
        --counter;
    return counter < 0;
}

float WaveRules::Card::percentage() const {
    return std::min(100.f * static_cast<float>(chargeTime - counter) / static_cast<float>(chargeTime), 100.f);
}

WaveRules::WaveRules(Fighter::Team ownTeam, Fighter::Team otherTeam)
    : own(std::move(ownTeam)), opponents(std::move(otherTeam)) {
    for (const auto& fighter : own)
        cards.emplace_back(fighter->product->productInfo->star);
}

int WaveRules::waveOf(const Fighter& opponent) {
    return Numbers::toInt(opponent.product->myFighter->c1);
}

Fighter::Team WaveRules::opponentsOfWave(int number) const {
    return allWhere(opponents, [=](const Fighter& opponent) { return waveOf(opponent) == number; });
}

Fighter* WaveRules::drawTarget(const Fighter& attacker) const {
    const Fighter::Team candidates = allWhere(attacker.owned ? opponentsOfWave(wave) : own,
                                              [](const Fighter& enemy) { return enemy.isAlive(); });
    if (!attacker.isAlive() || candidates.empty())
        return nullptr;
    return candidates[Random::below(static_cast<int>(candidates.size()))].get();
}

bool WaveRules::isWaveBeaten() const {
    const Fighter::Team enemies = opponentsOfWave(wave);
    return !enemies.empty() && hasFallen(enemies);
}

bool WaveRules::isTeamBeaten() const {
    return hasFallen(own);
}

bool WaveRules::startNextWave() {
    if (wave == kWaves)
        return false;
    ++wave;
    remainingSeconds = kWaveSeconds;
    return true;
}

std::string WaveRules::getClockTimeString(int seconds) {
    const int minutes = seconds / 60, rest = seconds % 60;
    return (minutes == 0 ? "00" : std::to_string(minutes)) + (rest < 10 ? ":0" : ":") + std::to_string(rest);
}
