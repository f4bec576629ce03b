#include "ui/StorePanel.h"

#include "core/ClickerCalculation.h"
#include "core/Duration.h"
#include "core/Folders.h"
#include "core/GameApplication.h"
#include "data/IdleResources.h"
#include "data/Resources.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Menu.h"
#include "engine/nodes/Skeleton.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Device.h"
#include "engine/system/Files.h"
#include "engine/tree/Screen.h"
#include "ui/Counters.h"

#include <algorithm>
#include <array>

namespace {

constexpr std::array kLatinLanguages{"en", "id", "in", "pt", "es", "de", "fr", "tr"};

constexpr float kLowerTextHeight = 16; // of the text's middle above the button's lower edge

constexpr float kTextButtonOutline = 2;
constexpr float kTextButtonMargin = 30; // added to the text's width, for easier taps
constexpr float kCrossFontSize = 40;

constexpr int kBackdropOpacity = 127;
constexpr Vec2 kShadowOffset{0.5f, -1};
constexpr float kShadowBlur = 1;

// Battle video button, in the button's units.
constexpr float kAdsCountSize = 42;
constexpr Vec2 kAdsCountPlace{29, 0}; // where the number begins, from the button's middle
constexpr Color kGold{255, 215, 0};
constexpr float kAdsCountOutline = 1, kAdsCountBlur = 3;
constexpr Vec2 kAdsCountShadow{2, -2};

// Counter row, in design points.
constexpr float kRowIconWidth = 48;
constexpr float kRowFontSize = 24;
constexpr Size kRowTextBox{100, 30};
constexpr float kRowPlateShift = -25;
constexpr float kRowTextShift = 10;

constexpr Folder kCounterFolder = Folders::kImagesResourceBar;

std::string gameFont(bool bold) {
    if (StorePanel::isLatinFont())
        return bold ? "fonts/Baloo2 Bold.ttf" : "fonts/Baloo2.ttf";
    return bold ? "fonts/Georgia Bold.ttf" : "fonts/Georgia.ttf";
}

std::string twoDigits(int value) {
    return (value < 10 ? "0" : "") + std::to_string(value);
}

// A resource without a row in its wallet is shown with the icon of coins.
template <class Row> std::shared_ptr<ResourceBar> scoreBar(const Row& row, const std::string& amount) {
    return makeNode<ResourceBar>(row.resId == 0 ? "coins" : row.resName, amount);
}

} // namespace

// -- texts

bool StorePanel::isLatinFont() {
    return std::find(kLatinLanguages.begin(), kLatinLanguages.end(), Device::language()) !=
           kLatinLanguages.end();
}

std::shared_ptr<Label> StorePanel::createLabel(const std::string& text, float size, bool bold) {
    return createLabel(text, gameFont(bold), size);
}

std::shared_ptr<Label> StorePanel::createLabel(const std::string& text, const std::string& fontFile,
                                               float size) {
    auto label =
        isLatinFont() ? Label::create(text, fontFile, size) : Label::createSystem(text, fontFile, size);
    label->setAlignment(Align::Center, VerticalAlign::Center);
    return label;
}

void StorePanel::setLabelFontSize(Label& label, float size) {
    setLabelFontSize(label, gameFont(true), size);
}

void StorePanel::setLabelFontSize(Label& label, const std::string& fontFile, float size) {
    label.setFont(fontFile, size);
}

void StorePanel::addLabelShadow(Label& label) {
    label.setShadow(kBlack, kShadowOffset, kShadowBlur);
}

// -- buttons

std::shared_ptr<MenuItem> StorePanel::createButton(const std::string& image) {
    return createButton(image, image);
}

std::shared_ptr<MenuItem> StorePanel::createButton(const std::string& normal, const std::string& selected) {
    return MenuItem::create(normal, selected);
}

