#include "balljump/BallShope.h"

#include "balljump/JumpScreen.h"
#include "balljump/Universal.h"
#include "core/Localized.h"
#include "data/Resources.h"
#include "engine/nodes/ScrollView.h"
#include "engine/nodes/Skeleton.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "engine/tree/Action.h"
#include "engine/tree/Input.h"
#include "engine/tree/Random.h"
#include "mine/hud/GameHud.h"
#include "mine/hud/PanelId.h"
#include "services/Analytics.h"
#include "services/ReportNames.h"
#include "services/ResourceEventsManager.h"
#include "ui/AlertView.h"
#include "ui/Counters.h"
#include "ui/ScrollableButton.h"
#include "ui/WalletBars.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr Folder kFolder = Folders::kImagesMiniGameHopTrioShop;
constexpr Size kRoom{640, 860};
constexpr Vec2 kMiddle{0.5f, 0.5f};

constexpr Size kPage{650, 320};
constexpr float kPagesHeight = -220; // from the field's middle to the pages' lower edge
constexpr int kPagesLayer = 10;
constexpr float kSnapSeconds = 0.25f;

// On a page.
constexpr int kColumns = 4;
constexpr Vec2 kFirstCell{115, 230}, kCellStep{140, -130};
constexpr float kLockedScale = 0.7f, kOwnedScale = 0.9f;
constexpr PictureSpot kShuffleLight{kFolder, "cell-random.png", {}};
constexpr PictureSpot kSelectionMark{kFolder, "cell-unlock.png", {}};

constexpr PictureSpot kUnlockButton{kFolder, "unlock-btn.png", {0.5f, 0}, {0, 150}, 10};
constexpr Color kOnGreen{0, 68, 6};
constexpr TextSpot kUnlockText{.fontSize = 25, .shift = {20, 15}, .color = kOnGreen};
constexpr TextSpot kPrice{.fontSize = 40, .shift = {15, -15}, .color = kOnGreen};
constexpr float kGemScale = 1.2f;

constexpr PictureSpot kStage{kFolder, "ch-stage.png", kMiddle, {0, 130}, 2};
constexpr Vec2 kPreviewShift{0, 140};
constexpr float kPreviewScale = 1.5f;

constexpr Vec2 kGemsBarShift{-10, -10}; // from the top bar's lower right to the gem bar's top right corner
constexpr int kAlertLayer = 100;

constexpr int kShufflesForEachSkin = 2;
constexpr float kFirstShuffleSeconds = 0.1f, kShuffleSeconds = 0.15f, kLightSeconds = 0.1f;

constexpr float kSwellScale = 1.2f, kSwellSeconds = 0.2f;
constexpr float kHopHeight = 20, kHopSeconds = 0.3f;

bool canPay() {
    return Resources::sharedManager()->checkResourceAvailable(Resources::kGems, Universal::getPurchasePrice(),
                                                              false);
}

void report(const std::string& what) {
    sendPlainEvent("gaeHTXMarket_" + what);
}

} // namespace

bool BallShope::init() {
    if (!initWithTouch())
        return false;
    loadBackground(kFolder + "bg-shop.png");
    loadTopBar();
    loadTitle("Market");
    titleLabel->setColor(kWhite);
    titleLabel->setBold(true);
    loadCrossButton();

    Universal::selectedPngNo = Universal::getSelectedBallCharacterId();
    if (!Universal::isSkinOwned(BallProperties::kFirstSkin))
        Universal::setSkinOwned(BallProperties::kFirstSkin);
    field = addField(kRoom);
    loadScrollView();
    loadPurchaseButton();
    loadBallLabel();
    checkPurchaseButtonHighlight();
    listenKeys([this](KeyEvent& key) { onKeyReleased(key); });
    JumpScreen::open(*this, "BallShope");
    return true;
}

