#pragma once

#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

#include <map>

class GameScene;
class PathArrows;
class ProductHabitat;
class Walker;

// The world of the walk mode and its one errand: buy the plot, fetch food from the cart, feed the creature.
// Arrows lead to the next stop. The view follows the walker, and two fingers zoom it. Its own units are
// design points.
class GameView : public Node {
public:
    enum class Stage { GoToPlot, GoToStash, CarryFood, Fed };

    // `scene` holds the player's coins.
    static std::shared_ptr<GameView> create(GameScene* scene) { return makeNode<GameView>(scene); }
    bool init(GameScene* scene);

    // Moves the walker for one frame, with the stick at `velocity`. He buys, fetches and feeds only where he
    // stands still.
    void steer(Vec2 velocity);

    Stage stage() const { return currentStage; }
    float getZoomScale() const { return zoom; }
    void setZoomScale(float value);

    Weak<Walker> player;
    Weak<ProductHabitat> plot;
    Weak<Node> stash;

private:
    void loadStash();
    void checkPlayerCollision();
    void updatePathSprites();
    void showFoodCollectAnimation();
    void showFoodFeedingAnimation();

    void listenToPinches();
    void fingersChanged();
    float fingerDistance() const;

    Weak<GameScene> scene;
    Weak<PathArrows> arrows;
    Stage currentStage = Stage::GoToPlot;

    float zoom = 1;
    std::map<int, Vec2> fingers; // in the window
    // At the beginning of the pinch.
    float pinchDistance = 0, pinchZoom = 1;
};
