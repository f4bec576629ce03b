#pragma once

#include "core/Countdown.h"
#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"
#include "mine/BreedRules.h"

#include <memory>

class Label;
class MenuItem;
class ProductionCell;
struct PictureSpot;

// The one breeding of a shaft, from the button that starts it through the wait to the button that places the
// third creature. It lies on the shaft's background, and removes itself when it is done.
class Breeding : public Node {
public:
    // Null when the shaft's record is damaged, or the content has no creature to breed.
    static std::shared_ptr<Breeding> create(ProductionCell& shaft) { return makeNode<Breeding>(shaft); }
    bool init(ProductionCell& shaft);

private:
    Weak<MenuItem> addButton(const PictureSpot& spot, void (Breeding::*pressed)());
    void store(const std::string& text);

    void startBreed();
    void setBreedInfo();
    void loadBreedProgressBar();
    void updateBreedInstant();
    void showTimeLeft();
    void breedInstantCallBack();
    void endWait();
    void loadBreedComplete();
    void placeCallBack();
    void place(int gems);
    [[nodiscard]] bool createCreature(int gems);

    Weak<ProductionCell> cell;
    BreedRules::Record record;
    Countdown breedRemaining;
    Weak<Node> hearts; // a child of the background, to lie behind the creatures
    Weak<Label> timerLabel, priceLabel;
};
