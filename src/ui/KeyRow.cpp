#include "ui/KeyRow.h"

#include "core/Folders.h"
#include "engine/tree/Action.h"
#include "engine/tree/MakeNode.h"

namespace {

constexpr Folder kFolder = Folders::kImagesMiniGamePuzzleGame;
constexpr float kSlotGap = 25;

// The key swings out to the left, and comes to its target from below.
constexpr Vec2 kBendAtStart{-100, 0}, kBendAtTarget{-150, -75};
constexpr float kRestSeconds = 0.2f;
constexpr int kFlightLayer = 10;

} // namespace

std::shared_ptr<KeyRow> KeyRow::create(int keys) {
    return create(keys, kFolder + "puzzle-game-unlocked-key.png");
}

std::shared_ptr<KeyRow> KeyRow::create(int keys, const std::string& keyFile) {
    return makeNode<KeyRow>(keys, keyFile);
}

bool KeyRow::init(int keys, const std::string& keyFile) {
    const std::string slotFile = kFolder + "puzzle-game-unlocked-key-back.png";
    setPicture(kFolder + "puzzle-game-unlocked-bg.png");
    keyPicture = keyFile;
    slotWidth = measure(slotFile).width;
    const auto addAt = [this](int slot, const std::string& file) {
        const auto sprite = add(Sprite::create(file));
        if (sprite)
            sprite->setPosition(slotPosition(slot));
        return sprite;
    };
    for (int slot = 0; slot < kSlots; ++slot) {
        addAt(slot, slotFile);
        keySprites[slot] = addAt(slot, keyFile);
    }
    setKeys(keys);
    return true;
}

Vec2 KeyRow::slotPosition(int slot) const {
    const auto fromMiddle = static_cast<float>(slot - kSlots / 2);
    return {contentSize().width / 2 + (slotWidth + kSlotGap) * fromMiddle, contentSize().height / 2};
}

void KeyRow::setKeys(int keys) {
    for (int slot = 0; slot < kSlots; ++slot)
        if (keySprites[slot])
            keySprites[slot]->setVisible(slot < keys);
}

void KeyRow::sendKey(int slot, Vec2 target) {
    const auto key = parent() ? parent()->add(Sprite::create(keyPicture), kFlightLayer) : nullptr;
    if (!key)
        return;
    const Vec2 start = toParent().apply(slotPosition(slot));
    key->setScale(scale());
    key->setPosition(start);
    key->run(act::sequence({act::bezierTo(kFlightSeconds, start + kBendAtStart * scale(),
                                          target + kBendAtTarget * scale(), target),
                            act::delay(kRestSeconds), act::removeSelf()}));
}
