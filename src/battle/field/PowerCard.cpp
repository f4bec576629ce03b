#include "battle/field/PowerCard.h"

#include "battle/BattleKit.h"
#include "battle/rules/Fighter.h"
#include "data/ProductData.h"
#include "engine/nodes/Progress.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/Action.h"
#include "engine/tree/MakeNode.h"
#include "ui/Layout.h"
#include "ui/Objects.h"

#include <utility>

namespace {

constexpr Folder kFolder = Folders::kReplaceFightFightDerudi3;
constexpr char kPlain[] = "btn-power.png", kCharged[] = "btn-power-selected.png";
constexpr Size kWithoutPicture{98, 110};

constexpr float kIconWidth = 90;
constexpr PictureSpot kGlow{kFolder, "btn-power-glow.png"};
constexpr PictureSpot kCross{kFolder, "btn-power-cross.png"};
constexpr PictureSpot kBarBack{kFolder, "btn-power-progress-back.png", {0.5f, 0}};
// From the middle of `kBarBack`'s left edge to the bars' top left corners.
constexpr Vec2 kHealthCorner{9, 7}, kPowerCorner{9, -1};

constexpr float kGlowFadeSeconds = 0.5f, kGlowSeconds = 0.25f;

Weak<Sprite> addHidden(const Layout& layout, const PictureSpot& spot, const char* name) {
    const auto sprite = layout.picture(spot);
    if (sprite) {
        sprite->setName(name);
        sprite->setVisible(false);
    }
    return sprite;
}

Weak<Progress> addBar(Node& back, const char* file, Vec2 corner, int percentage) {
    const auto bar = back.add(Progress::create(Sprite::create(kFolder + file)));
    if (bar) {
        bar->setAnchor({0, 1});
        bar->setPosition(Layout(back, Layout::Units::Own).point({0, 0.5f}, corner));
        bar->setPercentage(static_cast<float>(percentage));
    }
    return bar;
}

} // namespace

std::shared_ptr<PowerCard> PowerCard::create(const Fighter& fighter) {
    return makeNode<PowerCard>(fighter);
}

bool PowerCard::init(const Fighter& fighter) {
    if (!MenuItem::init(Sprite::create(kFolder + kPlain), nullptr, nullptr))
        return false;
    if (!normalPicture())
        setContentSize(kWithoutPicture);
    const Layout layout(*this, Layout::Units::Own);
    layout.picture(Objects::productIcon(fighter.product->myProduct.get()), kIconWidth, {0.5f, 0.5f}, {});
    glow = addHidden(layout, kGlow, "imgGlow");
    deathIcon = addHidden(layout, kCross, "imgDeathIcon");
    if (const auto back = layout.picture(kBarBack)) {
        healthBar = addBar(*back, "healthBar.png", kHealthCorner, fighter.healthPercentage());
        powerBar = addBar(*back, "powerBar.png", kPowerCorner, 0);
    }
    return true;
}

void PowerCard::updateOwnedHealthProgress(int percentage) {
    BattleKit::fillTo(healthBar, static_cast<float>(percentage));
}

void PowerCard::updateSkillProgress(float percentage) {
    BattleKit::fillTo(powerBar, percentage);
}

void PowerCard::setCharged(bool charged) {
    if (std::exchange(isCharged, charged) == charged)
        return;
    setPictures(kFolder + (charged ? kCharged : kPlain));
    if (!glow)
        return;
    glow->stopActions();
    glow->setVisible(charged);
    glow->setOpacity(0);
    if (charged)
        glow->run(act::forever(act::sequence(
            {act::fadeIn(kGlowFadeSeconds), act::delay(kGlowSeconds), act::fadeOut(kGlowFadeSeconds)})));
}

void PowerCard::showDeath() {
    setCharged(false);
    updateSkillProgress(0);
    if (deathIcon)
        deathIcon->setVisible(true);
}
