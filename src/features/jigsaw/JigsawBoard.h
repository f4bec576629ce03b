#pragma once

#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"
#include "features/jigsaw/JigsawProgress.h"

#include <optional>
#include <vector>

class Sprite;

// A puzzle's picture in its frame, under the pieces that still cover it. The board is as large as the picture
// and placed by its middle. Its owner takes the taps and keeps the progress.
class JigsawBoard : public Node {
public:
    static std::shared_ptr<JigsawBoard> create(const JigsawProgress::Puzzle& puzzle,
                                               const std::vector<int>& coveredPieces) {
        return makeNode<JigsawBoard>(puzzle, coveredPieces);
    }
    bool init(const JigsawProgress::Puzzle& puzzle, const std::vector<int>& coveredPieces);

    // The piece in whose cell the point lies: a tab counts for the neighbour that it reaches into.
    std::optional<int> pieceAt(Vec2 windowPoint) const;
    // In the board's coordinates.
    Rect cellOf(int piece) const;

    // The piece flashes and lifts.
    void reveal(int piece);
    bool isRevealing() const { return runningReveals > 0; }

    // Makes the rim of this piece glow until the next `highlight` or `removeHighlight`.
    void highlight(int piece);
    void removeHighlight();

private:
    Weak<Sprite> addCut(const char* kind, int piece, int z);

    JigsawProgress::Puzzle grid{};
    std::vector<Weak<Sprite>> coverSprites; // by piece; null where the picture shows
    Weak<Sprite> glow;
    int runningReveals = 0;
};
