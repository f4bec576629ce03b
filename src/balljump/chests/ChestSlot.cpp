#include "balljump/chests/ChestSlot.h"

#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "engine/tree/Action.h"
#include "engine/tree/MakeNode.h"
#include "ui/FireWork.h"

namespace {

constexpr float kScale = 0.95f;
constexpr int kMenuLayer = 1, kChestLayer = 1;

constexpr float kWaveSeconds = 0.08f; // from one slot to the next
constexpr float kBeatSeconds = 0.4f, kRestSeconds = 2;
constexpr float kHalfTurnSeconds = 0.15f;

} // namespace

Weak<ChestSlot> ChestSlot::addTo(const Layout& layout, Node& parent, Vec2 position, const Look& look,
                                 int place) {
    const auto slot = makeNode<ChestSlot>(look, place);
    slot->setScale(kScale * layout.unit());
    parent.add(Menu::create({slot}), kMenuLayer)->setPosition(position);
    return slot;
}

bool ChestSlot::init(const Look& value, int place) {
    look = &value;
    const auto ground = Sprite::create();
    ground->setContentSize(look->size);
    ground->setPicture(look->folder + look->slot);
    if (!MenuItem::init(ground, nullptr, nullptr))
        return false;
    setTag(place);

    chest = add(Sprite::create(), kChestLayer);
    chest->setPicture(look->folder + look->closed);
    chest->setPosition(contentSize().center());
    const auto beat = act::sequence({act::scaleTo(kBeatSeconds, look->pulse[0]),
                                     act::scaleTo(kBeatSeconds, look->pulse[1]), act::delay(kRestSeconds)});
    chest->run(act::sequence({act::delay(kWaveSeconds * (place + 1)), act::forever(beat)}));
    return true;
}

void ChestSlot::appearAfter(float seconds) {
    setVisible(false);
    run(act::sequence({act::delay(seconds), act::show()}));
    chest->run(act::sequence({act::delay(seconds), act::tiltTo(kHalfTurnSeconds, {0, 180}),
                              act::tiltTo(kHalfTurnSeconds, {0, 360})}));
}

void ChestSlot::openLid() {
    chest->setPicture(look->folder + look->open);
    Audio::playEffect(Folders::kImagesMiniGamePuzzleGame + "box-open.mp3");
    showFireWork(*chest, chest->contentSize().center());
}

const Prize& ChestSlot::showPrize() {
    removeChild(chest);
    static_cast<Sprite*>(normalPicture())->setPicture(look->folder + look->emptiedSlot);
    prize->showOn(*this, look->prizeScale, look->prizeAmount);
    return *prize;
}
