#pragma once

#include "data/News.h"
#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

#include <memory>

// The small arrow in a shaft's top right corner that tells, once its breeding has ended, that the next level
// can be paid. It lies on the shaft's background, and removes itself once that level can't be paid any more.
class LevelUpMark : public Node, public WalletListener {
public:
    // Null when the level can't be paid now.
    static std::shared_ptr<LevelUpMark> create(int itemIndex, Size background) {
        return makeNode<LevelUpMark>(itemIndex, background);
    }
    bool init(int itemIndex, Size background);

    void amountsChanged() override;

private:
    bool canPay() const;

    int shaftItemIndex = 0;
};
