#pragma once

#include "data/News.h"
#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

#include <memory>

// The small arrow in the top right corner of a shaft whose breeding has ended. It tells that the next level
// can be paid, and removes itself once that level can't be paid any more. It lies on the shaft's background.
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
