#include "engine/nodes/TableView.h"

#include "engine/tree/MakeNode.h"

#include <algorithm>

std::shared_ptr<TableCell> TableCell::create() {
    return makeNode<TableCell>();
}

std::shared_ptr<TableView> TableView::create(TableViewDataSource* source, Size view, Direction direction) {
    return makeNode<TableView>(source, view, direction);
}

bool TableView::init(TableViewDataSource* dataSource, Size view, Direction direction) {
    source = dataSource;
    column = direction != Direction::Horizontal;
    if (!ScrollView::init(view, direction))
        return false;
    reloadData();
    return true;
}

void TableView::reloadData() {
    for (auto& cell : std::exchange(built, {}))
        putAside(std::move(cell));
    edges.assign(1, 0);
    if (!source)
        return;

    int count = source->numberOfCellsInTableView(*this);
    for (int index = 0; index < count; ++index) {
        Size size = source->tableCellSizeForIndex(*this, index);
        edges.push_back(edges.back() + (column ? size.height : size.width));
    }
    building = true; // no cells until the list has the offset at which it opens
    setScrollSize(column ? Size{viewSize().width, edges.back()} : Size{edges.back(), viewSize().height});
    building = false;
    setOffset(column ? minimumOffset() : Vec2{});
}

Rect TableView::cellFrame(int index) const {
    float length = edges[index + 1] - edges[index];
    if (column)
        return {0, edges.back() - edges[index + 1], viewSize().width, length};
    return {edges[index], 0, length, viewSize().height};
}

void TableView::offsetChanged() {
    buildVisibleCells();
}

void TableView::buildVisibleCells() {
    // A data source that scrolls while it makes a cell calls this again before the first call has ended.
    if (building || !source)
        return;
    building = true;

    // The stretch that is seen, measured as in `edges`.
    float from = column ? edges.back() + offset().y - viewSize().height : -offset().x;
    float to = from + (column ? viewSize().height : viewSize().width);
    int first = static_cast<int>(std::upper_bound(edges.begin(), edges.end(), from) - edges.begin()) - 1;
    int last = static_cast<int>(std::lower_bound(edges.begin(), edges.end(), to) - edges.begin()) - 1;
    first = std::max(first, 0);
    last = std::min(last, cellCount() - 1);

    for (std::size_t i = 0; i < built.size();) {
        if (built[i]->index >= first && built[i]->index <= last) {
            ++i;
            continue;
        }
        putAside(std::move(built[i]));
        built.erase(built.begin() + static_cast<std::ptrdiff_t>(i));
    }
    for (int index = first; index <= last; ++index)
        if (!cellAtIndex(index))
            buildCell(index);
    building = false;
}

void TableView::buildCell(int index) {
    auto cell = source->tableCellAtIndex(*this, index);
    if (!cell)
        return;
    Rect frame = cellFrame(index);
    cell->index = index;
    cell->setContentSize({frame.width, frame.height});
    cell->setPosition(frame.x, frame.y);
    addChild(cell);
    built.push_back(std::move(cell));
}

void TableView::putAside(std::shared_ptr<TableCell> cell) {
    content().removeChild(cell.get(), false);
    cell->index = -1;
    spare.push_back(std::move(cell));
    // A source that makes every cell anew would leave the old ones in `spare` for ever.
    if (spare.size() > built.size() + 2)
        spare.erase(spare.begin());
}

std::shared_ptr<TableCell> TableView::dequeueCell() {
    if (spare.empty())
        return nullptr;
    auto cell = std::move(spare.back());
    spare.pop_back();
    return cell;
}

TableCell* TableView::cellAtIndex(int index) const {
    auto cell =
        std::find_if(built.begin(), built.end(), [&](const auto& other) { return other->index == index; });
    return cell == built.end() ? nullptr : cell->get();
}

void TableView::updateCellAtIndex(int index) {
    auto cell =
        std::find_if(built.begin(), built.end(), [&](const auto& other) { return other->index == index; });
    if (cell == built.end() || !source)
        return;
    auto old = std::move(*cell);
    built.erase(cell);
    putAside(std::move(old));
    buildCell(index);
}

void TableView::showCell(int index, float seconds) {
    if (index < 0 || index >= cellCount())
        return;
    Rect frame = cellFrame(index);
    Vec2 target = offset();
    target.x = std::clamp(target.x, -frame.x, std::max(-frame.x, viewSize().width - frame.right()));
    target.y = std::clamp(target.y, -frame.y, std::max(-frame.y, viewSize().height - frame.top()));
    scrollTo(target, seconds);
}
