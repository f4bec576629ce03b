#pragma once

#include "engine/tree/Geometry.h"
#include "engine/tree/Weak.h"
#include "minigames/fights/PowerCreature.h"

#include <functional>
#include <optional>
#include <vector>

struct Touch;

// The creatures on the board of a power fight, and the player's moves. Each power fight owns a `PowerBoard`,
// which follows the fingers, moves the player's creature, and tells the game which enemy was chosen; from
// then on it takes no move until `allowMoves`. The game builds the board and plays the fights.
class PowerBoard {
public:
    struct Enemy {
        Weak<PowerCreature> creature;
        Weak<Node> area;        // a finger on it means this enemy
        Weak<Node> glow = {};   // shown while a drop would choose him
        bool isStanding = true; // until he is beaten
    };

    struct Choice {
        int enemy;
        bool isOnCreature; // not only on its area
    };

    struct Moves {
        bool takesTaps = true;
        // A drop outside all areas still counts for the first area that touches a square with sides of this
        // length. The upper right corner of the square lies at the creature's feet.
        float dropReach = 0;
    };

    // Adds the player's creature to `field`. The game may give it another parent; a drag brings it back to
    // `field` until the finger lifts.
    void placePlayer(Node& field, const std::shared_ptr<PowerCreature>& creature, Vec2 place, int z);
    void listen(const Moves& moves, std::function<void(Choice)> chosen);
    void allowMoves() { isTouchEnabled = true; }

    // Whether the player's creature wins. A win adds the enemy's power to its own at once.
    [[nodiscard]] bool decide(const PowerCreature& enemy);
    // The enemy vanishes in a puff of smoke, but his number stays.
    void defeat(int enemy);
    bool isCleared() const;
    // The enemy with the least power, or the first of several.
    const PowerCreature& weakest() const;
    PowerCreature& enemy(int index) const { return *enemies[index].creature; }

    // Always true: the game takes every touch.
    bool touchBegan(const Touch& touch);
    void touchMoved(const Touch& touch);
    void touchEnded(const Touch& touch);
    void touchCancelled(const Touch& touch);

    Weak<PowerCreature> player;
    std::vector<Enemy> enemies; // the beaten keep their places

private:
    struct Drag {
        int finger;
        Vec2 location; // in the window
        bool isLifted = false;
        // Where the creature goes back to.
        Weak<Node> ground;
        Vec2 home;
        int z;
    };

    std::optional<Choice> choiceAt(Vec2 windowPoint, float reach) const;
    void choose(Choice choice);
    void followFinger();
    void endDrag();
    void highlight(std::optional<Choice> choice);

    Weak<Node> field;
    Moves moves;
    std::function<void(Choice)> chosen;
    bool isTouchEnabled = true;
    std::optional<Drag> drag;
};
