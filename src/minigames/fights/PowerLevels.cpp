#include "minigames/fights/PowerLevels.h"

#include "core/GameApplication.h"
#include "core/Numbers.h"

#include <algorithm>
#include <limits>
#include <span>

namespace {

// A level is written as the player's power, then the enemies'. "12&8" is an enemy of power 12 with a twin of
// power 8.

// Lowest cell first.
constexpr const char* kTower[PowerLevels::kTowerCount] = {
    "3,2",
    "5,5,3",
    "5,3,5",
    "8,6,12&8,22",
    "7,12&10,8&6,20",
    "9,12,8,20",
    "10,8,10,25,75,45",
    "9,35,6,14,7,11,81",
    "13,11&1,18&2,37&4,69&2,145&9,291",
    "20,45,10,25",
    "11,4,5,18",
    "12,35,15&13,10&5",
    "15,15,10,28",
    "15,40&20,25&5,14,99",
    "16,10,15,35",
    "17,12,25",
    "20,35,18,50",
    "24,16,20,49,99",
    "25,25,30,15,85",
    "26,20,4,45&3,80",
    "27,30&5,50&20,70,95",
    "28,99,76,50,23",
    "31,15,5,47,85",
    "31,25&20,80,65",
    "32,20&35,65,20,120",
    "32,10&48,30,100",
    "33,110,40&10,50",
    "34,40,15,20&16,120",
    "35,10,15&30,40&15,140",
    "36,25&10,65&30,150",
    "38,160,35&30,99",
    "45,22,25&30,115",
    "47,25,90,55&5,180",
    "49,80,48,260&25,160",
    "50,80&24,200,26,40,100,500",
};
constexpr int kTowerCreatures[] = {2847, 2844, 2348, 2801, 2976, 2808};

struct Cast {
    const char* powers;
    int creatures[7];
    int aquaticCreatures[7] = {};
};

// Lowest ledge first.
constexpr Cast kTapTower[] = {
    {"15,11,25,75,45,105,275", {2856, 2866, 5936, 2988, 2870, 5900}, {2865, 2813, 2359, 2824, 2348, 2817}},
    {"15,75,150,25,50,12,310", {5936, 2866, 2856, 2988, 2870, 5900}, {2359, 2813, 2865, 2824, 2348, 2817}},
    {"15,11,18,37,69,145,291", {5936, 2866, 2856, 2988, 2870, 5900}, {2359, 2813, 2865, 2824, 2348, 2817}},
};

constexpr Cast kFloatingTower[] = {
    {"12,11,22,85,44,170,275,550", {2847, 2811, 2976, 2822, 2976, 2406, 2337}},
    {"12,11,18,28,45,93,125,250", {2847, 2822, 2976, 2811, 2865, 2987, 2990}},
    {"13,11,18,37,69,125,232,391", {2808, 2847, 2811, 2976, 3008, 5895, 3002}},
};

constexpr const char* kLadder[PowerLevels::kLadderCount] = {
    "5,3,5",
    "8,6,12,22",
    "8,6,12,17,32",
    "8,6,12,17,32,45",
    "8,6,12,17,32,45,59",
    "8,6,12,17,32,45,59,75",
    "8,6,12,17,32,45,59,75,97",
    "8,6,12,17,32,45,59,75,97,120",
    "15,12,15,27,31,54,78,109,210,500",
};
constexpr int kLadderCreatures[] = {2988, 2856, 2869, 2406, 2317, 2844, 2338, 2817, 2819};
constexpr int kAquaticLadderCreatures[] = {2809, 2813, 2862, 2854, 2827, 2811, 2359, 2817, 2819};

PowerLevel read(const char* text, std::span<const int> creatures) {
    const auto items = GameApplication::componentsSeparatedByWord(text, ",");
    PowerLevel level{Numbers::toInt(items[0]), {}};
    for (std::size_t i = 1; i < items.size(); ++i) {
        const auto pair = GameApplication::componentsSeparatedByWord(items[i], "&");
        level.enemies.push_back(
            {Numbers::toInt(pair[0]), creatures[i - 1], pair.size() > 1 ? Numbers::toInt(pair[1]) : 0});
    }
    return level;
}

int inTurn(int stored, int count) {
    return (std::max(stored, 1) - 1) % count;
}

} // namespace

PowerLevel PowerLevels::tower(int stored) {
    return read(kTower[inTurn(stored, kTowerCount)], kTowerCreatures);
}

PowerLevel PowerLevels::tapTower(int stored, bool isAquatic) {
    const Cast& cast = kTapTower[stored % 2 == 0 ? 1 : stored % 3 == 0 ? 2 : 0];
    return read(cast.powers, isAquatic ? cast.aquaticCreatures : cast.creatures);
}

PowerLevel PowerLevels::floatingTower(int stored) {
    const Cast& cast = kFloatingTower[stored % 3 == 0 ? 2 : stored % 2 == 0 ? 1 : 0];
    return read(cast.powers, cast.creatures);
}

PowerLevel PowerLevels::ladder(int stored, bool isAquatic) {
    return read(kLadder[inTurn(stored, kLadderCount)],
                isAquatic ? kAquaticLadderCreatures : kLadderCreatures);
}

int PowerLevels::nextFromOne(int stored) {
    return std::max(nextFromZero(stored), 1);
}

int PowerLevels::nextFromZero(int stored) {
    return (std::max(stored, 1) % StoredCounter::kRound + 1) % StoredCounter::kRound;
}

int PowerLevels::nextWithoutEnd(int stored) {
    return stored < 0 || stored == std::numeric_limits<int>::max() ? 2 : stored + 1;
}

int TutorialCounter::lesson() const {
    return stored.read() - 1;
}

void TutorialCounter::advance() const {
    if (isRunning())
        stored.write(stored.read() + 1);
}
