#pragma once

#include "engine/nodes/TableView.h"
#include "ui/StorePanel.h"

#include <memory>
#include <string>
#include <vector>

// The minigame hub, a full screen on the HUD: the choice of the creature that plays, PLAY for the tower game,
// and three rows of cards (`MinigameTable`). Its static operations keep what all minigames share, and need no
// open hub; they are defined in PlayerSelectionRules.cpp.
class PlayerSelection : public StorePanel, public TableViewDataSource {
public:
    using Creatures = std::vector<std::shared_ptr<const DBProductInfo>>;

    static std::shared_ptr<PlayerSelection> create() { return makeNode<PlayerSelection>(); }
    bool init();
    void crossCallBack(MenuItem* sender) override;

    // -- what is stored

    // Always a creature that can be shown: if the content lacks the stored one, another takes its place.
    static int getSelectedProductId();
    static void setSelectedProductId(int productId);
    // Counts the won levels of all games, from 1; after 999 comes 0.
    static int getMinigameProgress();
    static void updateMinigameProgress();
    // True once a game-over panel has been shown.
    static bool isShownAtFirstSession();
    static void updateShownAtFirstSession();
    // True for a new player if a remote setting lets him begin in the hub. The hub then has no rows until his
    // first result, and the mine has no goals until he has that result or closes the hub.
    static bool isFirstSessionFlow();

    // -- the games, by `HubId`

    static std::string getMinigameUnlock(int hubId); // a level gate
    static bool isMinigameEnable(int hubId);
    static void showLockedAlert(int hubId);
    // Starts a card's game, even a locked one. The caller closes the hub. False when nothing opened.
    [[nodiscard]] static bool loadMinigame(int hubId);

    static std::string getCountryName();
    // The creatures within the player's reach first, the highest level in front; then the others, the lowest
    // in front. `all` must be sorted by level, the lowest first.
    static Creatures inOrderOfCards(Creatures all, int playerLevel);

    int numberOfCellsInTableView(TableView& table) override;
    Size cellSizeForTable(TableView& table) override;
    std::shared_ptr<TableCell> tableCellAtIndex(TableView& table, int index) override;

private:
    static int getStoredProductId();
    static void startGoals();

    void loadContainer(bool hasRows);
    void loadCreatureTable();
    void loadPlayButton();
    void loadSelectedProduct();
    void loadRows();

    void buttonClicked(int index);
    void confirmButtonCallBack(MenuItem& sender);

    Creatures orderedProducts;
    int selectedProductId = 0;
    // All that scrolls. As large as the safe area, which it covers while the hub is scrolled to the top.
    Weak<Node> container;
    Weak<Node> preview;
    Weak<TableView> creatureTable;
};
