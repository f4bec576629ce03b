#pragma once

#include "engine/tree/Action.h"
#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

#include <memory>

class Label;
class ProductBody;

// A creature of the power fights, and its number. The node has no size and stands at the creature's feet.
// Movements run on the node, since a new sequence stops all actions on the body. A creature's age follows
// from its power.
class PowerCreature : public Node {
public:
    // The sequences of a body.
    static constexpr int kFloat = 0, kStand = 1, kRun = 2, kBusy = 3, kStrike = 4, kGuard = 5;
    // The side to which it faces, as the sign of x.
    static constexpr float kLeft = -1, kRight = 1;

    struct Look {
        float scale = 1; // of the node
        float youngScale = 1, adultScale = 1;
        float fontSize = 28;      // in the units of the number's parent
        float numberHeight = 100; // above the feet; more if the head reaches higher
        bool hasHeadroom = false; // keeps the number above a crest
        int restSequence = kGuard;
        bool hasShadow = true;
    };

    // A creature that `floats` lives under water: it rests and guards in the sequence `kFloat`.
    static std::shared_ptr<PowerCreature> create(int productId, int power, const Look& look, bool floats);
    bool init(int productId, int power, const Look& look, bool floats);

    // -- the number

    // The number is blue and moves with the creature.
    void showOwnNumber();
    // The number is red and stays on `ground`, where no other body hides it and where it outlasts the
    // creature. The creature must have its place already.
    void showEnemyNumber(Node& ground, int z);
    Label& number() const { return *label; }
    // The power changes at the decision of a fight, the number when the fight is over.
    void updateNumber();
    // The enemy's number slides over and fades, then this creature's number shows the sum and pulses.
    void takeNumber(const PowerCreature& enemy, float slide);
    // The number runs down to 0, from the power that the creature was made with.
    void startCountDown();
    void stopCountDown();

    // -- the body

    float facing() const { return direction; }
    void face(float way);
    void play(int sequence);
    void rest() { play(floats ? kFloat : look.restSequence); }
    void guard() { play(floats ? kFloat : kGuard); }
    // Plays the sequence `kStrike` with a sound.
    void strike();
    // Steps for an `act::sequence`, which any node may run.
    ActionPtr plays(int sequence);
    ActionPtr rests();
    ActionPtr guards();
    ActionPtr strikes();

    // After a won fight: shows a burst if the power is high enough. A young creature can grow up in it.
    void showEvolveAnimation();
    void removeShadow();
    void removeBody();
    Node& bodyNode() const;

    // -- measures, in the node's own units

    float bodyScale() const;
    Vec2 chest() const;
    Vec2 mouth() const;
    // Moves the creature sideways until all of it lies between these two x coordinates of `field`.
    void keepBetween(float left, float right, const Node& field);
    // A box above the feet counts as body, so that a creature can be touched whatever it looks like.
    bool isBodyAt(Vec2 windowPoint) const;
    bool isNumberAt(Vec2 windowPoint) const;
    // In window units, from the line between the creature's feet and the top of its head.
    float distanceTo(Vec2 windowPoint) const;

    int power = 0;

private:
    void buildBody();
    void addNumber(Node& ground, int z, Color color);
    void placeNumber();
    float height() const;

    int productId = 0;
    int firstPower = 0;
    Look look;
    bool floats = false;
    bool isGrown = false;
    float direction = kLeft;
    Weak<ProductBody> body;
    Weak<Label> label;
};
