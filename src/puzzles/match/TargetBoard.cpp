#include "puzzles/match/TargetBoard.h"

#include "puzzles/match/MatchBoard.h"
#include "ui/FitText.h"
#include "ui/Layout.h"

#include <algorithm>

using namespace PuzzleParts;

namespace {

constexpr Picture kBoard{Folders::kImagesMiniGameMatchThree, "target-bg.png", {210, 355}};
constexpr TextSpot kTitle{.fontSize = 25, .at = {0.5f, 0}, .shift = {0, 330}, .color = kBlack};
constexpr float kCountHeight = 235;

// By the number of columns.
constexpr struct {
    float x[std::size(kOres)];
    float textWidth;
} kColumns[] = {{{105}, 180}, {{65, 145}, 74}, {{40, 105, 170}, 58}};

} // namespace

bool TargetBoard::init(const OreCounts& wanted, const Style& style) {
    targets = wanted;
    const auto board = addPicture(*this, kBoard, {});
    board->setAnchor({0, 0});
    setContentSize(board->contentSize());
    setAnchor({0.5f, 0.5f});
    const Layout layout(*this, Layout::Units::Own);
    layout.text(kTitle, "Target");

    const auto isWanted = [this](Ore ore) { return targets[ore] > 0; };
    const auto& columns = kColumns[std::ranges::count_if(kOres, isWanted) - 1];
    columnWidth = columns.textWidth;
    for (const Ore ore : kOres) {
        if (!isWanted(ore))
            continue;
        const float x = columns.x[labels.size()];
        addPicture(*this, MatchBoard::pictureOf(ore),
                   {{x, style.iconHeight}, {style.iconScale, style.iconScale}});
        const auto label = layout.text(
            {.fontSize = style.fontSize, .at = {}, .shift = {x, kCountHeight}, .color = kBlack}, "");
        label->setName("lblTarget");
        label->setTag(static_cast<int>(ore));
        labels[ore] = label;
    }
    showCounts({});
    return true;
}

void TargetBoard::showCounts(const OreCounts& counts) {
    for (const auto& [ore, label] : labels) {
        label->setText(std::to_string(counts[ore]) + "/" + std::to_string(targets[ore]));
        fitText(*label, columnWidth);
    }
}
