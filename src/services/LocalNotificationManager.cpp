/*
 * Schedules notifications through the host app and handles taps on them. Title and text are
 * settled first. A notification with the default picture is then scheduled at once; for another
 * image, a picture is composed from a random background, the image and an icon, and saved before
 * the notification is scheduled. If that fails, the default picture takes its place, so the
 * notification is still scheduled. After a tap, the id alone leads to the name for the report and
 * to the reward.
 */
#include "services/LocalNotificationManager.h"

#include "core/Folders.h"
#include "core/GameApplication.h"
#include "core/LocalizationManager.h"
#include "core/TagManager.h"
#include "data/IdleItemData.h"
#include "engine/draw/Snapshot.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/Random.h"
#include "services/KALOFirebaseManager.h"
#include "services/KALOLocalNotifications.h"
#include "services/NotificationTable.h"
#include "services/ReportValues.h"

#include <algorithm>

namespace {

constexpr int kHour = 3600;
// Each id has a row with its text in NotificationTable. The ids are fixed, so a new schedule can
// cancel the earlier one with the same id.
constexpr struct {
    int id, delay;
} kReminders[] = {{684638, 4 * kHour}, {684641, 24 * kHour}, {684642, 7 * 24 * kHour}};
constexpr char kReminderTitle[] = "Get It Now!";
constexpr char kOwnText[] = "message";

// The picture's width and height are pixels of the file, whatever the device.
constexpr int kPictureWidth = 640, kPictureHeight = 320;
constexpr int kBackgroundCount = 18;

std::string anyBackground() {
    const Folder folder = GameApplication::sharedApplication()->isLowDevice
                              ? Folders::kReplaceFightStageLowResulation
                              : Folders::kReplaceFightStage;
    return folder + "fight-stage-background-" + std::to_string(Random::below(kBackgroundCount) + 1) + ".jpg";
}

// From back to front; none when a picture can't be read.
std::vector<std::shared_ptr<Node>> compose(const std::string& image) {
    const auto background = Sprite::create(anyBackground());
    const auto subject = Sprite::create(image);
    const auto icon = Sprite::create(Folders::kReplaceStore + "notification-icon.png");
    if (!background || !subject || !icon)
        return {};
    const Size size{kPictureWidth, kPictureHeight};
    // Some of the backgrounds are tall, as they are battlefields too: only their top is shown.
    const Size whole = background->contentSize();
    // A background of 640 by 1136 gives a part of 640 by 320, the shape of the finished picture.
    // Taking the smaller height keeps the part inside a background that is flatter than that.
    background->setPart({0, 0, whole.width, std::min(whole.height, whole.width * size.height / size.width)});
    background->setContentSize(size);
    background->setPosition(size.center());
    subject->setPosition(size.center());
    icon->setAnchor({0, 1});
    icon->setPosition(0, size.height);
    return {background, subject, icon};
}

} // namespace

LocalNotificationManager* LocalNotificationManager::sharedManager() {
    static LocalNotificationManager shared;
    return &shared;
}

bool LocalNotificationManager::isEnabled() {
    return TagManager::getIsLocalNotificationEnabled() == 1 &&
           IdleItemData::checkEnableLevel(TagManager::getLocalNotificationEnableLevel());
}

bool LocalNotificationManager::isEnabledByShaft(int shaftIndex) {
    const auto gate = IdleItemData::getShaftGate(TagManager::getLocalNotificationEnableLevel());
    // The gate counts shafts from 1. The test for an empty gate must come first, as front() of an
    // empty container is undefined.
    return !gate.empty() && gate.front() == shaftIndex + 1 && isEnabled();
}

void LocalNotificationManager::sendRequiredNotifications() {
    for (const auto& [id, delay] : kReminders)
        addNewNotification(id, delay, false, kReminderTitle, kOwnText, kDefaultPicture);
}

void LocalNotificationManager::addNewNotification(int id, int delay, bool repeat, const std::string& title,
                                                  const std::string& message, const std::string& image) {
    if (ReportValues::playerLevel() <= 0)
        return;
    const std::string heading = LocalizationManager::sharedManager()->getLocalizedString(title);
    // The title is translated here, but a message of the caller's own goes out as it is.
    const std::string text = message.empty() || message == kOwnText ? textForNotification(id) : message;
    if (image == kDefaultPicture) {
        // Cancelling comes first; the other way round it would hit the new notification, which has
        // the same id.
        KALOLocalNotifications::cancelAllLocalNotification(id);
        KALOLocalNotifications::showLocalNotification(heading, text, delay, id, image, repeat);
    } else {
        saveImage(heading, text, delay, id, image, repeat);
    }
}

void LocalNotificationManager::saveImage(const std::string& title, const std::string& message, int delay,
                                         int id, const std::string& image, bool repeat) {
    const std::string name = KALOLocalNotifications::kPictureFolder + std::to_string(id) + ".png";
    // The values are captured by copy, so this still works if the snapshot calls it after
    // saveImage has returned. An empty name means that no picture was saved.
    const auto show = [=](const std::string& savedAs) {
        KALOLocalNotifications::showLocalNotification(title, message, delay, id,
                                                      savedAs.empty() ? kDefaultPicture : name, repeat);
    };
    if (const auto nodes = compose(image); nodes.empty())
        show("");
    else
        saveSnapshot(nodes, kPictureWidth, kPictureHeight, name, show);
}

std::string LocalNotificationManager::textForNotification(int id) const {
    return NotificationTable::text(id);
}

void LocalNotificationManager::onNotificationReceived(int id) {
    // Some ids share a name, such as 684632 and 684641, so the id goes along.
    KALOFirebaseManager::sharedManager()->sendAnalyticsEvent(
        "gaeGameOpenFromNotification", NotificationTable::name(id), std::to_string(id), 0);
}

void LocalNotificationManager::onNotificationClicked(int id) {
    if (const std::string payload = NotificationTable::reward(id); !payload.empty())
        KALOFirebaseManager::sharedManager()->onFirebaseMessagingParamsReceived(payload);
}
