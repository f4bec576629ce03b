#pragma once

#include "engine/nodes/Sprite.h"
#include "engine/tree/MakeNode.h"
#include "puzzles/bridge/BridgeRules.h"

// A plank or a brace: a slot of the bridge, or the brick on a button or under the finger. A plank is centred
// on its position, a brace lies higher. A new brick is an empty slot, whose wood does not show.
class PatternBrick : public Node {
public:
    static std::shared_ptr<PatternBrick> create(BrickType type) { return makeNode<PatternBrick>(type); }
    bool init(BrickType type);

    BrickType brickType() const { return type; }
    void fitBonds(Bond first, Bond second);
    // Shows only the bare wood, as the player has it in his hand.
    void getOnlyStucture();

    bool isFilled() const { return brickSprite->isVisible(); }
    void fill() { brickSprite->setVisible(true); }
    // The box around the highlight, shown or not, in the brick's own coordinates.
    Rect dropArea() const { return highlightSprite->boundingBox(); }
    void setHighlighted(bool value) { highlightSprite->setVisible(value); }
    // The wood falls; the bonds stay.
    void initPhysicBody();

private:
    BrickType type = BrickType::Plank;
    Weak<Sprite> brickSprite, highlightSprite, firstBond, secondBond, dotSprite;
};
