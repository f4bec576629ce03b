#include "puzzles/sweeper/Block.h"

#include "puzzles/PuzzleParts.h"
#include "puzzles/sweeper/Minefield.h"

#include <utility>

using namespace PuzzleParts;

namespace {

constexpr Folder kFolder = Folders::kImagesMiniGameMineSweeper;
constexpr Picture kBack{kFolder, "block-back.png", {90, 90}}, kCover{kFolder, "block.png"},
    kFlag{kFolder, "flag.png"};
constexpr int kCoverLayer = 1, kFlagLayer = 2;

} // namespace

bool Block::init() {
    const auto back = addPicture(*this, kBack, {});
    setContentSize(back->contentSize());
    back->setPosition(contentSize().center());
    cover = addPicture(*this, kCover, {.at = contentSize().center(), .z = kCoverLayer});
    return true;
}

void Block::uncover(int value) {
    if (!cover)
        return;
    removeChild(std::exchange(cover, nullptr));
    shownValue = value;
    const std::string file = value == Minefield::kMine ? "bomb.png" : std::to_string(value) + ".png";
    if (value != 0)
        addPicture(*this, {kFolder, file.c_str()}, {contentSize().center()});
}

void Block::setFlagged(bool isFlagged) {
    if (!isFlagged)
        removeChild(std::exchange(flag, nullptr));
    else if (!flag)
        flag = addPicture(*this, kFlag, {.at = contentSize().center(), .z = kFlagLayer});
}
