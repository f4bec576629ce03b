#include "features/walk/ProductHabitat.h"

#include "engine/nodes/Sprite.h"
#include "engine/tree/Action.h"
#include "ui/Layout.h"
#include "ui/ProductBody.h"

#include <cmath>
#include <numbers>

namespace {

constexpr auto kOwn = Layout::Units::Own;

constexpr struct {
    int price, productId;
} kPlotRows[ProductHabitat::kPlots] = {{100, 2808},  {200, 2847},  {700, 2844},
                                       {1000, 2348}, {1200, 2801}, {1500, 2976}};

constexpr PictureSpot kSignCoin{.folder = Folders::kImagesResourceBar, .file = "cash.png", .shift = {-56, 0}};
constexpr TextSpot kPrice{.fontSize = 40, .shift = {-26, 0}, .outline = 2}; // the left end of the text

// One picture holds the nest, and above it the garland that hangs in front of the creature.
constexpr Rect kNestPart{0, 200, 512, 312}, kGarlandPart{0, 0, 512, 200};
constexpr float kPartScale = 0.75f;
constexpr Vec2 kCreaturePlace{-10, -22};
constexpr float kCreatureScale = 1.25f;
constexpr int kYoung = 1, kHungrySequence = 5;

constexpr int kRingCoins = 10;
constexpr float kRingRadius = 100;
constexpr float kCoinSeconds = 0.1f, kFlightSeconds = 0.2f;

// Never null: a plot without its pictures can still be bought.
std::shared_ptr<Sprite> partOf(const std::string& file, const Rect& part) {
    auto sprite = Sprite::create(file, part);
    if (!sprite)
        sprite = Sprite::create();
    sprite->setScale(kPartScale);
    return sprite;
}

} // namespace

bool ProductHabitat::init(int plot) {
    if (plot < 1 || plot > kPlots)
        return false;
    index = plot;
    loadSign();
    return true;
}

int ProductHabitat::price() const {
    return kPlotRows[index - 1].price;
}

void ProductHabitat::loadSign() {
    const auto board = Sprite::create();
    board->setPicture(Folders::kImagesIdleHabitat + "habitat-locked.png");
    sign = add(board);
    const Layout layout(*sign, kOwn);
    layout.picture(kSignCoin);
    layout.text(kPrice, std::to_string(price()))->setAnchor({0, 0.5f});
}

Rect ProductHabitat::getLockedBoundingBox() const {
    return toParent().apply((locked ? sign : nest)->boundingBox());
}

void ProductHabitat::unlockHabitat() {
    if (!std::exchange(locked, false))
        return;
    removeChild(sign);
    const std::string file = Folders::kReplaceHabitat + "l" + std::to_string(index) + ".png";
    nest = add(partOf(file, kNestPart));
    loadProduct();
    add(partOf(file, kGarlandPart));
}

void ProductHabitat::loadProduct() {
    const auto holder = add(Node::create());
    holder->setPosition(kCreaturePlace);
    holder->setScale(kCreatureScale);
    if (const auto body = holder->add(ProductBody::create(kPlotRows[index - 1].productId, kYoung, false))) {
        body->setScale(-1, 1);
        body->startNewAnimation(kHungrySequence);
        body->addShadow();
    }
}

// The coins appear clockwise from the top, one after the other; then all fly at once.
void ProductHabitat::showCoinSpawn(Vec2 target, std::function<void()> arrived) {
    const float ringSeconds = kRingCoins * kCoinSeconds;
    for (int i = 0; i < kRingCoins; ++i) {
        const float angle = 2 * std::numbers::pi_v<float> * i / kRingCoins;
        const auto coin = Layout(*this, kOwn)
                              .picture({Folders::kImagesResourceBar,
                                        "coins.png",
                                        {},
                                        Vec2{std::sin(angle), std::cos(angle)} * kRingRadius});
        if (!coin)
            break;
        coin->setOpacity(0);
        coin->run(act::sequence({act::delay(i * kCoinSeconds), act::fadeIn(kCoinSeconds)}));
        coin->run(act::sequence(
            {act::delay(ringSeconds), act::moveTo(kFlightSeconds, target - position()), act::removeSelf()}));
    }
    once("coins arrive", ringSeconds + kFlightSeconds, std::move(arrived));
}
