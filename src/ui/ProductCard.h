#pragma once

#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

class DBProductInfo;
class ProductData;
class ScrollableButton;
class Sprite;

// A creature in a list: icon, element flag, level and stars on a scroll-safe button in its element's colour.
// The card's lower left corner is the node's origin. `StorePanel::loadProductInfo` makes the card; its owner
// gives the button a callback and shows the choice. A sprite whose picture is missing is null.
class ProductCard : public Node {
public:
    // `unscaled`: in the units of a parent that carries the device scale.
    bool init(const DBProductInfo& info, bool unscaled);
    // One of the player's creatures, at its age and with its level.
    bool init(const ProductData& data, bool unscaled);

    Weak<ScrollableButton> button; // never null
    Weak<Sprite> icon;
    Weak<Node> stars;
    // Hidden at first.
    Weak<Sprite> selectionShade;
    Weak<Sprite> selectionMark;

private:
    void loadFace(const DBProductInfo& info, const std::string& iconFile, const char* iconName,
                  bool unscaled);
    void loadStarsAndSelection(const DBProductInfo& info, bool unscaled);
};
