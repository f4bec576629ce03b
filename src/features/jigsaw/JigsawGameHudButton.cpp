#include "features/jigsaw/JigsawGameHudButton.h"

#include "features/jigsaw/FreeClaims.h"

int JigsawGameHudButton::secondsLeft() const {
    return FreeClaims::getJigsawFreeClaimRemainingTime();
}

std::string JigsawGameHudButton::timeFormatter(int seconds) const {
    return shortClock(seconds) + (seconds < 60 ? "s" : "");
}
