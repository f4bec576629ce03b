#pragma once

#include "ui/StorePanel.h"

#include <memory>

class Scene;

// The loading scene: a picture and a bar that fills in five seconds, while the start-up works on its own
// thread. When the bar is full and the start-up is done, the main scene replaces this one. If the start-up
// needs longer, a Play button appears that only brings the loading label back.
class IntroScene : public StorePanel {
public:
    static std::shared_ptr<Scene> createScene();
    static std::shared_ptr<IntroScene> create() { return makeNode<IntroScene>(); }
    // Null before the launch and after the hand-over.
    static IntroScene* sharedManager();

    // The hand-over: the main scene replaces this one.
    static void callGameNode();

    // Shows the loading label and animates its dots.
    void visibleLoading();

    bool init();
    void removeFromParentAndCleanup(bool cleanup) override;

private:
    Vec2 loadPlayButton();
    void loadLoadingLabel(Vec2 buttonPlace);
    void loadProgressBar(Vec2 place);

    void callInitializeOthersThread();
    void animationComplete();
    void playCallBack();
    void updateLoading();
    static void handOverWhenReady();

    bool workerDone = false; // set on the main thread, by a task that the worker posts
    bool animationDone = false;
    Weak<Label> loadingLabel;
    Weak<MenuItem> playButton;
    Weak<Sprite> progressBack;
};
