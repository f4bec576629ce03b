#pragma once

#include "engine/nodes/Menu.h"

#include <string>

class SwingingBadge;

// A button of the main screen that leads to something free: a small plate on it counts down to the next
// gift, and once that is due a badge swings. Both are hidden until `updateTimer` has run.
class CountdownButton : public MenuItem {
public:
    enum class PlateSpot { Foot, TopLeft };

    // 01:02:05, 02:05, 05: no more fields than the time needs.
    static std::string shortClock(int seconds);

    // Reads the clock and shows plate or badge.
    void updateTimer();
    // Calls `updateTimer` now and every second.
    void startCountdown();

protected:
    bool initWithPlate(const std::string& image, PlateSpot spot);

    // 0 or less: the gift is due.
    virtual int secondsLeft() const = 0;
    // 01:02:05s, 02:05s, 05s.
    virtual std::string timeFormatter(int seconds) const;

private:
    Weak<Sprite> plate;
    Weak<Label> timeLabel;
    Weak<SwingingBadge> badge;
};
