#pragma once

#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"
#include "features/goals/MineGuide.h"

#include <memory>

class BouncingArrow;
class PathArrows;
class SpeakerPanel;

// Guides the player to the current goal: first with a speech, then with an arrow at a button of the HUD, or
// with arrow and path in the mine. `GoalHud` keeps this node on the HUD for as long as the guidance lasts;
// all that the node shows is removed with it.
class GoalAnimation : public Node {
public:
    static std::shared_ptr<GoalAnimation> create() { return makeNode<GoalAnimation>(); }
    bool init();

    // Shows the current target. Changes only what is out of date, so this may be called in every frame.
    void setAnimation();

    void removeFromParentAndCleanup(bool cleanup) override;

private:
    bool isSpeaking() const;
    bool startSpeech();
    void arrowAnimation(std::optional<Vec2> place);
    void followMine();
    void loadBuilderToCircle(std::optional<Vec2> end);

    MineGuide mineGuide;
    int lastSpokenGoalId = 0;
    std::optional<Vec2> arrowPlace;
    Weak<BouncingArrow> guideArrow;
    Weak<PathArrows> pathArrows; // in the mine's column
    Weak<SpeakerPanel> speakerPanel;
};
