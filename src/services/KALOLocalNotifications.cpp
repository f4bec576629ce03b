#include "services/KALOLocalNotifications.h"

#include "core/JavaClasses.h"
#include "core/KALOApplicationWrapper.h"
#include "engine/system/HostBridge.h"

namespace {

constexpr float kFirstSystemWithNotifications = 6;

} // namespace

void KALOLocalNotifications::showLocalNotification(const std::string& title, const std::string& message,
                                                   int delay, int id, const std::string& image, bool repeat) {
    if (!KALOApplicationWrapper::isSystemAtLeast(kFirstSystemWithNotifications))
        return;
    const std::string isFile = image.starts_with(kPictureFolder) ? "true" : "false";
    HostBridge::call(JavaClasses::kGameActivity, "showLocalNotification",
                     "(Ljava/lang/String;Ljava/lang/String;IILjava/lang/String;Ljava/lang/String;Z)V",
                     {title, message, delay, id, image, isFile, repeat});
}

void KALOLocalNotifications::cancelAllLocalNotification(int id) {
    HostBridge::call(JavaClasses::kGameActivity, "cancelLocalNotification", "(I)V", {id});
}
