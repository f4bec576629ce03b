#include "host/Sample.h"

#include "engine/Application.h"
#include "engine/Screen.h"
#include "engine/Sprite.h"

namespace {

class SampleApplication : public Application {
    bool launched() override {
        View::open("Sample");
        auto scene = Scene::create();
        scene->add(ColorLayer::create(ColorAlpha(75, 109, 173), Screen::size()));
        Screen::run(scene);
        return true;
    }
    void enteredBackground() override { FrameLoop::stop(); }
    void enteredForeground() override { FrameLoop::start(); }
};

} // namespace

Application* createSampleApplication() {
    return new SampleApplication;
}
