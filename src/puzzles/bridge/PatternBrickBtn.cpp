#include "puzzles/bridge/PatternBrickBtn.h"

#include "engine/nodes/Label.h"
#include "puzzles/PuzzleParts.h"
#include "puzzles/bridge/PatternBrick.h"
#include "ui/Layout.h"

#include <algorithm>

using namespace PuzzleParts;

namespace {

constexpr Folder kFolder = Folders::kImagesMiniGameBridgeCross;
constexpr Picture kCard{kFolder, "card.png", {170, 170}}, kBadge{kFolder, "red.png", {48, 48}};
constexpr float kBadgeInset = 12; // from the card's upper right corner
constexpr float kBraceY = -25;    // a brace is drawn above its position
constexpr TextSpot kAmount{.fontSize = 35, .z = 2};

} // namespace

bool PatternBrickBtn::init(Btn value) {
    stock = value;
    cardSprite = addPicture(*this, kCard, {});
    const Size card = cardSprite->contentSize();
    setContentSize(card);

    const auto brick = add(PatternBrick::create(stock.brickType));
    brick->getOnlyStucture();
    if (stock.brickType == BrickType::LeftBrace || stock.brickType == BrickType::RightBrace)
        brick->setY(kBraceY);

    const auto badge =
        addPicture(*cardSprite, kBadge, {{card.width - kBadgeInset, card.height - kBadgeInset}});
    amountLabel = Layout(*badge, Layout::Units::Own).text(kAmount, std::to_string(stock.amount));
    return true;
}

void PatternBrickBtn::decreaseAmount() {
    stock.amount = std::max(stock.amount - 1, 0);
    amountLabel->setText(std::to_string(stock.amount));
}
