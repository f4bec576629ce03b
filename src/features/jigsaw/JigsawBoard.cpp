#include "features/jigsaw/JigsawBoard.h"

#include "engine/nodes/Sprite.h"
#include "engine/tree/Action.h"
#include "ui/FireWork.h"
#include "ui/Layout.h"

#include <algorithm>

namespace {

constexpr Folder kFolder = Folders::kImagesMiniGameJigsaw;

// For a puzzle whose picture is missing.
constexpr Size kPlainSize{560, 420};
constexpr Color kPlainColor{125, 99, 144};

// The picture of a piece: its body at the top left, and tabs to the right and below.
constexpr Size kBody{175, 155}, kWithTabs{236, 209};
constexpr char kCover[] = "jigsaw-piece-", kSeam[] = "jigsaw-piece-shadow-", kGlow[] = "jigsaw-piece-glow-";

constexpr float kFrameScale = 1.02f;

// The first cover lies on the layer `kFirstCoverZ` and each further one a layer lower, so that each tab lies
// on its neighbour.
constexpr int kSeamZ = 1, kFirstCoverZ = 100, kGlowZ = 101, kLiftedZ = 102, kFrameZ = 200;

constexpr Color kFlashColor{75, 109, 173};
constexpr float kFlashSeconds = 0.25f, kFadeSeconds = 0.4f;
constexpr Vec2 kLift{0, 14};

constexpr Color kDimGlow{100, 100, 100};
constexpr float kGlowSeconds = 0.7f;

} // namespace

bool JigsawBoard::init(const JigsawProgress::Puzzle& puzzle, const std::vector<int>& coveredPieces) {
    grid = puzzle;
    setAnchor({0.5f, 0.5f});
    std::shared_ptr<Node> picture =
        Sprite::create(kFolder + std::to_string(puzzle.productId) + "-jigsaw.jpg");
    if (!picture)
        picture = ColorLayer::create(kPlainColor, kPlainSize);
    picture->setAnchor({});
    setContentSize(picture->contentSize());
    add(picture);

    for (int piece = 0; piece < grid.pieces(); ++piece)
        addCut(kSeam, piece, kSeamZ);
    coverSprites.resize(grid.pieces());
    for (const int piece : coveredPieces)
        coverSprites[piece] = addCut(kCover, piece, kFirstCoverZ - piece);

    if (const auto frame = Layout(*this, Layout::Units::Own)
                               .picture({.folder = kFolder, .file = "boardBackground.png", .z = kFrameZ}))
        frame->setContentSize(contentSize() * kFrameScale);
    return true;
}

// A piece at the edge of the board has no socket towards the frame, and a tab towards the frame is cut off.
Weak<Sprite> JigsawBoard::addCut(const char* kind, int piece, int z) {
    const int row = piece / grid.columns, column = piece % grid.columns;
    const int shape = 1 + (column > 0 ? 1 : 0) + (row > 0 ? 2 : 0);
    const Rect part{0, 0, (column == grid.columns - 1 ? kBody : kWithTabs).width,
                    (row == grid.rows - 1 ? kBody : kWithTabs).height};
    const auto sprite = add(Sprite::create(kFolder + kind + std::to_string(shape) + ".png", part), z);
    if (sprite) {
        const Rect cell = cellOf(piece);
        sprite->setAnchor({0, 1});
        sprite->setPosition(cell.x, cell.top());
        sprite->setScale(cell.width / kBody.width, cell.height / kBody.height);
    }
    return sprite;
}

Rect JigsawBoard::cellOf(int piece) const {
    const float width = contentSize().width / grid.columns, height = contentSize().height / grid.rows;
    const int rowsBelow = grid.rows - 1 - piece / grid.columns;
    return {piece % grid.columns * width, rowsBelow * height, width, height};
}

std::optional<int> JigsawBoard::pieceAt(Vec2 windowPoint) const {
    if (!covers(windowPoint))
        return {};
    const Vec2 point = fromWindow(windowPoint);
    const auto cell = [](float share, int count) {
        return std::clamp(static_cast<int>(share * count), 0, count - 1);
    };
    return cell(1 - point.y / contentSize().height, grid.rows) * grid.columns +
           cell(point.x / contentSize().width, grid.columns);
}

void JigsawBoard::reveal(int piece) {
    Sprite* const cover = std::exchange(coverSprites[piece], nullptr);
    if (!cover)
        return;
    ++runningReveals;
    cover->setZ(kLiftedZ);
    showFireWork(*cover, {kBody.width / 2, cover->contentSize().height - kBody.height / 2});
    cover->run(act::sequence({act::tintTo(kFlashSeconds, kFlashColor), act::tintTo(kFlashSeconds, kWhite),
                              act::together({act::fadeOut(kFadeSeconds), act::moveBy(kFadeSeconds, kLift)}),
                              act::call([this] { --runningReveals; }), act::removeSelf()}));
}

void JigsawBoard::highlight(int piece) {
    removeHighlight();
    glow = addCut(kGlow, piece, kGlowZ);
    if (glow)
        glow->run(act::forever(
            act::sequence({act::tintTo(kGlowSeconds, kDimGlow), act::tintTo(kGlowSeconds, kWhite)})));
}

void JigsawBoard::removeHighlight() {
    removeChild(std::exchange(glow, nullptr));
}