std::shared_ptr<MenuItem> StorePanel::createButtonWithTitle(const std::string& normal,
                                                            const std::string& selected,
                                                            const std::string& title, float size) {
    auto item = createButton(normal, selected);
    auto label = createLabel(title, size);
    label->setName("lblTitle");
    label->setPosition(item->contentSize().center());
    label->setColor(kBlack);
    item->add(label);
    return item;
}

std::shared_ptr<MenuItem> StorePanel::createButtonWithTitle(const std::string& image,
                                                            const std::string& title, float size) {
    return createButtonWithTitle(image, image, title, size);
}

std::shared_ptr<MenuItem> StorePanel::createTextButton(const std::string& text, float size) {
    auto label = createLabel(text, size);
    label->setOutline(kBlack, kTextButtonOutline);
    const Size extent = label->contentSize();
    label->setBox({extent.width + kTextButtonMargin, extent.height});
    return MenuItem::create(label);
}

std::shared_ptr<MenuItem> StorePanel::createButtonOrText(const std::string& image, const std::string& text,
                                                         float size) {
    auto item = createButton(image);
    return item->normalPicture() ? item : createTextButton(text, size);
}

std::shared_ptr<MenuItem> StorePanel::createCrossButton(const std::string& file) {
    auto item = createButtonOrText(file, "X", kCrossFontSize);
    item->setScale(GameApplication::sharedApplication()->deviceScale);
    item->setTag(0);
    return item;
}

std::shared_ptr<MenuItem> StorePanel::createButtonForAds(int count) {
    auto item = createButton(Folders::kReplaceAdmob + "btn-ads-fight.png");
    Size size = item->contentSize();
    auto label = createLabel(std::to_string(count), kAdsCountSize, false);
    label->setName("lblAds");
    label->setBox(size);
    label->setPosition(size.width + kAdsCountPlace.x, size.height / 2 + kAdsCountPlace.y);
    label->setColor(kGold);
    label->setAlignment(Align::Left, VerticalAlign::Center);
    label->setOutline(kGold, kAdsCountOutline);
    label->setShadow(kBlack, kAdsCountShadow, kAdsCountBlur);
    item->add(label);
    return item;
}

void StorePanel::addButtonLowerText(MenuItem& item, const std::string& text, float size, Vec2 position,
                                    Color color) {
    auto label = createLabel(text, size);
    label->setName("lblLowerText");
    label->setPosition(position);
    label->setColor(color);
    item.add(label);
}

void StorePanel::addButtonLowerText(MenuItem& item, const std::string& text, float size) {
    addButtonLowerText(item, text, size, {item.contentSize().width / 2, kLowerTextHeight});
}

// -- formats

