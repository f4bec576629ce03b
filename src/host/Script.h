#pragma once

#include "engine/tree/Geometry.h"

#include <string>
#include <vector>

// A player's inputs with their times, read from a text with one input a line. Places are pixels of the
// window from its top left; "#" begins a comment.
//
//     1.5 tap 320 480            presses and lets go
//     2 drag 320 800 320 400 0.5 from here to there in half a second
//     3 down 320 480             a finger; a second one gets a number: "3 down 100 100 1"
//     3.2 move 330 480
//     3.4 up                     "3.4 up 1" for the second finger
//     4 back                     the back key
//     5 background               another app comes to the front
//     6 foreground
//     7 host FirebaseManager onRemoteFetchComplete true    the host app calls the game
//     7 remote AnalyticsService 2    a remote setting changes
//     8 open 1                   pays for shaft 1 from the wallet, as when the builder stops at the price
//     9 buy 1                    buys a creature for shaft 1: the first that the player does not own
//     10 level 1                 buys one level for shaft 1
//     11 wheel 1                 opens the lucky-gift wheel; the number is a `LuckyGiftsPanel::CallFrom`
//     12 walk                    opens the walk mode
//     13 quit
class Script {
public:
    enum class Kind {
        Down,
        Move,
        Up,
        Back,
        Background,
        Foreground,
        Host,
        Remote,
        Open,
        Buy,
        Level,
        Wheel,
        Walk,
        Quit
    };

    struct Input {
        double time = 0;
        Kind kind = Kind::Down;
        int finger = 0;
        Vec2 place;
        int number = 0;                 // of a shaft, counted from 1, or the wheel's `CallFrom`
        std::vector<std::string> words; // of a call by the host app, or key and value of a setting
    };

    // Logs the number of each line that makes no sense.
    static Script read(const std::string& path);

    // The inputs that are due at `time` and have not been handed out yet, in order.
    std::vector<Input> take(double time);

private:
    bool add(const std::string& line);

    std::vector<Input> inputs; // by time
    std::size_t next = 0;
};
