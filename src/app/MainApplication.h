#pragma once

#include "core/GameApplication.h"

#include <functional>
#include <memory>

class Scene;

// The application object of the real game. It leads to the main scene in three steps: the launch on the main
// thread, the start-up on a worker while the loading scene shows, and the hand-over.
class MainApplication : public GameApplication {
public:
    MainApplication();

    // Null in a test that has another application object.
    static MainApplication* shared();

    // Creates the scene that follows the loading scene. A tool that shows the real data in a scene of its
    // own sets this before the hand-over.
    std::function<std::shared_ptr<Scene>()> createMainScene;
    // Runs the start-up, by default on a thread of its own.
    std::function<void(std::function<void()> work)> startWorker;

    bool launched() override;
    void enteredBackground() override;
    void enteredForeground() override;

    // -- start-up; its steps are listed in StartUp.cpp

    // Does the whole start-up on the calling thread. It always ends, whatever state the files are in.
    void initializeOthers();
    // Reads player, wallets, creatures and mine from the save; a new save gets its first rows. Maps, daily
    // tasks and goals are read when they are first needed.
    void loadSave();
    // Must be called on the main thread, after the start-up.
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

    bool isHandedOver = false; // while false, the main thread must not read what the start-up fills
};
