#pragma once

#include "core/GameApplication.h"

#include <functional>
#include <memory>

class Scene;

// The application object of the real game. It knows the road to the main scene: the launch on the main
// thread, then the start-up on a worker while the loading scene shows, then the hand-over.
class MainApplication : public GameApplication {
public:
    MainApplication();

    // Null in a test that has another application object.
    static MainApplication* shared();

    // What follows the loading scene. A tool that wants the real data on another stage puts its own here
    // before the launch.
    std::function<std::shared_ptr<Scene>()> createMainScene;
    // Runs `work` beside the frame loop; by default on a thread of its own.
    std::function<void(std::function<void()> work)> startWorker;

    bool launched() override;
    void enteredBackground() override;
    void enteredForeground() override;

    // -- start-up; its steps are listed in StartUp.cpp

    // All of it, on the calling thread. It always comes to its end, whatever state the files are in.
    void initializeOthers();
    // Reads the player, the wallets and all lists from the save; a new save gets its first rows.
    void loadSave();
    // On the main thread, once the start-up is through.
    void showMainScene();

private:
    void countSession();
    void initVariable();
    void startSound();
    void stampSession();
    void startServices();
    void initializeDatabase();
    void updateDBSchema();
    void secureFiles();

    bool isHandedOver = false; // until then the main thread must not read what the start-up fills
};
