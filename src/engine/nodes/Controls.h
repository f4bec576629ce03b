#pragma once

#include "engine/tree/Node.h"

#include <functional>
#include <memory>
#include <string>

class Sprite;

// One picture that reports each step of a touch that began on it.
class TouchButton : public Node {
public:
    enum class Event { Began, Moved, Ended, Cancelled };
    using Handler = std::function<void(TouchButton&, Event)>;

    static std::shared_ptr<TouchButton> create(const std::string& picture);
    bool init(const std::string& picture);

    void setHandler(Handler value) { handler = std::move(value); }

private:
    Handler handler;
};

// On or off, by a tap or a drag of its thumb. The thumb slides over the two pictures, of which one fades into
// the other; the mask gives the size.
class Switch : public Node {
public:
    static std::shared_ptr<Switch> create(const std::shared_ptr<Sprite>& mask,
                                          const std::shared_ptr<Sprite>& on,
                                          const std::shared_ptr<Sprite>& off,
                                          const std::shared_ptr<Sprite>& thumb);
    bool init(const std::shared_ptr<Sprite>& mask, const std::shared_ptr<Sprite>& on,
              const std::shared_ptr<Sprite>& off, const std::shared_ptr<Sprite>& thumb);

    bool isOn() const { return on; }
    void setOn(bool value, bool animated = false); // reports nothing
    void setChanged(std::function<void(bool)> value) { changedCall = std::move(value); }

private:
    void placeThumb(float x);
    void settle(bool value);

    std::function<void(bool)> changedCall;
    Weak<Sprite> onPicture, thumb;
    float leftEnd = 0, rightEnd = 0; // of the thumb's way
    bool isHeld = false;             // until the first finger lifts
    float fingerStart = 0, thumbStart = 0;
    bool on = true;
};
