#pragma once

#include <string>

// Notifications, which the host app schedules and shows. Safe from any thread.
class KALOLocalNotifications {
public:
    // Below the writable folder. The host app knows this spelling.
    static constexpr char kPictureFolder[] = "NotoficationImage/";

    // `delay` counts seconds from now; `image` is an asset or a file of the picture folder. On old systems
    // the call does nothing.
    static void showLocalNotification(const std::string& title, const std::string& message, int delay, int id,
                                      const std::string& image, bool repeat);
    // In spite of its name, cancels only the notification with this id.
    static void cancelAllLocalNotification(int id);
};
