#include "ads/promo/PromoTableView.h"

#include "ads/promo/AdsManager.h"
#include "ads/promo/CrossPromoUnit.h"
#include "ads/promo/PromoReports.h"
#include "core/KALOApplicationWrapper.h"
#include "core/Localized.h"
#include "engine/nodes/Shapes.h"
#include "engine/nodes/Skeleton.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Files.h"
#include "engine/tree/MakeNode.h"
#include "services/Analytics.h"
#include "ui/FitText.h"
#include "ui/Layout.h"
#include "ui/ScrollableButton.h"

namespace {

constexpr Folder kFolder = Folders::kReplaceStoreQuitPanel;
constexpr Folder kCardFolder{"Images/Ads/Background/"};
constexpr PictureSpot kStrip{kFolder, "table-bg-quit-promo.png"};

// In the cell. The picture or logo lies behind the frame and shows through the opening.
constexpr char kFrame[] = "adloading-cellbg.png";
constexpr Vec2 kFramePlace{140, 160};
constexpr float kFrameScale = 0.6f;
constexpr char kSparePicture[] = "adloding-default.jpg";
constexpr Vec2 kPictureTop{140, 290};
constexpr int kBehindFrame = -1;
constexpr PictureSpot kPlate{kFolder, "downlod-btn.png", {0, 0}, {140, 50}, 10};
constexpr TextSpot kPlateText{.fontSize = 25, .color = kBlack};
constexpr float kPlateTextRoom = 200;

// `kLogoArea` and `kNewBadge` are in the logos' units, `kLogoWidth` and `kLogoCorner` in the cell's units.
constexpr Rect kLogoArea{-520, 0, 1080, 720};
constexpr float kLogoWidth = 256;
constexpr Vec2 kLogoCorner{12, 92};
constexpr PictureSpot kNewBadge{kFolder, "new.png", {0, 0}, {kLogoArea.x, kLogoArea.height}, 2};

// False when the game has no logo.
bool addLogo(Node& cell, const PromoRecord& record, bool isInstalled) {
    const CrossPromoUnit unit = CrossPromoUnit::create(record);
    const auto logo = unit.isKnownTitle ? unit.getAnimationLogo() : nullptr;
    if (!logo)
        return false;
    const auto clip = cell.add(ClipNode::create(kLogoArea), kBehindFrame);
    clip->setScale(kLogoWidth / kLogoArea.width);
    clip->setPosition(kLogoCorner - Vec2{kLogoArea.x, kLogoArea.y} * clip->scale());
    clip->add(logo, 1);
    if (const auto badge = isInstalled ? nullptr : Layout(*clip, Layout::Units::Own).picture(kNewBadge))
        badge->setAnchor({0, 1});
    return true;
}

void addPicture(Node& cell, const PromoRecord& record) {
    const std::string own = kCardFolder + record.loadingImage + ".jpg";
    const auto picture = Sprite::create(Files::exists(own) ? own : Folders::kImagesAds + kSparePicture);
    if (!picture)
        return;
    picture->setAnchor({0.5f, 1});
    picture->setPosition(kPictureTop);
    cell.add(picture, kBehindFrame);
}

void addPlate(Node& cell, bool isInstalled) {
    const auto plate = Layout(cell, Layout::Units::Own).picture(kPlate);
    if (!plate)
        return;
    const std::string text = localized(isInstalled ? "Play Now" : "Install Now");
    const auto label = Layout(*plate, Layout::Units::Own).text(kPlateText, text + "!");
    label->setName("lblCenterText");
    fitText(*label, kPlateTextRoom);
}

void openGame(const std::string& packageId) {
    const bool isInstalled = KALOApplicationWrapper::isGameInstalledWithPackageName(packageId);
    sendPlainEvent(isInstalled ? "gaeQuitPromo_Gameinstalled" : "gaeQuitPromo_StoreOpen");
    AdsManager::openURLAds(packageId, PromoReports::isOnline() ? "QuitPromoOn" : "QuitPromoOff");
}

} // namespace

std::shared_ptr<PromoTableView> PromoTableView::create(std::vector<PromoRecord> records, float width) {
    return makeNode<PromoTableView>(std::move(records), width);
}

bool PromoTableView::init(std::vector<PromoRecord> shown, float width) {
    records = std::move(shown);
    setContentSize({width, kCell.height});
    if (const auto strip = Layout(*this, Layout::Units::Own).picture(kStrip))
        strip->setContentSize(contentSize());
    add(TableView::create(this, contentSize(), TableView::Direction::Horizontal));
    return true;
}

std::shared_ptr<TableCell> PromoTableView::tableCellAtIndex(TableView& table, int index) {
    auto cell = table.dequeueCell();
    if (cell)
        cell->removeAllChildren();
    else
        cell = TableCell::create();

    const PromoRecord& record = records[index];
    if (const auto frame = cell->add(ScrollableButton::create(kCardFolder + kFrame))) {
        frame->setTag(index);
        frame->setScale(kFrameScale);
        frame->setPosition(kFramePlace);
        frame->setCallback([packageId = record.packageId](ScrollableButton&) { openGame(packageId); });
    }
    const bool isInstalled = KALOApplicationWrapper::isGameInstalledWithPackageName(record.packageId);
    if (!addLogo(*cell, record, isInstalled))
        addPicture(*cell, record);
    addPlate(*cell, isInstalled);
    return cell;
}
