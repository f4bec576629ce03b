#pragma once

#include "ui/CountdownButton.h"

// The main screen's "Free Reward" button. It carries a badge, and a plate for the time until the free key.
// Both stay hidden, as nobody starts the button's countdown.
class PGBoardGameHudButton : public CountdownButton {
public:
    static std::shared_ptr<MenuItem> create(const std::string& image);
    bool init(const std::string& image);

private:
    int secondsLeft() const override;
};
