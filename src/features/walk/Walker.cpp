#include "features/walk/Walker.h"

#include "engine/nodes/Sprite.h"
#include "ui/Layout.h"
#include "ui/ProductBody.h"

namespace {

constexpr int kRig = 9919, kAge = 1, kWalkSequence = 0;

// The lowest piece of food in the walker's basket; each further piece covers half of the one below.
constexpr PictureSpot kFood{
    .folder = Folders::kImagesIdleHabitat, .file = "food.png", .shift = {-36, 4}, .scale = 0.8f};

} // namespace

bool Walker::init() {
    box = add(Sprite::create());
    box->setPicture(Folders::kImagesStore + "humanRect.png");
    if (const auto body = box->add(
            ProductBody::create(kRig, kAge, false, Folders::kImagesHuman + std::to_string(kRig) + "/"))) {
        body->setX(box->contentSize().width / 2);
        body->startNewAnimation(kWalkSequence);
    }
    for (int place = 0; place < kMostFood; ++place) {
        Sprite* const piece = food[place] = Layout(*box, Layout::Units::Own).picture(kFood);
        if (piece)
            piece->setY(piece->position().y + place * piece->scaledSize().height / 2);
        showFood(place, false);
    }
    return true;
}

void Walker::face(bool right) {
    box->setScale(right ? -1 : 1, 1);
}

void Walker::showFood(int place, bool isCarried) {
    if (food[place])
        food[place]->setVisible(isCarried);
}

Rect Walker::hitBox() const {
    return {position().x, position().y, box->contentSize().width, box->contentSize().height};
}
