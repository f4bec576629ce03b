#pragma once

#include "engine/nodes/TableView.h"
#include "engine/tree/MakeNode.h"

#include <functional>

// The ledge at the foot of the jigsaw's full view: a row that scrolls, with a card for each puzzle's
// creature. In design points, and placed by the middle of its lower edge.
class JigsawCards : public Node, public TableViewDataSource {
public:
    // Called with the card's place in `JigsawProgress::kPuzzles`.
    using Callback = std::function<void(int card)>;

    static std::shared_ptr<JigsawCards> create(Callback tapped) { return makeNode<JigsawCards>(tapped); }
    bool init(Callback tapped);

    int numberOfCellsInTableView(TableView& table) override;
    Size cellSizeForTable(TableView& table) override;
    std::shared_ptr<TableCell> tableCellAtIndex(TableView& table, int index) override;

private:
    Callback tapped;
};
