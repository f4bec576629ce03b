#pragma once

#include "engine/MakeNode.h"
#include "engine/Node.h"

#include <memory>

class Scene;

// The root of the main scene, beside the HUD. It shows nothing and carries what belongs to the whole session:
// the first-run notes, the last-seen time, the start of the ads and the back key. The application object
// knows it as `gameNode`.
class GameNode : public Node {
public:
    static std::shared_ptr<Scene> createScene();
    static std::shared_ptr<GameNode> create() { return makeNode<GameNode>(); }
    bool init() override;

    // A few seconds after the start; who needs ads sooner calls it too.
    void loadFirstAd();

private:
    void noteFirstRun();
    void onKeyReleased(const KeyEvent& key);
    void exitCallBack();
};
