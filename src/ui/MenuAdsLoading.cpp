#include "ui/MenuAdsLoading.h"

#include "engine/nodes/Sprite.h"
#include "engine/tree/Action.h"
#include "engine/tree/MakeNode.h"
#include "ui/Layout.h"
#include "ui/RewardedVideo.h"

namespace {

constexpr float kPollSeconds = 1;
constexpr float kWheelDegreesPerSecond = 90;
constexpr int kMostDots = 3;

// Never null, so that the texts are shown even when the picture is missing.
std::shared_ptr<Sprite> look(const std::string& file) {
    auto sprite = Sprite::create();
    sprite->setPicture(file);
    return sprite;
}

Weak<Sprite> loadIcon(Node& picture, const std::string& file, float margin) {
    const auto icon = file.empty() ? nullptr : Sprite::create(file);
    if (icon)
        icon->setPosition(margin + icon->contentSize().width / 2, picture.contentSize().height / 2);
    return picture.add(icon, 1);
}

Weak<Label> loadText(Node& picture, const std::string& text, float size) {
    if (text.empty())
        return nullptr;
    return Layout(picture, Layout::Units::Own)
        .text({.fontSize = size, .z = 1, .box = picture.contentSize()}, text);
}

// Places the text's box to the right of the icon, `gap` away from it.
void makeRoom(Label& text, const Sprite& icon, float margin, float gap) {
    const float iconWidth = icon.contentSize().width;
    text.setBox({text.contentSize().width - iconWidth - 2 * margin, text.contentSize().height});
    text.setX(text.position().x + iconWidth / 2 + gap);
}

} // namespace

std::shared_ptr<MenuAdsLoading> MenuAdsLoading::create(const std::string& normal, const std::string& loading,
                                                       const std::string& title, float size) {
    return makeNode<MenuAdsLoading>(normal, loading, title, size);
}

bool MenuAdsLoading::init(const std::string& normal, const std::string& loading, const std::string& title,
                          float size) {
    // No pressed picture: it would take the place of the one that carries title and icon.
    if (!MenuItem::init(look(normal), nullptr, look(loading)))
        return false;
    titleLabel = loadText(*normalPicture(), title, size);
    if (titleLabel)
        titleLabel->setBold(true);
    return true;
}

void MenuAdsLoading::setVideoIcon(const std::string& file, float margin) {
    const auto icon = loadIcon(*normalPicture(), file, margin);
    if (icon && titleLabel)
        makeRoom(*titleLabel, *icon, margin, 0);
}

void MenuAdsLoading::setVideoAdsLoadingIcon(const std::string& file, const std::string& text, float size,
                                            float margin) {
    const auto wheel = loadIcon(*disabledPicture(), file, margin);
    if (wheel)
        wheel->run(act::forever(act::rotateBy(1, kWheelDegreesPerSecond)));
    loadingText = text;
    loadingLabel = loadText(*disabledPicture(), text.empty() ? text : text + ".", size);
    if (wheel && loadingLabel) {
        makeRoom(*loadingLabel, *wheel, margin, margin);
        loadingLabel->setAlignment(Align::Left);
    }
    isVideoReady = RewardedVideo::isReady();
    showLook();
    every("updateAdsLoading", kPollSeconds, [this] { updateAdsLoading(); });
}

void MenuAdsLoading::updateAdsLoading() {
    isVideoReady = RewardedVideo::isReady();
    showLook();
    if (isVideoReady || !loadingLabel)
        return;
    dotCount = dotCount % kMostDots + 1;
    loadingLabel->setText(loadingText + std::string(dotCount, '.'));
}

// `MenuItem` picks a picture at each change of state; this function puts back the one that tells whether a
// video is ready.
void MenuAdsLoading::showLook() {
    const bool isReady = isVideoReady && isEnabled();
    normalPicture()->setVisible(isReady);
    disabledPicture()->setVisible(!isReady);
}

void MenuAdsLoading::setEnabled(bool value) {
    MenuItem::setEnabled(value);
    showLook();
}

void MenuAdsLoading::select() {
    MenuItem::select();
    showLook();
}

void MenuAdsLoading::unselect() {
    MenuItem::unselect();
    showLook();
}
