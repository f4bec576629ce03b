#pragma once

#include "battle/rules/Fighter.h"
#include "engine/tree/Node.h"

class FighterAnimation;
class Label;
class Progress;
class Sprite;

// A fighter on the battlefield: his body, which faces the other team, and his bars. The battle places and
// moves this node, in design points, and says what the body does.
class FighterObjects : public Node {
public:
    // Sequences of a creature's rig.
    enum FightAnimation { kWalk = 0, kRest = 1, kStrike = 4, kFlinch = 5 };

    static std::shared_ptr<FighterObjects> create(Fighter::Pointer fighter);
    bool init(Fighter::Pointer fighter);

    // The size at which battles draw a creature or an effect; 1 when its rig does not say.
    static float getScalePercentage(int productId, const std::string& ageSuffix);
    // As a multiple of the creature's own size. The initial size suits a team of six.
    void setSize(float factor);

    void setFightAnimation(FightAnimation animation);
    // A paused fighter stands still in his resting pose.
    void setPaused(bool paused);

    // Health, skill and level under the feet. These bars stay where they are when the fighter walks, so the
    // battle adds them to the field, not to him.
    std::shared_ptr<Node> loadProgressBar();
    // Health alone, over the head. This bar moves with the fighter.
    void loadProgressBar_3();
    void updateProgressBar();
    void updateSkillBar();

    // Shows or hides the fighter together with his bars.
    void setVisible(bool visible) override;

    Fighter::Pointer fighter;
    Weak<FighterAnimation> body;
    Weak<Node> bars;
    int ageLevel = 0;
    // The body's own `currentSequence` won't do: for a skeleton it is always 1.
    FightAnimation fightAnimation = kRest;
    float strikePace = 1; // stretches the time of a strike
    Vec2 usualScale;

private:
    void loadHealthBar();
    void loadSkillBar();
    void loadLevelBadge();

    float usualPace = 1;
    Weak<Progress> healthFill, skillFill;
    Weak<Label> healthLabel;
    Weak<Sprite> skillGlow;
};
