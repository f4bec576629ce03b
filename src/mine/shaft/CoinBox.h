#pragma once

#include "core/ClickerCalculation.h"
#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

#include <array>

class Label;
class Sprite;
struct MineLook;

// What is seen of a shaft's coin box: columns of coins that come and go, the amount, and the coins that fly
// off. It lies at the origin of the shaft's background and holds no money.
class CoinBox : public Node {
public:
    static std::shared_ptr<CoinBox> create(const MineLook& look, float railWidth, const BigNumber& amount) {
        return makeNode<CoinBox>(look, railWidth, amount);
    }
    bool init(const MineLook& look, float railWidth, const BigNumber& amount);

    // Both show the new amount. `showGrown` adds a column, `showShrunk` removes one. The last column stays
    // while there are coins; an empty box shows no columns.
    void showGrown(const BigNumber& amount);
    void showShrunk(const BigNumber& amount);

    void flyToElevator();
    void flyTo(const Node& builder);

private:
    static constexpr int kColumns = 5, kRows = 5;

    void showAmount(const BigNumber& amount);
    void showColumn(int column, bool isShown, float secondsEach);

    Vec2 firstCoin;
    Weak<Label> boxLabel;
    std::array<std::array<Weak<Sprite>, kRows>, kColumns> coinStacks;
    int visibleStackColumns = 0;
};
