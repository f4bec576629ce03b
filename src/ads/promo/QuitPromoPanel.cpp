#include "ads/promo/QuitPromoPanel.h"

#include "ads/promo/AdsManager.h"
#include "ads/promo/PromoReports.h"
#include "ads/promo/PromoTableView.h"
#include "core/GameApplication.h"
#include "core/Localized.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Device.h"
#include "engine/system/Settings.h"
#include "engine/tree/Random.h"
#include "mine/hud/GameHud.h"
#include "services/KALOFirebaseManager.h"
#include "ui/FitText.h"
#include "ui/Layout.h"

namespace {

constexpr char kName[] = "QuitPromoPanel";
constexpr Folder kFolder = Folders::kReplaceStoreQuitPanel;
constexpr char kBackground[] = "bg-quit-promo.png";

// Everything but the background stands on a field, and shrinks with it in a low window.
constexpr Size kField{640, 1140};
constexpr TextSpot kTitle{.fontSize = 44, .at = {0.5f, 1}, .shift = {0, -125}, .z = 2, .outline = 2};
constexpr PictureSpot kBadge{kFolder, "google-play2.png", {0, 1}, {53.5f, -53.5f}, 100, 0.7f};
constexpr Vec2 kRowsAt{0, 0.5f}, kUpperRow{0, 105}, kLowerRow{0, -240};
constexpr TextSpot kQuestion{.fontSize = 32, .at = {0.5f, 0}, .shift = {0, 262}, .z = 2, .outline = 2};
constexpr float kQuestionRoom = 600;
constexpr char kButton[] = "yes-no-btn.png";
constexpr TextSpot kButtonText{.fontSize = 46, .shift = {0, 3}, .color = kBlack};
constexpr Vec2 kButtonsAt{0.5f, 0}, kButtonsShift{0, 170};
constexpr float kButtonGap = 30;
constexpr int kButtonLayer = 2;

Weak<QuitPromoPanel> latest;

void sendEvent(const char* name, int value = 0) {
    KALOFirebaseManager::sharedManager()->sendAnalyticsEvent(name, "0", "0", value);
}

std::shared_ptr<MenuItem> createAnswer(const std::string& text, ItemCallback callback) {
    auto button = StorePanel::createButton(kFolder + kButton);
    if (button->normalPicture())
        Layout(*button, Layout::Units::Own).text(kButtonText, text)->setName("lblCenterText");
    else
        button = StorePanel::createTextButton(text, kButtonText.fontSize);
    button->setCallback(std::move(callback));
    return button;
}

} // namespace

QuitPromoPanel* QuitPromoPanel::sharedManager() {
    // A closed panel lives until the frame ends.
    return latest && latest->parent() ? latest.get() : nullptr;
}

bool QuitPromoPanel::init() {
    if (!initWithTouch())
        return false;
    GameHud::updateUserInfo(kName);
    latest = this;
    setName(kName);
    coverMainScreen();
    loadBackground(Folders::kReplaceStore + kBackground);
    Node& field = *addField(kField);
    loadTitleName(field);
    loadTableView(field);
    loadOtherButtons(field);

    sendEvent("gaeExitCrossPromoMultiple");
    sendEvent("gaeQuitPromo_Open", 1);
    PromoReports::open({.source = kName, .panel = kName, .packageId = "0", .adType = "1"});
    return true;
}

void QuitPromoPanel::haltScreensBelow(bool value) {
    for (const auto& child : application->hud->children())
        if (const auto* const panel = dynamic_cast<StorePanel*>(child.get());
            panel && panel != this && panel->coversMainScreen())
            child->setHalted(value);
}

void QuitPromoPanel::loadTitleName(Node& field) {
    const Layout layout(field, Layout::Units::Own);
    layout.text(kTitle, "Try A New Game");
    layout.picture(kBadge);
}

// Both rows show the same games: the upper one in the session's order, the lower one in a new random order.
void QuitPromoPanel::loadTableView(Node& field) {
    const Layout layout(field, Layout::Units::Own);
    const float width = field.contentSize().width;
    std::vector<PromoRecord> records = AdsManager::sharedManager()->adsList;
    field.add(PromoTableView::create(records, width))->setPosition(layout.point(kRowsAt, kUpperRow));
    Random::shuffle(records);
    field.add(PromoTableView::create(records, width))->setPosition(layout.point(kRowsAt, kLowerRow));
}

void QuitPromoPanel::loadOtherButtons(Node& field) {
    const Layout layout(field, Layout::Units::Own);
    fitText(*layout.text(kQuestion, localized("DO YOU WANT TO QUIT THIS GAME?")), kQuestionRoom);
    const auto yes = createAnswer(localized("Yes"), [this](MenuItem&) { quit(); });
    const auto no = createAnswer(localized("No"), [this](MenuItem&) { stay(); });
    const auto menu = field.add(Menu::create({yes, no}), kButtonLayer);
    menu->alignInRow(kButtonGap);
    menu->setPosition(layout.point(kButtonsAt, kButtonsShift));
}

void QuitPromoPanel::quit() {
    sendEvent("gaeExitYesMultiple");
    removeFromParent();
    Settings::flush();
    Device::quit();
}

void QuitPromoPanel::stay() {
    sendEvent("gaeExitNoMultiple");
    removeFromParent();
}
