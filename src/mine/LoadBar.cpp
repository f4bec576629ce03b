#include "mine/LoadBar.h"

#include "core/Folders.h"
#include "engine/nodes/Progress.h"
#include "engine/nodes/Sprite.h"

Weak<LoadBar> LoadBar::addTo(Node& parent, const MineParts::Place& place, float scale) {
    const auto bar = makeNode<LoadBar>();
    bar->setPosition(place.in(parent));
    bar->setScale(scale);
    return parent.add(bar, place.z);
}

bool LoadBar::init() {
    add(Sprite::create(Folders::kImagesIdleGameProgressBars + "progressFrame.png"));
    if (const auto picture = Sprite::create(Folders::kImagesIdleGameProgressBars + "progressFill.png"))
        fill = add(Progress::create(picture));
    setVisible(false);
    return true;
}

void LoadBar::runTo(float percentage, float seconds) {
    if (!fill)
        return;
    fill->stopActions();
    fill->run(act::progressTo(seconds, percentage));
}

void LoadBar::finish() {
    setVisible(false);
    if (!fill)
        return;
    fill->stopActions();
    fill->setPercentage(0);
}
