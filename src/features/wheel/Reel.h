#pragma once

// How the wheel's reel moves, tick by tick: some rounds at full speed, then slower until it is near the slot
// that was picked. The reel is a strip that shows the seven pictures three times; `x` is how far the strip's
// middle lies to the right of the window's middle.
class Reel {
public:
    static constexpr int kCells = 21;
    static constexpr float kCellWidth = 141;
    static constexpr float kTickSeconds = 0.1f;

    // In both functions, `cell` counts from the strip's left end. Pictures count from 1.
    static int pictureOf(int cell);
    static int slotOf(int cell);

    // Starts from the reel's present position.
    void start(int slot, int rounds);
    // False when the ticks are over: `x` is then just beside `target`, and the rest is a glide.
    bool tick();
    // To be called when the glide is over.
    void settle() { position = target(); }

    float x() const { return position; }
    float target() const { return kCellWidth * targetSlot; }

private:
    float position = 0;
    float speed = 0; // per tick
    int roundsLeft = 0;
    int targetSlot = 0;
};
