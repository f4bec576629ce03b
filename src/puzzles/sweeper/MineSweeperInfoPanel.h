#pragma once

#include "ui/StorePanel.h"

// "How to Play": the rules of minesweeper in a small window, which the board lays over itself.
class MineSweeperInfoPanel : public StorePanel {
public:
    static std::shared_ptr<MineSweeperInfoPanel> create() { return makeNode<MineSweeperInfoPanel>(); }
    bool init();

private:
    void loadTexts();
};
