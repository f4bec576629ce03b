#include "ui/SoundPanel.h"

#include "core/Folders.h"
#include "core/GameApplication.h"
#include "core/LocalizationManager.h"
#include "core/TagManager.h"
#include "engine/Audio.h"
#include "engine/Controls.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Settings.h"
#include "engine/Sprite.h"

namespace {

constexpr Folder kFolder = Folders::kImagesIdleGameStoreSoundPanel;
constexpr Color kTextColor{104, 106, 122};

// In design points.
constexpr float kWindowDown = 40;
constexpr float kHeadDown = 50;
constexpr float kTitleSize = 45;

// In the window's own units.
constexpr float kFirstRow = 110; // above its middle
constexpr float kRowDistance = 145;
constexpr float kIconLeft = 60;
constexpr float kTextGap = 50;
constexpr float kTextSize = 30;
constexpr float kSwitchRight = 40;

constexpr float kSilentEffects = 0.001f;

struct Row {
    const char* key; // ends in "Off", and true means on
    const char* picture;
    const char* text;
    void (*apply)(bool on);
};

const Row kRows[] = {
    {"isSFXOff", "sfx", "SFX", [](bool on) { Audio::setEffectVolume(on ? 1 : kSilentEffects); }},
    {"isBGMOff", "music", "Music", [](bool on) { Audio::setMusicVolume(on ? 1 : 0); }},
    {"isVibrationOff", "vibration", "Vibration", [](bool) {}}, // read by whoever vibrates
};

std::string iconFile(const Row& row, bool on) {
    return kFolder + (row.picture + std::string(on ? "-on.png" : "-off.png"));
}

void loadRow(Node& window, const Row& row, float height) {
    bool on = Settings::getBool(row.key, true);

    auto icon = Sprite::create(iconFile(row, on));
    float iconWidth = icon ? icon->contentSize().width : 0;
    float iconMiddle = kIconLeft + iconWidth / 2;
    if (icon) {
        icon->setPosition(iconMiddle, height);
        window.add(icon, 1);
    }

    auto label = StorePanel::createLabel(row.text, kTextSize);
    label->setColor(kTextColor);
    label->setAnchor({0, 0.5f});
    label->setAlignment(Align::Left, VerticalAlign::Center);
    label->setPosition(iconMiddle + iconWidth / 2 + kTextGap, height);
    window.add(label, 1);

    auto mask = Sprite::create(kFolder + "switch-off.png");
    auto control =
        Switch::create(mask, Sprite::create(kFolder + "switch-on-copy.png"),
                       Sprite::create(kFolder + "switch-off.png"), Sprite::create(kFolder + "switch.png"));
    if (!control)
        return;
    control->setOn(on);
    control->setPosition(window.contentSize().width - kSwitchRight - mask->contentSize().width / 2, height);
    control->setChanged([&row, icon = Weak<Sprite>(icon)](bool value) {
        Settings::setBool(row.key, value);
        Settings::flush();
        row.apply(value);
        if (icon)
            icon->setPicture(iconFile(row, value));
    });
    window.add(control, 1);
}

} // namespace

std::shared_ptr<SoundPanel> SoundPanel::create() {
    return makeNode<SoundPanel>();
}

bool SoundPanel::init() {
    if (!initWithSmallWindow())
        return false;
    float scale = application->deviceScale;
    loadBackgroundColor();
    loadSmallBackground(kFolder + "Panel.png");
    loadTitle(LocalizationManager::sharedManager()->getLocalizedString("Settings"));
    setLabelFontSize(*titleLabel, kTitleSize * scale);
    titleLabel->setColor(kTextColor);
    titleLabel->setY(titleLabel->position().y - kHeadDown * scale);
    loadCrossButton(Folders::kImagesIdleGameStoreAllLevelUp + "btn-all-levelup-cross.png");
    crossMenu->setY(crossMenu->position().y - kHeadDown * scale);
    if (!backgroundSprite)
        return true;
    backgroundSprite->setY(backgroundSprite->position().y - kWindowDown * scale);

    float height = backgroundSprite->contentSize().height / 2 + kFirstRow;
    for (const Row& row : kRows) {
        loadRow(*backgroundSprite, row, height);
        height -= kRowDistance;
    }
    return true;
}

void SoundPanel::setSoundVolume() {
    if (TagManager::isSoundPanelEnabled() != 1)
        return;
    for (const Row& row : kRows)
        row.apply(Settings::getBool(row.key, true));
}
