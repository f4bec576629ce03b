#pragma once

#include "ads/promo/PromoRecord.h"
#include "engine/nodes/TableView.h"

#include <vector>

// A row of sibling games that scrolls sideways. A tap on a card leads to that game or to its page in the
// store. The quit dialog has two such rows.
class PromoTableView : public Node, public TableViewDataSource {
public:
    static constexpr Size kCell{280, 300};

    static std::shared_ptr<PromoTableView> create(std::vector<PromoRecord> records, float width);
    bool init(std::vector<PromoRecord> records, float width);

    int numberOfCellsInTableView(TableView&) override { return static_cast<int>(records.size()); }
    Size cellSizeForTable(TableView&) override { return kCell; }
    std::shared_ptr<TableCell> tableCellAtIndex(TableView& table, int index) override;

private:
    std::vector<PromoRecord> records;
};
