// What is seen of the wave battle: walls, fighters, pennants, clock, cards and effects.
#include "battle/field/FightDerudi_Auto_3.h"

#include "battle/field/Effects.h"
#include "battle/field/FighterObjects.h"
#include "battle/field/PowerCard.h"
#include "core/Numbers.h"
#include "data/Lists.h"
#include "data/MapData.h"
#include "data/records/DBSkillInfo.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "engine/tree/Random.h"
#include "ui/Layout.h"
#include "ui/WindowArea.h"

namespace {

constexpr Folder kFolder = Folders::kReplaceFightFightDerudi3;
constexpr int kStages = 18;

// -- fighters

struct Slot {
    Vec2 place; // of the feet: x from the team's base, y from the window's middle
    int z;
};
// The player's base is the middle of the window.
constexpr Slot kOwnSlots[] = {{{-100, 0}, 3},  {{-200, -60}, 4},  {{-100, -120}, 5},
                              {{-235, 40}, 2}, {{-225, -180}, 6}, {{-135, 80}, 1}};
constexpr Slot kOpponentSlots[] = {{{100, -60}, 4}, {{200, 0}, 3},    {{130, -180}, 6},
                                   {{270, 70}, 2},  {{265, -120}, 5}, {{125, 70}, 1}};

// A wave's base lies `windows` window widths and `shift` points to the right of the first wall's left edge.
struct WaveBase {
    float windows, shift;
};
constexpr WaveBase kWaveBases[WaveRules::kWaves] = {{1, 0}, {1.75f, 0}, {2.5f, -40}};
constexpr float kBaseLeftOfMiddle = 40; // while the wave is fought

// A strike takes twice as long as in the first campaign, or a wave would be over before a card has charged.
constexpr float kStrikePace = 2;

// -- along the edges

constexpr int kEdgeLayer = 20;
constexpr PictureSpot kWaveBack{kFolder, "wave-back.png", {0.5f, 1}, {0, -68}, kEdgeLayer};
constexpr PictureSpot kWaveIcon{kFolder, "wave-icon.png", {0.5f, 1}, {-50, -68}, kEdgeLayer};
constexpr float kWaveIconStep = 50;
constexpr PictureSpot kClockPlate{kFolder, "timer-back.png", {1, 1}, {-75, -36}, kEdgeLayer};
constexpr TextSpot kClock{.fontSize = 20, .at = {1, 1}, .shift = {-73, -34}, .z = kEdgeLayer};

constexpr float kCardsHeight = 70, kCardGap = 10;
constexpr char kAutoOn[] = "btn-power-auto-enable.png", kAutoOff[] = "btn-power-auto-disable.png";
constexpr PictureSpot kAutoButton{kFolder, kAutoOff, {1, 0}, {-40, 170}, kEdgeLayer};

// -- effects

constexpr int kPowerLayer = 7, kHitLayer = 11;
constexpr float kHitScale = 0.6f, kPuffScale = 0.75f;
constexpr Vec2 kHitShift{0, -30}, kPowerShift{0, -20}, kPuffShift{0, -60};
constexpr int kHitSounds = 5;
constexpr int kSkillSlots = 3;

template <std::size_t count> const Slot& slotAt(const Slot (&slots)[count], std::size_t index) {
    return slots[std::min(index, count - 1)];
}

float baseOf(int wave, const Rect& window) {
    const WaveBase& base = kWaveBases[wave - 1];
    return window.x + base.windows * window.width + base.shift;
}

DBSkillInfo::Pointer drawSkill(const Fighter& fighter) {
    const auto skill = entryAt(fighter.loadSKillInfo(), Random::below(kSkillSlots));
    return skill ? skill : DBSkillInfo::create(Fighter::kFallbackSkill);
}

// How far above its target a skill's effect stands, as a share of the way up to the window's top.
float liftOf(const DBSkillInfo& skill) {
    const auto numbers = GameApplication::componentsSeparatedByString(skill.c2, ",");
    return numbers.size() == 2 ? Numbers::toFloat(numbers.back()) / 100 : 0;
}

} // namespace

// The same wall three times, side by side.
void FightDerudi_Auto_3::loadStage() {
    const int stage = Numbers::toInt(mapData->battleInfo->background);
    const std::string file =
        "fight-stage-background-" + std::to_string(stage >= 1 && stage <= kStages ? stage : 1);
    const Rect window = windowIn(*field);
    for (int copy = 0; copy < WaveRules::kWaves; ++copy) {
        const auto wall =
            battlefield->add(Sprite::create(Folders::kReplaceFightFightDerudi3Stage + (file + ".jpg")));
        if (!wall)
            return;
        wall->setContentSize({window.width, window.height});
        wall->setPosition(window.center() + Vec2{window.width * static_cast<float>(copy), 0});
    }
}

