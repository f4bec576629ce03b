#include "minigames/fights/PowerTutorial.h"

#include "engine/nodes/Shapes.h"
#include "engine/nodes/Sprite.h"
#include "minigames/fights/PowerCreature.h"

#include <cmath>

namespace {

constexpr Folder kFolder = Folders::kImagesMiniGameTowerMinigame;
constexpr int kLayer = 101;

constexpr float kHandScale = 0.8f;
constexpr float kFadeSeconds = 0.1f, kPauseSeconds = 0.5f;
constexpr float kDashLength = 15, kDashRadius = 3.5f;

std::string textFile(int lesson) {
    return kFolder + ("tutorial-text-" + std::to_string(lesson) + ".png");
}

} // namespace

Weak<PowerTutorial> PowerTutorial::addTo(Node& field) {
    return field.add(makeNode<PowerTutorial>(), kLayer);
}

void PowerTutorial::showTutorialText(int lesson, Vec2 place) {
    text = add(Sprite::create(textFile(lesson)));
    if (!text)
        return;
    text->setName("tutorialText");
    text->setTag(lesson);
    text->setPosition(place);
}

void PowerTutorial::changeText(int lesson, float pause) {
    if (!text)
        return;
    text->setPicture(textFile(lesson));
    text->setTag(lesson);
    text->stopActions();
    text->setVisible(false);
    text->run(act::sequence({act::delay(pause), act::show()}));
}

void PowerTutorial::showHand(const PowerCreature& from, const PowerCreature& to, float seconds,
                             const Hand& look) {
    hand = add(Sprite::create(look.folder + look.file), 1);
    if (!hand)
        return;
    const Vec2 start = from.toNode(*this, from.chest()), target = to.toNode(*this, to.chest());
    dashes = add(DrawNode::create());
    hand->setName("tutorialHand");
    hand->setAnchor(look.fingertip);
    hand->setScale(kHandScale);
    hand->setOpacity(0);
    hand->setPosition(start);
    hand->run(act::forever(act::sequence({
        act::fadeIn(kFadeSeconds),
        act::call([=, this] { drawDashes(start, target, seconds); }),
        act::moveTo(seconds, target),
        act::fadeOut(kFadeSeconds),
        act::place(start),
        act::call([this] {
            dashes->stopActions();
            dashes->clear();
        }),
        act::delay(kPauseSeconds),
    })));
}

// Each dash appears when the hand has passed it.
void PowerTutorial::drawDashes(Vec2 from, Vec2 to, float seconds) {
    const Vec2 way = to - from;
    const int count = static_cast<int>(std::hypot(way.x, way.y) / kDashLength);
    for (int i = 0; i < count; i += 2) {
        const float begin = static_cast<float>(i) / count, end = static_cast<float>(i + 1) / count;
        dashes->run(act::sequence({act::delay(seconds * end), act::call([=, this] {
                                       dashes->addSegment(from + way * begin, from + way * end, kDashRadius,
                                                          kWhite);
                                   })}));
    }
}

void PowerTutorial::removeHand() {
    removeChild(hand);
    removeChild(dashes);
}
