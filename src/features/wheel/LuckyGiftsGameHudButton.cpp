#include "features/wheel/LuckyGiftsGameHudButton.h"

#include "features/wheel/LuckyGifts.h"

bool LuckyGiftsGameHudButton::init(const std::string& image) {
    if (!initWithPlate(image, PlateSpot::TopLeft))
        return false;
    startCountdown();
    return true;
}

int LuckyGiftsGameHudButton::secondsLeft() const {
    return LuckyGifts::getFreeSpinRemainingTime();
}
