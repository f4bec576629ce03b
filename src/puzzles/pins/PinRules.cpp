#include "puzzles/pins/PinRules.h"

#include <algorithm>

namespace {

Outcome eitherAlone(bool winner, bool loser) {
    return winner == loser ? Outcome::Open : winner ? Outcome::Won : Outcome::Lost;
}

} // namespace

bool PinRules::isSpecialGameDue(int counter) {
    return counter % (kLevels + 1) == 0;
}

int PinRules::levelOf(int counter) {
    return std::max(counter % (kLevels + 1), 1);
}

bool PinRules::isBlocked(int level, int pin, const Pulled& pulled) {
    return level == 2 && pin == 1 && !pulled[0];
}

bool PinRules::dropsRocksOnCreature(int level, const Pulled& pulled) {
    return level == 3 && pulled == Pulled{false, true, false};
}

Outcome PinRules::outcome(int level, const Pulled& pulled) {
    switch (level) {
    case 1:
        return Outcome::Won;
    case 2:
        return pulled[0] && pulled[1] ? Outcome::Won : Outcome::Open;
    case 3:
        if (pulled[0] && pulled[1] && pulled[2])
            return Outcome::Won;
        // With one of the lower pins still in, the gold falls to the same side as the rocks.
        return dropsRocksOnCreature(level, pulled) || (pulled[0] && pulled[1] != pulled[2]) ? Outcome::Lost
                                                                                            : Outcome::Open;
    case 4:
        return eitherAlone(pulled[1], pulled[0]);
    default:
        return eitherAlone(pulled[2], pulled[1]);
    }
}
