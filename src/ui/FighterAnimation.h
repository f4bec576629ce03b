#pragma once

#include "ui/ProductBody.h"

class FighterAnimation;

// A battle that decides what its figures do next. `setDerudiAnimation` is called when a figure has ended a
// sequence, if the figure hangs at most `figureDepth` levels below the battle.
class FighterStage {
public:
    virtual ~FighterStage() = default;
    virtual void setDerudiAnimation(FighterAnimation& figure) = 0;
    virtual int figureDepth() const = 0;
};

// A fighter, or an effect that somebody waits for. Outside a battle it plays its sequence once, then rests in
// its first pose until its owner removes it.
class FighterAnimation : public ProductBody {
public:
    static std::shared_ptr<FighterAnimation> create(int productId, int level, bool wander);
    static std::shared_ptr<FighterAnimation> create(int productId, int level, bool wander,
                                                    const std::string& folder);
    void callNextSequence() override;
};

// Plays one sequence, at twice the pace, and removes itself with all that hangs on it.
class OneTimeAnimation : public ProductBody {
public:
    static std::shared_ptr<OneTimeAnimation> create(int productId, int level, bool wander,
                                                    const std::string& folder);
    void startNewAnimation(int sequence) override;
    void callNextSequence() override;
};
