#pragma once

#include "data/ProductData.h"
#include "engine/nodes/Sprite.h"
#include "host/HostTable.h"
#include "mine/MineBooks.h"
#include "support/WholeGame.h"
#include "ui/ScrollableButton.h"

#include <gtest/gtest.h>

#include <algorithm>

// For tests of the HUD and of the windows that open on it.
namespace MainScreen {

// -- pieces of `GameSetup::saveSql`

inline std::string level(int itemId, int value) {
    return "UPDATE idle_my_item SET item_my_level=" + std::to_string(value) +
           " WHERE idle_item_id=" + std::to_string(itemId) + ";";
}

// Opens the first `count` shafts at this level, and puts the next one on offer.
inline std::string openShafts(int count, int shaftLevel = 1) {
    std::string sql;
    for (int shaft = 1; shaft <= count; ++shaft)
        sql += level(3000 + shaft, shaftLevel);
    return sql + level(3001 + count, 0);
}

inline std::string wallets(const std::string& cash, int gems) {
    return "UPDATE idle_resources SET amount='" + cash + "', amount_exp='0' WHERE resid=1001;" +
           "UPDATE resources SET amount=" + std::to_string(gems) + " WHERE resid=3;";
}

// -- the running game

// Free of charge; shafts count from 1.
inline void giveCreature(WholeGame& game, int shaft, int productId) {
    game.app.placementItemIndex = MineBooks::kFirstShaftIndex + shaft - 1;
    ASSERT_TRUE(ProductData::createProductInDatabase(productId, false, 1, "", true));
}

// The visible nodes of this name, from the top of the window down.
inline std::vector<Node*> named(const Bench& game, std::string_view name) {
    std::vector<Node*> nodes = game.all<Node>();
    std::erase_if(nodes, [&](const Node* node) { return node->name() != name; });
    std::ranges::stable_sort(nodes, std::greater{}, [](const Node* node) { return node->toWindow({}).y; });
    return nodes;
}

inline void tapButton(Bench& game, std::string_view name, std::size_t place = 0) {
    const std::vector<Node*> nodes = named(game, name);
    ASSERT_GT(nodes.size(), place) << name;
    if (const auto* const inList = dynamic_cast<ScrollableButton*>(nodes[place]))
        game.tap(*inList->picture());
    else
        game.tap(*nodes[place]);
    game.step();
}

// Top left, where every full screen has its cross.
inline void tapCross(Bench& game) {
    const float inset = 35 * GameApplication::sharedApplication()->deviceScale;
    game.tap(game.look({Screen::safeArea().x + inset, Screen::safeArea().top() - inset}));
    game.step();
}

inline std::string cash() {
    return WholeGame::saved("SELECT amount FROM idle_resources WHERE resid=1001");
}

inline std::string gems() {
    return WholeGame::saved("SELECT amount FROM resources WHERE resid=3");
}

} // namespace MainScreen
