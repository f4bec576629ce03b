#pragma once

#include "core/KALOApplicationWrapper.h"
#include "engine/tree/Weak.h"
#include "ui/AlertView.h"

#include <optional>
#include <string>
#include <vector>

// Asks for the permission to track the player: once at each player level that a remote list names, and only
// while the system says that he has not decided. This platform never says so. The manager lives for the whole
// run; main thread.
class AppTrackingManager : public Tracked, public AlertViewDelegate {
public:
    static AppTrackingManager* sharedManager();
    // Puts the manager back to its state at the start of the process.
    bool init();

    void decideToShowPopUp(bool isNotDetermined = KALOApplicationWrapper::isNotDetermined());
    // Asks in an alert of the game's own, before the system does.
    void showAlert();

    void alertViewCallBack(int alertTag, int buttonTag) override;
    // The player's answer to a native alert that asks before the system does. Safe from any thread.
    static void nativeAlertClicked(int button);
    // The player's answer to the system's permission request.
    static void didTrackingAuthorized(bool granted);

    static bool getIsShownPopUp(const std::string& key);
    static void setIsShownPopUp(const std::string& key, bool isShown);

private:
    void setTrackingLevels();
    bool isTrackingLevel(int level);
    void showPopUp();

    std::optional<std::vector<int>> levels; // read once in a run
};
