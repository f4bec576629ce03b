#include "ui/FighterAnimation.h"

namespace {

constexpr float kOneTimeFrameRate = 50;

} // namespace

std::shared_ptr<FighterAnimation> FighterAnimation::create(int productId, int level, bool wander) {
    return makeNode<FighterAnimation>(productId, level, wander);
}

std::shared_ptr<FighterAnimation> FighterAnimation::create(int productId, int level, bool wander,
                                                           const std::string& folder) {
    return makeNode<FighterAnimation>(productId, level, wander, folder);
}

void FighterAnimation::callNextSequence() {
    int depth = 1;
    for (Node* node = parent(); node; node = node->parent(), ++depth)
        if (auto* stage = dynamic_cast<FighterStage*>(node); stage && depth <= stage->figureDepth())
            return stage->setDerudiAnimation(*this);
}

std::shared_ptr<OneTimeAnimation> OneTimeAnimation::create(int productId, int level, bool wander,
                                                           const std::string& folder) {
    return makeNode<OneTimeAnimation>(productId, level, wander, folder);
}

void OneTimeAnimation::startNewAnimation(int sequence) {
    frameRate = kOneTimeFrameRate;
    ProductBody::startNewAnimation(sequence);
}

void OneTimeAnimation::callNextSequence() {
    stopActions();
    removeFromParentAndCleanup(true);
}
