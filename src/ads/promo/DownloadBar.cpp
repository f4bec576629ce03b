#include "ads/promo/DownloadBar.h"

#include "ads/promo/CrossPromoUnit.h"
#include "core/Localized.h"
#include "core/Numbers.h"
#include "core/TagManager.h"
#include "engine/nodes/Shapes.h"
#include "engine/nodes/Skeleton.h"
#include "engine/nodes/Sprite.h"
#include "services/KALOAppInfo.h"
#include "ui/FitText.h"
#include "ui/Layout.h"
#include "ui/StorePanel.h"

namespace {

constexpr Folder kFolder = Folders::kReplaceAdmob;
constexpr Vec2 kTop{0.5f, 1}, kBottom{0.5f, 0}, kCorner{0, 0};

constexpr PictureSpot kCard{kFolder, "download-now-bar-right-side.png"};
constexpr float kIconWidth = 110;
constexpr Vec2 kIconShift{0, -121};
constexpr TextSpot kName{.fontSize = 36, .at = kTop, .shift = {0, -232}, .z = 5, .color = kBlack};
constexpr float kNameRoom = DownloadBar::kSize.width - 40;

constexpr PictureSpot kButton{kFolder, "btn-install-android.png", kBottom, {0, 40}, 2};
constexpr char kHighlightedButton[] = "btn-install-own-ad-android.png";
constexpr TextSpot kButtonText{.fontSize = 28, .shift = {0, 2.5f}, .z = 10, .color = {0, 135, 95}};
constexpr int kShine = 7651; // a skeleton
constexpr Vec2 kShineShift{-5, 11};

// Two rows between name and button; the texts stand with their left edge on their spot.
constexpr Color kGrey{110, 110, 110};
constexpr TextSpot kScore{.fontSize = 30, .at = kCorner, .shift = {125, 152}, .color = kGrey};
constexpr PictureSpot kStar{kFolder, "icon-rating-star.png", kCorner, {198, 152}};
constexpr PictureSpot kDownload{kFolder, "icon-download.png", kCorner, {360, 152}};
constexpr TextSpot kRatings{
    .fontSize = 22, .at = kCorner, .shift = {125, 117}, .color = kGrey, .bold = false};
// Stands to the right of the ratings: their width is added to this place.
constexpr PictureSpot kReviewer{kFolder, "icon-reviewer.png", kCorner, {145, 117}, 0, 0.85f};
constexpr TextSpot kInstalls{
    .fontSize = 22, .at = kCorner, .shift = {345, 117}, .color = kGrey, .bold = false};

constexpr float kLeastScore = 4;
constexpr int kLeastInstalls = 500;

// Cut to one decimal, not rounded.
std::string scoreText(float score) {
    constexpr double kFloatError = 1e-4; // 4.1 is stored as a little less
    const int tenths = Numbers::cut(score * 10.0 + kFloatError);
    return std::to_string(tenths / 10) + "." + std::to_string(tenths % 10);
}

} // namespace

std::shared_ptr<DownloadBar> DownloadBar::create(const CrossPromoUnit& unit, bool isInstalled,
                                                 std::function<void()> pressed) {
    return makeNode<DownloadBar>(unit, isInstalled, std::move(pressed));
}

bool DownloadBar::init(const CrossPromoUnit& unit, bool isInstalled, std::function<void()> pressed) {
    setContentSize(kSize);
    setAnchor(kTop);
    const Layout layout(*this, Layout::Units::Own);
    layout.picture(kCard);
    layout.picture(Folders::kImagesAdsCrossPromo + unit.iconName, kIconWidth, kTop, kIconShift);
    fitText(*layout.text(kName, unit.displayName), kNameRoom);
    if (TagManager::getIsInstallInfoShow() == 1)
        loadStatistics(KALOAppInfo::getMemberDataFromUserDefaults(unit.packageId));

    installButton = layout.button(kButton, [pressed = std::move(pressed)](MenuItem&) { pressed(); });
    installLabel = Layout(*installButton, Layout::Units::Own)
                       .text(kButtonText, localized(isInstalled ? "PLAY" : "INSTALL"));
    return true;
}

// Shows the statistics only if they are good.
void DownloadBar::loadStatistics(const KALOAppInfo& info) {
    if (info.score < kLeastScore || info.minInstalls < kLeastInstalls)
        return;
    const Layout layout(*this, Layout::Units::Own);
    const auto write = [&](const TextSpot& spot, const std::string& text) {
        const auto label = layout.text(spot, text);
        label->setAnchor({0, 0.5f});
        return label;
    };
    write(kScore, scoreText(info.score));
    layout.picture(kStar);
    layout.picture(kDownload);
    const auto ratings = write(kRatings, info.getFormattedRatings());
    if (const auto reviewer = layout.picture(kReviewer))
        reviewer->setX(reviewer->position().x + ratings->contentSize().width);
    write(kInstalls, info.getFormattedInstalls());
}

void DownloadBar::highlightButton() {
    const std::string picture = kFolder + kHighlightedButton;
    installButton->setPictures(picture, picture);
    installLabel->setColor(kWhite);
    const Size size = installButton->contentSize();
    const auto clip = installButton->add(ClipNode::create({-size.width / 2, 0, size.width, size.height}));
    clip->setPosition(Layout(*installButton, Layout::Units::Own).point(kBottom, kShineShift));
    clip->add(StorePanel::loadSpineAnimation(kShine, "a", "1"));
}
