#pragma once

#include "engine/nodes/ScrollView.h"

class TableView;

class TableCell : public Node {
public:
    static std::shared_ptr<TableCell> create();
    int index = -1;
};

// Gives a table its cells; often the panel that holds the table.
class TableViewDataSource {
public:
    virtual ~TableViewDataSource() = default;
    virtual int numberOfCellsInTableView(TableView& table) = 0;
    virtual Size cellSizeForTable(TableView&) { return {}; }
    virtual Size tableCellSizeForIndex(TableView& table, int) { return cellSizeForTable(table); }
    // May take a cell that has left the view, from `dequeueCell`, and fill it anew.
    virtual std::shared_ptr<TableCell> tableCellAtIndex(TableView& table, int index) = 0;
};

// A scroll view whose cells form one column, the first cell at the top, or one row. Only the cells in view
// exist.
class TableView : public ScrollView {
public:
    static std::shared_ptr<TableView> create(TableViewDataSource* source, Size view,
                                             Direction direction = Direction::Vertical);
    bool init(TableViewDataSource* source, Size view, Direction direction);

    // Reads all sizes anew, scrolls to the first cell and builds the cells in view.
    void reloadData();
    // A cell that has left the view, or null.
    std::shared_ptr<TableCell> dequeueCell();
    // Null when the cell is not built.
    TableCell* cellAtIndex(int index) const;
    // Builds this cell anew where it stands, or does nothing when the cell is not built. Safe in a callback
    // of one of the cell's buttons.
    void updateCellAtIndex(int index);
    // Scrolls as little as is needed to bring the cell into view.
    void showCell(int index, float seconds = 0);

protected:
    void offsetChanged() override;

private:
    void buildVisibleCells();
    void buildCell(int index);
    void putAside(std::shared_ptr<TableCell> cell);
    Rect cellFrame(int index) const;
    int cellCount() const { return static_cast<int>(edges.size()) - 1; }

    Weak<TableViewDataSource> source;
    bool column = true;
    bool building = false;
    // Where each cell begins and the last one ends, counted from the top or the left.
    std::vector<float> edges{0};
    std::vector<std::shared_ptr<TableCell>> built, spare;
};
