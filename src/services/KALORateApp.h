#pragma once

#include <string>
#include <vector>

// Puts the rating prompt on the screen; registers with News<RatePromptListener>::listen.
class RatePromptListener {
public:
    // The prompt has no cross. The index of the chosen button goes to KALORateApp::alertViewCallBack, with
    // the tag.
    struct Question {
        int tag;
        std::string title, message;
        std::vector<std::string> buttons;
    };

    virtual ~RatePromptListener() = default;
    virtual void ask(const Question& question) = 0;
};

// Asks for a rating in the store when one of a few shafts has been unlocked, until the player agrees, and
// again after an update. All its state lies in the settings. Main thread, except for
// `setAppRatingVersionUpdated`.
class KALORateApp {
public:
    static KALORateApp* sharedManager();

    // To be called when a shaft has been unlocked. The first shaft has index 0.
    void requestAppRate(int shaftIndex);
    // The start-up calls this with true at the first start after an update.
    static void setAppRatingVersionUpdated(bool updated);
    // Shows the prompt now, even if it is not due.
    void showAlertForAppRate();
    void alertViewCallBack(int alertTag, int buttonTag);

private:
    // Marks the prompt as pending if it is due. `loadAlert` shows a pending prompt, but not while the player
    // has no level.
    static void updateAppRatingPopUpShow(int level);
    void loadAlert();
    // Opens the platform's way of rating.
    void loadLeaderBoard();
};