std::string StorePanel::getStringFromValue(long long value) {
    if (value >= 10'000'000'000)
        return std::to_string(value / 1'000'000'000) + " B";
    if (value >= 10'000'000)
        return std::to_string(value / 1'000'000) + " M";
    if (value >= 10'000)
        return std::to_string(value / 1'000) + " K";
    return std::to_string(value);
}

std::string StorePanel::getClockTimeString(int seconds) {
    seconds = std::max(seconds, 0);
    return twoDigits(seconds / 3600) + ":" + getClockTimeStringSmall(seconds % 3600);
}

std::string StorePanel::getClockTimeStringSmall(int seconds) {
    seconds = std::max(seconds, 0);
    return twoDigits(seconds / 60) + ":" + twoDigits(seconds % 60);
}

std::string StorePanel::getTimeString(int seconds) {
    seconds = std::max(seconds, 0);
    std::string text;
    if (seconds >= 3600)
        text += std::to_string(seconds / 3600) + "h";
    if (seconds % 3600 >= 60)
        text += std::to_string(seconds % 3600 / 60) + "m";
    return text + std::to_string(seconds % 60) + "s";
}

int StorePanel::getTotalTime(const std::string& text) {
    return secondsOfDuration(text);
}

// -- counters

std::shared_ptr<Node> StorePanel::loadResourceData(int type, int amount, bool unscaled) {
    float scale = unscaled ? 1 : GameApplication::sharedApplication()->deviceScale;
    auto row = Node::create();

    if (auto plate = Sprite::create(kCounterFolder + "resource-amount-back.png")) {
        plate->setScale(scale);
        plate->setName("imgResourceAmountback");
        plate->setPosition(plate->scaledSize().width / 2 + kRowPlateShift * scale, 0);
        plate->setVisible(false);
        row->add(plate);
    }

    std::string file = Counters::icon(type);
    if (!Files::exists(file))
        file = kCounterFolder + "coins.png";
    float iconWidth = 0, iconHeight = 0;
    if (auto icon = Sprite::create(file)) {
        icon->setName("imgResource");
        icon->setScale(kRowIconWidth * scale / icon->contentSize().width);
        iconWidth = icon->scaledSize().width;
        iconHeight = icon->scaledSize().height;
        row->add(icon);
    }

    auto label = createLabel(getStringFromValue(amount), kRowFontSize * scale);
    label->setName("lblResource");
    label->setBox(kRowTextBox * scale);
    label->setPosition(kRowTextShift * scale + 1.5f * iconWidth, 0);
    label->setColor(kBlack);
    label->setAlignment(Align::Left, VerticalAlign::Center);
    row->add(label);
    row->setContentSize({kRowTextBox.width * scale + iconWidth, iconHeight});
    return row;
}

std::shared_ptr<ResourceBar> StorePanel::loadResourceScorBar(int type, bool flag) {
    return loadResourceScorBar(type, Resources::sharedManager()->amountOfResource(type), flag);
}

std::shared_ptr<ResourceBar> StorePanel::loadResourceScorBar(int type, int amount, bool) {
    return scoreBar(*Resources::sharedManager()->getResourceInfo(type), getStringFromValue(amount));
}

std::shared_ptr<ResourceBar> StorePanel::loadIdleResourceScorBar(int type) {
    return loadIdleResourceScorBar(type, IdleResources::sharedManager()->amountOfIdleResource(type));
}

std::shared_ptr<ResourceBar> StorePanel::loadIdleResourceScorBar(int type, const BigNumber& amount) {
    return scoreBar(*IdleResources::sharedManager()->getIdleResourcesInfo(type),
                    ClickerCalculation::getAbbreviationForValue(amount));
}

// -- pictures

std::shared_ptr<ColorLayer> StorePanel::createBackdrop() {
    auto layer = ColorLayer::create({kBlack, kBackdropOpacity}, Screen::size());
    layer->setPosition(-Screen::safeArea().x, -Screen::safeArea().y);
    return layer;
}

void StorePanel::extendIntoCutOut(Sprite& bar) {
    const float cutOut = Screen::size().height - Screen::safeArea().top();
    if (cutOut <= 0)
        return;
    // The added strip reaches a pixel behind the bar, so that no line shows between the two.
    const Size size = bar.contentSize();
    const auto edge = bar.add(Sprite::create(bar.texture(), {0, 0, size.width, 1}), -1);
    edge->setContentSize({size.width, cutOut / bar.scaleY() + 1});
    edge->setAnchor({});
    edge->setPosition(0, size.height - 1);
}

std::shared_ptr<Sprite> StorePanel::cropImage(const std::string& file, Vec2 fraction, Size size, bool fit) {
    auto sprite = Sprite::create(file);
    if (!sprite)
        return nullptr;
    Size picture = sprite->contentSize();
    if (fit)
        sprite->setScale(size.width / picture.width);
    sprite->setPart({fraction.x * picture.width, fraction.y * picture.height, size.width, size.height});
    return sprite;
}

std::shared_ptr<Skeleton> StorePanel::loadSpineAnimation(int rigId, const std::string& suffix,
                                                         const std::string& animation) {
    std::string id = std::to_string(rigId);
    std::string file = Folders::kReplaceSkeletalAnimationSpineOther + id + "/" + id + suffix;
    auto skeleton = Skeleton::create(file + ".skel", file + ".atlas");
    if (skeleton)
        skeleton->play(animation, true);
    return skeleton;
}
