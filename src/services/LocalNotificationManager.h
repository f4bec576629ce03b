#pragma once

#include <string>

// Calls an absent player back: decides which notifications are scheduled, with which text and picture, and
// what a tap on one gives. It keeps nothing; the host app has the schedule. Main thread.
class LocalNotificationManager {
public:
    static constexpr char kDefaultPicture[] = "Replace/Store/IntroScene-bg.png";

    static LocalNotificationManager* sharedManager();

    // Whether the remote switch is on and its level gate is passed. Callers of `requestAuthorization` must
    // check this first.
    static bool isEnabled();
    // Like `isEnabled`, but only true when the gate names the shaft at this place, counted from 0.
    static bool isEnabledByShaft(int shaftIndex);

    // Asks for no permission.
    void requestAuthorization() { sendRequiredNotifications(); }
    // The reminders after four hours, a day and a week, counted from now and in place of earlier ones.
    void sendRequiredNotifications();
    // Does nothing for a player without a level. A message that is empty or "message" stands for the id's own
    // text.
    void addNewNotification(int id, int delay, bool repeat, const std::string& title,
                            const std::string& message, const std::string& image);
    // In the player's language, with the title's word for a creature.
    std::string textForNotification(int id) const;

    // Both are called after a tap on a notification: the first reports the tap, the second pays what the
    // notification promises.
    void onNotificationReceived(int id);
    void onNotificationClicked(int id);

private:
    // Schedules with a picture composed around `image`, or with the default one when that fails.
    void saveImage(const std::string& title, const std::string& message, int delay, int id,
                   const std::string& image, bool repeat);
};
