#pragma once

#include "engine/tree/MakeNode.h"
#include "ui/CountdownButton.h"

// The jigsaw's button, with a countdown to the next free claim. The main screen never starts the countdown;
// it puts its own badge on the button.
class JigsawGameHudButton : public CountdownButton {
public:
    static std::shared_ptr<JigsawGameHudButton> create(const std::string& image) {
        return makeNode<JigsawGameHudButton>(image);
    }
    bool init(const std::string& image) { return initWithPlate(image, PlateSpot::Foot); }

private:
    int secondsLeft() const override;
    // 01:02:05, 02:05, 07s.
    std::string timeFormatter(int seconds) const override;
};