void FightDerudi_Auto_3::loadAllFighter() {
    const Rect window = windowIn(*field);
    const Vec2 middle = window.center();
    for (const auto& fighter : rules->own) {
        const Slot& slot = slotAt(kOwnSlots, fighter->index);
        addFigure(fighter, *field, middle + slot.place, slot.z);
    }
    for (int wave = 1; wave <= WaveRules::kWaves; ++wave) {
        std::size_t place = 0;
        for (const auto& fighter : rules->opponentsOfWave(wave)) {
            const Slot& slot = slotAt(kOpponentSlots, place++);
            addFigure(fighter, *battlefield, Vec2{baseOf(wave, window), middle.y} + slot.place, slot.z)
                .loadProgressBar_3();
        }
    }
    for (const auto& figure : figures)
        figure->strikePace = kStrikePace;
}

Vec2 FightDerudi_Auto_3::scrollOf(int wave) const {
    const Rect window = windowIn(*field);
    return {window.center().x - kBaseLeftOfMiddle - baseOf(wave, window), 0};
}

void FightDerudi_Auto_3::loadWaveIcons() {
    const Layout layout(*field, Layout::Units::Own);
    layout.picture(kWaveBack);
    PictureSpot spot = kWaveIcon;
    for (int wave = 1; wave <= WaveRules::kWaves; ++wave, spot.shift.x += kWaveIconStep)
        waveIcons.push_back(layout.picture(spot));
}

void FightDerudi_Auto_3::updateWaveCount() {
    if (const auto& icon = waveIcons[rules->wave - 1])
        icon->setPicture(kFolder + "wave-icon-completed.png");
}

void FightDerudi_Auto_3::loadClock() {
    const Layout layout(*field, Layout::Units::Own);
    layout.picture(kClockPlate);
    clockLabel = layout.text(kClock, "");
}

void FightDerudi_Auto_3::loadPowerButton() {
    const auto row = field->add(Menu::create(), kEdgeLayer);
    for (const auto& fighter : rules->own) {
        cards.push_back(row->add(PowerCard::create(*fighter)));
        cards.back()->setCallback([this, fighter](MenuItem&) { powerCallBacks(*fighter); });
    }
    row->alignInRow(kCardGap);
    row->setPosition(field->contentSize().width / 2, kCardsHeight);

    autoButton =
        Layout(*field, Layout::Units::Own).button(kAutoButton, [this](MenuItem&) { powerEnableDisable(); });
    autoButton->setName("btnAutoPower");
}

void FightDerudi_Auto_3::setPowerEnableButton() {
    const std::string picture = kFolder + (isAutoPower ? kAutoOn : kAutoOff);
    autoButton->setPictures(picture, picture);
}

void FightDerudi_Auto_3::showHitEffect(const FighterObjects& target) {
    const auto effect = target.parent()->add(Effects::createGlow(Effects::drawHit()), kHitLayer);
    effect->setScale(target.fighter->owned ? -kHitScale : kHitScale, kHitScale);
    effect->setPosition(target.position() + kHitShift);
    const std::string sound = "hit-" + std::to_string(Random::between(1, kHitSounds)) + ".mp3";
    Audio::playEffect(Folders::kReplaceSoundFight3 + sound);
}

// The puff is not on the battlefield, whose next scroll would carry it into the player's team.
void FightDerudi_Auto_3::showDeathPuff(const FighterObjects& fallen) {
    const auto puff = field->add(Effects::createDeathPuff(), kHitLayer);
    puff->setScale(kPuffScale);
    puff->setPosition(field->fromWindow(fallen.toWindow({})) + kPuffShift);
}

void FightDerudi_Auto_3::showPowerEffect(const Fighter& attacker, const FighterObjects& target) {
    const auto skill = drawSkill(attacker);
    const float size = FighterObjects::getScalePercentage(skill->skillId, "b");
    const float room = windowIn(*field).top() - target.position().y;
    powerEffect = battlefield->add(Effects::createPower(skill->skillId), kPowerLayer);
    powerEffect->setScale(Numbers::toInt(skill->c1) == 1 ? -size : size, size);
    powerEffect->setPosition(target.position() + kPowerShift + Vec2{0, liftOf(*skill) * room});
}
