#include "mine/shaft/CoinBox.h"

#include "core/Folders.h"
#include "core/GameApplication.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/Random.h"
#include "mine/MineLook.h"
#include "ui/Layout.h"

using namespace MineParts;

namespace {

// In the units of the shaft's background; the rail's width is added to x.
constexpr Vec2 kFirstCoin{25, 50};
constexpr float kColumnsWidth = 50, kBackRowLift = 20;
constexpr float kStackedWidth = 25, kFlyingWidth = 30;
constexpr Vec2 kAmountAt{58, 32}; // under the coins: beside them the creatures would hide it
constexpr float kAmountSize = 18;
constexpr int kFrontZ = 1, kAmountZ = 2, kFlightZ = 11;

constexpr float kSecondsPerCoin = 0.2f, kSecondsPerCoinAtOnce = 0.04f;

// `kRise1` and `kRise2` are the control points of a flight's curve, measured from its start. A positive x
// leads towards its end.
constexpr Vec2 kRise1{10, 30}, kRise2{50, 80};
constexpr float kTakeOffHeight = 40, kCabinX = 80, kBuilderHands = 60, kPileStep = 5;
constexpr int kTakeOffSpreadX = 10, kTakeOffSpreadY = 30;

Picture coin(float width, Place place) {
    const std::string file = Folders::kImagesIdleGame + "stackCoin.png";
    return {file, place, width / measure(file, {width, width}).width};
}

Vec2 towards(float side, Vec2 rise) {
    return {rise.x * side, rise.y};
}

} // namespace

bool CoinBox::init(const MineLook& look, float railWidth, const BigNumber& amount) {
    firstCoin = kFirstCoin + Vec2{railWidth, 0};
    visibleStackColumns = ClickerCalculation::isNumberZero(amount) ? 0 : kColumns;
    for (int column = 0; column < kColumns; ++column) {
        const bool isBehind = column % 2 == 1;
        Vec2 at = firstCoin + Vec2{kColumnsWidth * column / (kColumns - 1), isBehind ? kBackRowLift : 0};
        for (auto& sprite : coinStacks[column]) {
            sprite = addPicture(*this, coin(kStackedWidth, {{}, at, isBehind ? 0 : kFrontZ}));
            setShown(sprite, visibleStackColumns > 0);
            at.y += sprite ? sprite->scaledSize().height / 2 : 0;
        }
    }
    boxLabel = Layout(*this, Layout::Units::Own)
                   .text({.fontSize = kAmountSize,
                          .shift = kAmountAt + Vec2{railWidth, 0},
                          .z = kAmountZ,
                          .bold = look.shaft.isBoxAmountBold,
                          .outline = kAmountOutline},
                         "");
    showAmount(amount);
    return true;
}

void CoinBox::showGrown(const BigNumber& amount) {
    showAmount(amount);
    if (visibleStackColumns < kColumns)
        showColumn(visibleStackColumns++, true, kSecondsPerCoin);
}

void CoinBox::showShrunk(const BigNumber& amount) {
    showAmount(amount);
    if (ClickerCalculation::isNumberZero(amount))
        while (visibleStackColumns > 0)
            showColumn(--visibleStackColumns, false, kSecondsPerCoinAtOnce);
    else if (visibleStackColumns > 1)
        showColumn(--visibleStackColumns, false, kSecondsPerCoin);
}

void CoinBox::showAmount(const BigNumber& amount) {
    boxLabel->setText(ClickerCalculation::getAbbreviationForValue(amount));
    boxLabel->setVisible(!ClickerCalculation::isNumberZero(amount));
}

// A column grows from the bottom and shrinks from the top.
void CoinBox::showColumn(int column, bool isShown, float secondsEach) {
    for (int row = 0; row < kRows; ++row)
        if (Sprite* sprite = coinStacks[column][row]) {
            sprite->stopActions();
            sprite->run(act::sequence({act::delay(secondsEach * (isShown ? row : kRows - row)),
                                       isShown ? act::show() : act::hide()}));
        }
}

void CoinBox::flyToElevator() {
    const Vec2 from = firstCoin + Vec2{0, kTakeOffHeight};
    for (int i = 0; i < kCoinsInFlight; ++i) {
        const Vec2 spread{static_cast<float>(Random::between(-kTakeOffSpreadX, kTakeOffSpreadX)),
                          static_cast<float>(Random::between(0, kTakeOffSpreadY))};
        flyCoin(*parent(), coin(kFlyingWidth, {.z = kFlightZ}), i,
                {from + spread,
                 from + towards(-1, kRise1),
                 from + towards(-1, kRise2),
                 {kCabinX, from.y + kPileStep * i}});
    }
}

void CoinBox::flyTo(const Node& builder) {
    Node& column = *builder.parent();
    const float unit = GameApplication::sharedApplication()->deviceScale;
    const Vec2 from = toNode(column, firstCoin);
    const float side = builder.position().x > from.x ? 1 : -1;
    for (int i = 0; i < kCoinsInFlight; ++i)
        flyCoin(column, coin(kFlyingWidth * unit, {.z = kFlightZ}), i,
                {from, from + towards(side, kRise1) * unit, from + towards(side, kRise2) * unit,
                 builder.position() + Vec2{0, kBuilderHands + kPileStep * i} * unit});
}
