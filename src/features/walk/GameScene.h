#pragma once

#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

class GameView;
class Label;
class Scene;
class VirtualJoystick;

// The walk mode: a meadow (GameView.h) with a joystick, a counter and a cross, in a scene of its own that is
// pushed over the mine. It has its own coins, saves nothing, and begins anew at each visit. No button of the
// game opens it: the Linux launcher does. The node is as large as the window.
class GameScene : public Node {
public:
    static std::shared_ptr<Scene> createScene();
    static std::shared_ptr<GameScene> create() { return makeNode<GameScene>(); }
    // Null while there is no walk.
    static GameScene* sharedManager();
    bool init();

    int coins() const { return coinCount; }
    void addToCoinRes(int delta);
    void crossCallBack();

    Weak<GameView> world;

private:
    void loadJoystick();
    void loadCrossButton(Node& safeArea);
    void loadScoreBar(Node& safeArea);

    int coinCount = 0;
    Weak<VirtualJoystick> joystick;
    Weak<Label> coinLabel;
};
