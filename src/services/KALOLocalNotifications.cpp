#include "services/KALOLocalNotifications.h"

#include "core/JavaClasses.h"
#include "core/KALOApplicationWrapper.h"
#include "engine/system/HostMethod.h"

namespace {

constexpr float kFirstSystemWithNotifications = 6;

} // namespace

void KALOLocalNotifications::showLocalNotification(const std::string& title, const std::string& message,
                                                   int delay, int id, const std::string& image, bool repeat) {
    if (!KALOApplicationWrapper::isSystemAtLeast(kFirstSystemWithNotifications))
        return;
    const std::string isFile = image.starts_with(kPictureFolder) ? "true" : "false";
    HostMethod::call<JavaClasses::kGameActivity, "showLocalNotification">(title, message, delay, id, image,
                                                                          isFile, repeat);
}

void KALOLocalNotifications::cancelAllLocalNotification(int id) {
    HostMethod::call<JavaClasses::kGameActivity, "cancelLocalNotification">(id);
}
