#include "features/wheel/Reel.h"

#include "features/wheel/LuckyGifts.h"

namespace {

constexpr int kSlots = LuckyGifts::kPrizes.size();
constexpr int kMiddleCell = Reel::kCells / 2;

constexpr float kFullSpeed = 75, kSpeedUp = 0.25f, kBrake = 2.5f;
constexpr float kRound = 847; // the strip jumps back this far; at full speed nobody sees it
constexpr float kGlide = 40;

} // namespace

int Reel::pictureOf(int cell) {
    return cell % kSlots + 1;
}

int Reel::slotOf(int cell) {
    return (kCells + kMiddleCell - cell) % kSlots;
}

void Reel::start(int slot, int rounds) {
    targetSlot = slot;
    roundsLeft = rounds;
    speed = kFullSpeed;
}

bool Reel::tick() {
    if (speed < kFullSpeed)
        speed += kSpeedUp;
    if (roundsLeft > 0) {
        if (position < speed) {
            position += kRound;
            --roundsLeft;
        }
    } else {
        speed -= kBrake;
        if (position - target() < speed) {
            position = target() + (position > target() ? -kGlide : kGlide);
            return false;
        }
    }
    position -= speed;
    return true;
}
