#pragma once

#include "core/Folders.h"
#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

#include <memory>

class DrawNode;
class PowerCreature;
class Sprite;

// The lessons of a power fight, on its field: a speech bubble, and a hand that shows the drag again and again
// and leaves dashes behind. The game removes this node after the round's last lesson.
class PowerTutorial : public Node {
public:
    struct Hand {
        Folder folder;
        const char* file;
        Vec2 fingertip; // as an anchor
    };

    static constexpr int kLessonCount = 3;
    static constexpr Hand kUsualHand{
        Folders::kImagesMiniGameTowerMinigame, "tutorial-hand.png", {0.15f, 0.9f}};

    static Weak<PowerTutorial> addTo(Node& field);

    // Lessons count from 0.
    void showTutorialText(int lesson, Vec2 place);
    // The bubble is gone for a while, and comes back with this lesson.
    void changeText(int lesson, float pause);
    void showHand(const PowerCreature& from, const PowerCreature& to, float seconds,
                  const Hand& look = kUsualHand);
    void removeHand();

private:
    void drawDashes(Vec2 from, Vec2 to, float seconds);

    Weak<Sprite> text, hand;
    Weak<DrawNode> dashes;
};