void BallShope::loadScrollView() {
    const float width = field->contentSize().width;
    // So that the first and the last page can stand in the middle.
    const float margin = (width - kPage.width) / 2;
    view =
        field->add(ScrollView::create({width, kPage.height}, ScrollView::Direction::Horizontal), kPagesLayer);
    view->setY(field->contentSize().height / 2 + kPagesHeight);
    view->setScrollSize({kPages * kPage.width + 2 * margin, kPage.height});
    view->setScrolled([this](ScrollView&) { scrollViewDidScrollFinished(); });

    for (int page = 0; page < kPages; ++page) {
        const auto shelf = view->add(Node::create());
        shelf->setContentSize(kPage);
        shelf->setX(margin + page * kPage.width);
        Layout(*shelf, Layout::Units::Own).picture({kFolder, "market-bg.png"});
        for (int i = 0; i < kSkinsOnPage; ++i)
            loadCell(*shelf, BallProperties::kFirstSkin + page * kSkinsOnPage + i);
    }
}

void BallShope::loadCell(Node& shelf, int skinId) {
    const int place = (skinId - BallProperties::kFirstSkin) % kSkinsOnPage;
    const auto button = shelf.add(ScrollableButton::create(kFolder + "cell.png"));
    button->setTag(skinId);
    button->setPosition(kFirstCell +
                        Vec2{kCellStep.x * (place % kColumns), kCellStep.y * (place / kColumns)});
    button->setCallback([this, skinId](ScrollableButton&) { menuItemCallBack(skinId); });

    const auto addHidden = [&](const PictureSpot& spot) {
        const auto sprite = button->add(Sprite::create());
        sprite->setPicture(spot.folder + spot.file);
        sprite->setVisible(false);
        return sprite;
    };
    Cell& cell = cellOf(skinId);
    cell.shuffleLight = addHidden(kShuffleLight);
    cell.selectionMark = addHidden(kSelectionMark);
    cell.icon = button->add(Sprite::create(), 1);
    cell.icon->setPicture(BallProperties::create(skinId).image);
    cell.icon->setScale(Universal::isSkinOwned(skinId) ? kOwnedScale : kLockedScale);
}

void BallShope::loadPurchaseButton() {
    unlockButton = Layout(*field, Layout::Units::Own).button(kUnlockButton, [this](MenuItem&) {
        purchaseItemCallBack();
    });
    const Layout layout(*unlockButton, Layout::Units::Own);
    layout.text(kUnlockText, localized("Unlock any"));
    priceLabel = layout.text(kPrice, std::to_string(Universal::getPurchasePrice()));
    priceLabel->setBold(true);
    if (const auto gem = unlockButton->add(Sprite::create(Counters::icon(Resources::kGems)))) {
        gem->setScale(kGemScale);
        gem->setPosition(gem->contentSize().width, unlockButton->contentSize().height / 2);
    }
}

void BallShope::loadBallLabel() {
    Layout(*field, Layout::Units::Own).picture(kStage);
    setcharacter();

    const float topBar = topBarSprite ? topBarSprite->scaledSize().height / deviceScale() : 0;
    gemsBar = WalletBars::addGemsTo(*this, kGemsBarShift - Vec2{0, topBar})->gemsBar;
}

std::vector<int> BallShope::lockedSkinsOnPage() const {
    std::vector<int> skins;
    for (int i = 0; i < kSkinsOnPage; ++i)
        skins.push_back(BallProperties::kFirstSkin + currentPage * kSkinsOnPage + i);
    std::erase_if(skins, Universal::isSkinOwned);
    return skins;
}

void BallShope::setcharacter() {
    for (const Cell& cell : cells)
        cell.selectionMark->setVisible(&cell == &cellOf(Universal::selectedPngNo));
    field->removeChild(preview);
    preview = field->add(Universal::getCurrentBall().getAnimation(), kStage.z);
    if (!preview)
        return;
    preview->setScale(kPreviewScale);
    preview->setPosition(Layout(*field, Layout::Units::Own).point(kMiddle, kPreviewShift));
}

