#include "ui/CountdownButton.h"

#include "engine/tree/Action.h"
#include "ui/Layout.h"
#include "ui/StorePanel.h"
#include "ui/SwingingBadge.h"

namespace {

constexpr TextSpot kTime{.fontSize = 15, .shift = {10, 0}, .z = 1}; // beside the plate's clock
constexpr int kLayer = 1;

constexpr int kFlashEverySeconds = 5;
constexpr Color kFlashColor{255, 100, 0};
constexpr float kFlashSeconds = 0.5f;

} // namespace

std::string CountdownButton::shortClock(int seconds) {
    if (seconds >= 3600)
        return StorePanel::getClockTimeString(seconds);
    const std::string clock = StorePanel::getClockTimeStringSmall(seconds);
    return seconds >= 60 ? clock : clock.substr(clock.find(':') + 1);
}

std::string CountdownButton::timeFormatter(int seconds) const {
    return shortClock(seconds) + "s";
}

bool CountdownButton::initWithPlate(const std::string& image, PlateSpot spot) {
    if (!MenuItem::init(Sprite::create(image), nullptr, nullptr))
        return false;
    const Size button = contentSize();

    plate = add(Sprite::create(), kLayer);
    plate->setPicture(Folders::kImagesMiniGamePuzzleGame + "puzzle-game-time-bar.png");
    const Size bar = plate->contentSize();
    plate->setPosition(spot == PlateSpot::Foot ? Vec2{button.width / 2, bar.height}
                                               : Vec2{bar.width / 2, button.height});
    plate->setVisible(false);
    timeLabel = Layout(*plate, Layout::Units::Own).text(kTime, "");

    badge = add(SwingingBadge::create(), kLayer);
    badge->setPosition(badge->contentSize().width / 2, button.height - badge->contentSize().height / 4);
    return true;
}

void CountdownButton::startCountdown() {
    updateTimer();
    eachSecond("updateTimer", [this] { updateTimer(); });
}

void CountdownButton::updateTimer() {
    const int left = secondsLeft();
    badge->setSwinging(left <= 0);
    plate->setVisible(left > 0);
    plate->stopActions();
    plate->setColor(kWhite);
    if (left <= 0)
        return;
    timeLabel->setText(timeFormatter(left));
    if (left % kFlashEverySeconds == 0)
        plate->run(
            act::sequence({act::tintTo(kFlashSeconds, kFlashColor), act::tintTo(kFlashSeconds, kWhite)}));
}
