#pragma once

#include "engine/tree/Application.h"
#include "engine/tree/Engine.h"
#include "engine/tree/Node.h"
#include "engine/tree/Screen.h"

#include "support/TemporaryFolder.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Label;

// Runs screens without a window: frames, fingers and keys come from the test alone, and everything else that
// differs from run to run (clock, chance, files) starts from known values.
//
//     Bench bench;
//     auto panel = bench.show(ShopPanel::create());
//     bench.run(0.5f);
//     bench.tap(*panel->closeButton());
class Bench {
public:
    // The whole window is safe area.
    explicit Bench(Size window = {640, 960});
    virtual ~Bench();

    void setWindow(Size window, Rect safeArea);

    Scene& stage() const { return *scene; }
    template <class T> Weak<T> show(const std::shared_ptr<T>& node, int z = 0) { return scene->add(node, z); }

    // -- time

    // One frame. The wall clock advances too.
    virtual void step(float seconds = Engine::kNominalFrame);
    // 60 frames a second.
    void run(float seconds);
    // In long frames, for speed.
    void wait(float seconds, float frame = 0.1f);

    // -- fingers and keys, between frames

    void press(Vec2 location, int finger = 0);
    void move(Vec2 location, int finger = 0);
    void release(int finger = 0);
    void cancel(int finger = 0);
    // Taps as a hand does: the finger stays down for five frames, and rolls a little. Those frames take no
    // time, so only a test that counts frames has to use `press` and `release` instead.
    void tap(Vec2 location);
    // Waits until the game takes a touch there, as a player does before he taps. Returns the place.
    Vec2 look(Vec2 location);
    // Taps the middle of the node, after `look`. Another node that lies above may take the touch.
    void tap(const Node& node) { tap(look(middle(node))); }
    void press(const Node& node, int finger = 0) { press(middle(node), finger); }
    // Takes a quarter of a second, in steps of one frame.
    void drag(Vec2 from, Vec2 to);
    // Taps the visible label with this text; fails the test when there is none.
    void tap(std::string_view text);
    void back();
    static Vec2 middle(const Node& node);

    void enterBackground() { Engine::shared().enterBackground(); }
    void enterForeground() { Engine::shared().enterForeground(); }

    // -- what is on the screen, from back to front, hidden nodes left out

    std::vector<std::string> texts() const;
    // Null when no visible label has this text.
    Label* label(std::string_view text) const;
    template <class T> std::vector<T*> all() const {
        std::vector<T*> result;
        for (Node* node : visibleNodes())
            if (auto* found = dynamic_cast<T*>(node))
                result.push_back(found);
        return result;
    }

    // -- assets: none at first; the writable folder belongs to the test process

    void useTitle();
    void writeAsset(const std::string& name, std::string_view content);
    void writePicture(const std::string& name, int width, int height); // white

private:
    std::vector<Node*> visibleNodes() const;

    std::unique_ptr<Application> application;
    Weak<Scene> scene;
    TemporaryFolder assets;
    Vec2 fingers[10];
    double clock = 0;
};