void BallShope::checkPurchaseButtonHighlight() {
    if (canPay() && !lockedSkinsOnPage().empty())
        startBlinking(*unlockButton, JumpScreen::kInviting);
    else
        stopBlinking(*unlockButton);
}

void BallShope::menuItemCallBack(int skinId) {
    if (!Universal::isSkinOwned(skinId))
        return;
    Universal::setSelectedBallCharacterId(skinId);
    setcharacter();
}

void BallShope::scrollViewDidScrollFinished() {
    currentPage = std::clamp<int>(std::lround(-view->offset().x / kPage.width), 0, kPages - 1);
    view->scrollTo({-kPage.width * currentPage, 0}, kSnapSeconds);
    checkPurchaseButtonHighlight();
}

// A press during a shuffle starts no second one, but moves the running one to the page that is shown.
void BallShope::purchaseItemCallBack() {
    scrollViewDidScrollFinished(); // pages that still glide stop at the one that is shown
    std::vector<int> locked = lockedSkinsOnPage();
    if (locked.empty())
        return;
    if (!canPay())
        return showShortage("You do not have enough gems to purchase.");
    candidates = std::move(locked);
    once("unlockRandom", kFirstShuffleSeconds, [this] { unlockRandom(); });
}

void BallShope::unlockRandom() {
    Audio::playEffect(Folders::kReplaceSoundMinigameHopTrio + "suffle-derudi.mp3");
    const int count = static_cast<int>(candidates.size());
    const int skinId = candidates[Random::below(count)];
    if (shuffleCount >= kShufflesForEachSkin * count) {
        shuffleCount = 0;
        return itemPurchase(skinId);
    }
    ++shuffleCount;
    once("unlockRandom", kShuffleSeconds, [this] { unlockRandom(); });
    Sprite& light = *cellOf(skinId).shuffleLight;
    light.setVisible(true);
    light.run(act::sequence({act::delay(kLightSeconds), act::hide()}));
}

void BallShope::itemPurchase(int skinId) {
    Resources& wallet = *Resources::sharedManager();
    if (canPay()) {
        const int price = Universal::getPurchasePrice();
        // In this order: if the process dies in between, the player keeps both the skin and the gems.
        Universal::storePurchase(skinId);
        wallet.addResource(Resources::kGems, -price, true);
        report("Unlock_" + std::to_string(price));
        ResourceEventsManager::getInstance()->addEvent(GemEvents::kBucksSpend, "HTXBallShop", "0", price);
        report("ChooseProduct_" + std::to_string(skinId));

        Audio::playEffect(Folders::kReplaceSoundMinigameHopTrio + "unlock-random-derudi.mp3");
        unlockAniamtion(*cellOf(skinId).icon);
        setcharacter();
        priceLabel->setText(std::to_string(Universal::getPurchasePrice()));
    } else {
        showShortage("You do not have enough coins to purchase.");
    }
    checkPurchaseButtonHighlight();
    gemsBar->setAmount(getStringFromValue(wallet.amountOfResource(Resources::kGems)));
}

void BallShope::unlockAniamtion(Sprite& icon) {
    icon.run(
        act::sequence({act::scaleTo(kSwellSeconds, kSwellScale), act::scaleTo(kSwellSeconds, kOwnedScale)}));
    icon.run(act::jump(kHopSeconds, kHopHeight, 2));
    icon.run(act::sequence({act::fadeOut(kHopSeconds), act::fadeIn(kHopSeconds)}));
}

void BallShope::showShortage(const std::string& message) {
    const auto alert = AlertView::create("Oops!", message);
    alert->addButtonWithTitle("OK");
    add(alert, kAlertLayer);
}

void BallShope::onKeyReleased(KeyEvent& key) {
    if (key.code != KeyEvent::kBack)
        return;
    key.stopped = true;
    report("BackKey");
    removeFromParent();
}

void BallShope::removeFromParentAndCleanup(bool cleanup) {
    if (!parent())
        return;
    StorePanel::removeFromParentAndCleanup(cleanup);
    GameHud::loadStorePanel(PanelId::kBallJump);
}
