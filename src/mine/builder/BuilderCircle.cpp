#include "mine/builder/BuilderCircle.h"

#include "core/Folders.h"
#include "engine/nodes/Progress.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/MakeNode.h"
#include "mine/MineParts.h"

namespace {

constexpr float kFillSeconds = 0.5f;
constexpr int kBarZ = 2;

} // namespace

std::shared_ptr<BuilderCircle> BuilderCircle::create(const Look& look) {
    return makeNode<BuilderCircle>(look);
}

bool BuilderCircle::init(const Look& look) {
    pictureName = Folders::kImagesIdleGameHumanCircle + look.picture;
    size = add(MineParts::createGround(pictureName + ".png", look.size))->contentSize();
    return true;
}

bool BuilderCircle::isUnder(const BuilderCircle* circle, const Node& walker) {
    if (!circle || !circle->parent() || !circle->isVisible() || !walker.parent())
        return false;
    const Size size = circle->size;
    return Rect{-size.width / 2, -size.height / 2, size.width, size.height}.contains(
        walker.parent()->toNode(*circle, walker.position()));
}

void BuilderCircle::fillBar(std::function<void()> filled) {
    removeBar();
    bar = add(Node::create(), kBarZ);
    bar->add(Sprite::create(pictureName + "-progressFrame.png"));
    if (const auto ring = Sprite::create(pictureName + "-progressFill.png"))
        bar->add(Progress::create(ring, Progress::Kind::Clockwise))->run(act::progressTo(kFillSeconds, 100));
    bar->run(act::sequence({act::delay(kFillSeconds), act::call(std::move(filled)), act::removeSelf()}));
}

void BuilderCircle::removeBar() {
    MineParts::remove(bar);
}
