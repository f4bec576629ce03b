#pragma once

#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

#include <memory>
#include <string>

class DrawNode;
class PowerCreature;
class Sprite;

// The lessons of a power fight, on its field: a speech bubble, and a hand that shows the drag again and again
// and leaves dashes behind. The game removes it when the lesson is over.
class PowerTutorial : public Node {
public:
    static constexpr int kLessonCount = 3;

    static Weak<PowerTutorial> addTo(Node& field);

    // Lessons count from 0.
    void showTutorialText(int lesson, Vec2 place);
    // The bubble is gone for a while, and comes back with this lesson.
    void changeText(int lesson, float pause);
    void showHand(const PowerCreature& from, const PowerCreature& to, float seconds);
    void showHand(const PowerCreature& from, const PowerCreature& to, float seconds, const std::string& file);
    void removeHand();

private:
    void drawDashes(Vec2 from, Vec2 to, float seconds);

    Weak<Sprite> text, hand;
    Weak<DrawNode> dashes;
};
