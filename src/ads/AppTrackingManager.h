#pragma once

#include "core/KALOApplicationWrapper.h"
#include "engine/tree/Weak.h"
#include "ui/AlertView.h"

#include <optional>
#include <string>
#include <vector>

// Asks for the permission to track the player: once at each level of a remote list, and only while the system
// says that he has not decided. This platform never says so. The manager lives for the whole run; main
// thread.
class AppTrackingManager : public Tracked, public AlertViewDelegate {
public:
    static AppTrackingManager* sharedManager();
    // Puts the manager back to its state at the start of the process.
    bool init();

    void decideToShowPopUp(bool isNotDetermined = KALOApplicationWrapper::isNotDetermined());
    // The game's own question, one of the three ways to ask.
    void showAlert();

    void alertViewCallBack(int alertTag, int buttonTag) override;
    // The platform's answers: to the system's alert (from any thread), and to the request itself.
    static void nativeAlertClicked(int button);
    static void didTrackingAuthorized(bool granted);

    static bool getIsShownPopUp(const std::string& key);
    static void setIsShownPopUp(const std::string& key, bool isShown);

private:
    void setTrackingLevels();
    bool isTrackingLevel(int level);
    void showPopUp();

    std::optional<std::vector<int>> levels; // read once in a run
};
