#pragma once

#include "engine/tree/MakeNode.h"
#include "ui/CountdownButton.h"

// A button that counts down to the wheel's free spin. The main screen has none; whoever adds one must give it
// an action.
class LuckyGiftsGameHudButton : public CountdownButton {
public:
    static std::shared_ptr<LuckyGiftsGameHudButton> create(const std::string& image) {
        return makeNode<LuckyGiftsGameHudButton>(image);
    }
    bool init(const std::string& image);

private:
    int secondsLeft() const override;
};
