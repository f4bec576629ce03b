#pragma once

#include "engine/nodes/Sprite.h"

#include <memory>
#include <string>

// The arrow of tutorials and goals: it swings back, pushes forward, is squashed where it arrives and flashes
// orange, for ever. Its anchor is its tip, its name is "arrowSprite"; whoever shows it adds and removes it.
class BouncingArrow : public Sprite {
public:
    // The way that the arrow points. `Left` mirrors a picture that points right.
    enum class Pointing { Right, Down, Left };

    static constexpr float kUsualSwing = 20;

    // Never null: without its picture it is unseen. It stands still until `pointAt`.
    static std::shared_ptr<BouncingArrow> create(const std::string& file, Pointing pointing);
    bool init(const std::string& file, Pointing pointing);

    // Starts anew: the tip arrives at `tip` and swings back from there by `swing`, both in the parent's
    // units.
    void pointAt(Vec2 tip, float scale, float swing = kUsualSwing);
    // The endless orange flash alone.
    static std::shared_ptr<Action> flash();

private:
    Pointing pointing = Pointing::Right;
};
