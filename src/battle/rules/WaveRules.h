#pragma once

#include "battle/rules/Fighter.h"

#include <array>
#include <string>

// The battle of the second campaign without its looks: three waves against a clock, and for each of the
// player's fighters a card that charges his power. The scene decides when blows fall and seconds pass.
class WaveRules {
public:
    static constexpr int kWaves = 3;
    static constexpr int kWaveSeconds = 120;

    // Counts down by seconds. It can be tapped at 0; a second later it shines, and the scene fires its power
    // if automatic powers are on.
    class Card {
    public:
        explicit Card(int stars);
        // Returns whether it shines.
        bool tick();
        void discharge() { counter = chargeTime; }
        bool isFull() const { return counter <= 0; }
        float percentage() const;

    private:
        int chargeTime, counter;
    };

    WaveRules(Fighter::Team own, const Fighter::Team& opponents);

    // Waves count from 1.
    static int waveOf(const Fighter& opponent);
    const Fighter::Team& opponentsOfWave(int number) const { return waves[number - 1]; }
    // True for the player's fighters, and for an opponent during his wave.
    bool isOnField(const Fighter& fighter) const;
    // Any living enemy on the field; null without one, and for an attacker who has no health.
    Fighter* drawTarget(const Fighter& attacker) const;

    // A wave without opponents is never beaten.
    bool isWaveBeaten() const;
    bool isTeamBeaten() const;
    // Sets the clock to full. After the last wave it changes nothing and returns false.
    [[nodiscard]] bool startNextWave();

    // False when the time is up, a second after the clock has shown 0.
    [[nodiscard]] bool tickClock() { return remainingSeconds-- > 0; }
    // "2:00", but "00:59".
    static std::string getClockTimeString(int seconds);

    const Fighter::Team own;
    std::vector<Card> cards; // one for each of `own`
    int wave = 1;
    int remainingSeconds = kWaveSeconds;

private:
    std::array<Fighter::Team, kWaves> waves; // the opponents
};
