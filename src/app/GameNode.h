#pragma once

#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

#include <memory>
#include <optional>
#include <string>

class Scene;

// Stands in the main scene, beside the HUD. It shows nothing and does what belongs to the whole session: it
// notes the first run and the last-seen time, starts the ads, answers the back key and buys creatures. The
// application object knows it as `gameNode`.
class GameNode : public Node {
public:
    // The application's `placementMode` in which a creature is bought.
    static constexpr int kPlaceAtOnce = 3;

    static std::shared_ptr<Scene> createScene();
    static std::shared_ptr<GameNode> create() { return makeNode<GameNode>(); }
    bool init();

    // Called a few seconds after the start, or when a battle is won before that.
    void loadFirstAd();

    // Buys the first of the application's `pendingProductIds` for the shaft at `placementItemIndex`, if the
    // `placementMode` is `kPlaceAtOnce`. `price` replaces the creature's own price. True when the player owns
    // the creature now; otherwise nothing was written or paid.
    [[nodiscard]] bool createTileSprite(const std::optional<std::string>& price = {});
    // The next `createTileSprite` costs nothing, as its creature was bred.
    void createProductFromBreedLab() { placeForFree = true; }

private:
    bool createProduct(int productId, const std::string& price);
    void noteFirstRun();
    void onKeyReleased(const KeyEvent& key);
    void exitCallBack();

    bool placeForFree = false;
};
