#include "balljump/chests/PGBoardGameHudButton.h"

#include "balljump/chests/PGBoardKeys.h"
#include "engine/tree/MakeNode.h"

std::shared_ptr<MenuItem> PGBoardGameHudButton::create(const std::string& image) {
    return makeNode<PGBoardGameHudButton>(image);
}

bool PGBoardGameHudButton::init(const std::string& image) {
    return initWithPlate(image, PlateSpot::TopLeft);
}

int PGBoardGameHudButton::secondsLeft() const {
    return PGBoardKeys::getPGBoardFreeKeyRemainingTime();
}
