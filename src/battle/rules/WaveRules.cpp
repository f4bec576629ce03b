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

WaveRules::WaveRules(Fighter::Team ownTeam, const Fighter::Team& opponents) : own(std::move(ownTeam)) {
    for (const auto& fighter : own)
        cards.emplace_back(fighter->product->productInfo->star);
    for (const auto& opponent : opponents)
        if (const int number = waveOf(*opponent); number >= 1 && number <= kWaves)
            waves[number - 1].push_back(opponent);
}

int WaveRules::waveOf(const Fighter& opponent) {
    return Numbers::toInt(opponent.product->myFighter->c1);
}

bool WaveRules::isOnField(const Fighter& fighter) const {
    return fighter.owned ||
           placeWhere(opponentsOfWave(wave), [&](const Fighter& one) { return &one == &fighter; }) >= 0;
}

Fighter* WaveRules::drawTarget(const Fighter& attacker) const {
    const Fighter::Team candidates = allWhere(attacker.owned ? opponentsOfWave(wave) : own,
                                              [](const Fighter& enemy) { return enemy.isAlive(); });
    if (!attacker.isAlive() || candidates.empty())
        return nullptr;
    return candidates[Random::below(static_cast<int>(candidates.size()))].get();
}

bool WaveRules::isWaveBeaten() const {
    const Fighter::Team& enemies = opponentsOfWave(wave);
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
