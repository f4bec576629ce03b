#include "ui/SoundPanel.h"

#include "core/Folders.h"
#include "core/GameApplication.h"
#include "core/LocalizationManager.h"
#include "core/SettingsKeys.h"
#include "core/TagManager.h"
#include "engine/nodes/Controls.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "engine/system/Settings.h"
#include "ui/Layout.h"

namespace {

constexpr Folder kFolder = Folders::kImagesIdleGameStoreSoundPanel;
constexpr Color kTextColor{104, 106, 122};

constexpr float kWindowDown = 40, kHeadDown = 50;
constexpr float kTitleSize = 45;

// In the window's own units. Heights count from its middle; icon and switch keep their gaps from the edges,
// the text from the icon.
constexpr float kFirstRow = 110, kRowDistance = 145;
constexpr float kIconGap = 60, kTextGap = 50, kSwitchGap = 40;
constexpr TextSpot kRowText{.fontSize = 30, .z = 1, .align = Align::Left, .color = kTextColor};

constexpr float kSilentEffects = 0.001f;

struct Row {
    const char* key; // true means on, although the stored names end in "Off"
    const char* picture;
    const char* text;
    void (*apply)(bool on);
};

const Row kRows[] = {
    {"isSFXOff", "sfx", "SFX", [](bool on) { Audio::setEffectVolume(on ? 1 : kSilentEffects); }},
    {"isBGMOff", "music", "Music", [](bool on) { Audio::setMusicVolume(on ? 1 : 0); }},
    {SettingsKeys::kIsVibrationOn, "vibration", "Vibration", [](bool) {}}, // read before each vibration
};

std::string iconFile(const Row& row, bool on) {
    return kFolder + (row.picture + std::string(on ? "-on.png" : "-off.png"));
}

std::shared_ptr<Switch> createSwitch() {
    const auto picture = [](const char* file) { return Sprite::create(kFolder + file); };
    return Switch::create(picture("switch-off.png"), picture("switch-on-copy.png"), picture("switch-off.png"),
                          picture("switch.png"));
}

void loadRow(Node& window, const Row& row, float height) {
    const Layout layout(window, Layout::Units::Own);
    const bool on = Settings::getBool(row.key, true);

    const auto icon = window.add(Sprite::create(iconFile(row, on)), kRowText.z);
    const float iconWidth = icon ? icon->contentSize().width : 0;
    if (icon)
        icon->setPosition(layout.point({0, 0.5f}, {kIconGap + iconWidth / 2, height}));

    const auto label = layout.text(kRowText, row.text);
    label->setAnchor({0, 0.5f});
    label->setPosition(layout.point({0, 0.5f}, {kIconGap + iconWidth + kTextGap, height}));

    const auto control = window.add(createSwitch(), kRowText.z);
    if (!control)
        return;
    control->setOn(on);
    control->setPosition(layout.point({1, 0.5f}, {-kSwitchGap - control->contentSize().width / 2, height}));
    control->setChanged([&row, icon](bool value) {
        Settings::setBool(row.key, value);
        Settings::flush();
        row.apply(value);
        if (icon)
            icon->setPicture(iconFile(row, value));
    });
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

    float height = kFirstRow;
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
