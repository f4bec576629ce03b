// What appears once a win of the first campaign is saved: extra gems or the chest board, the cross, and
// interstitials.
#include "battle/result/FightWinLoose.h"

#include "ads/Ads.h"
#include "balljump/chests/PGBoard.h"
#include "battle/BattleKit.h"
#include "core/KALOApplicationWrapper.h"
#include "core/Localized.h"
#include "data/Resources.h"
#include "engine/nodes/Progress.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/Action.h"
#include "services/Analytics.h"
#include "services/ReportNames.h"
#include "services/ResourceEventsManager.h"
#include "ui/Blink.h"
#include "ui/Layout.h"

namespace {

constexpr int kGemsOnline = 12, kGemsOffline = 6;

constexpr int kOfferLayer = 5;
constexpr TextSpot kCaption{.fontSize = 20, .at = {0.5f, 0}, .shift = {0, -18}, .outline = 1};
constexpr PictureSpot kOfflineSign{
    Folders::kReplaceAdmob, "offline-ads-fight-win-text.png", {0.5f, 0}, {0, -22}};

// The gems button lies on Collect while its ring runs down; then the two buttons move apart.
constexpr float kRingSeconds = 5, kPartSeconds = 0.5f;
constexpr Vec2 kCollectWay{0, -80}, kOfferWay{0, 40};
// A button that doubles the reward stands above Collect and the gems button, which make room for it.
constexpr float kHeightBelowDouble = -380;
constexpr Vec2 kDoubleAboveOffer{0, 135};

constexpr float kBeforeChestBoard = 0.3f;

} // namespace

void FightWinLoose::loadAdWachBtn() {
    const ResultRules::Offer offer = rules.offerAt(*levelAfter);
    if (offer == ResultRules::Offer::ExtraGems)
        loadExtraGems();
    else if (offer == ResultRules::Offer::ChestBoard)
        once("openChestBoard", kBeforeChestBoard, [this] { openChestBoard(); });

    loadCrossButton();
    // With stacked buttons the cross waits until Collect is revealed, except on offer levels.
    crossButton->setVisible(isCollectRevealed || !rules.stacksButtons() ||
                            ResultRules::isOfferLevel(*levelAfter));
}

void FightWinLoose::loadAdsStatus() {
    if (rules.showsAdAfterUpdate(*levelAfter))
        Ads::showInterstitial();
}

void FightWinLoose::openChestBoard() {
    PGBoard::topUpKeys();
    PGBoard::loadPGBoardPanel(PGBoard::CallFrom::CampaignBattle);
}

void FightWinLoose::crossCallBack(MenuItem*) {
    sendPlainEvent("gaeFightWinLoose_CrossBtn");
    collect(false);
    if (rules.showsAdAfterCross(*levelAfter))
        Ads::showInterstitial();
}

// -- extra gems

void FightWinLoose::loadExtraGems() {
    const bool isOnline = KALOApplicationWrapper::isConnectedToInternet();
    extraGems = isOnline ? kGemsOnline : kGemsOffline;
    const auto button = createButtonForAds(extraGems);
    button->setName("BtnClaimAd");
    button->setCallback([this](MenuItem&) { adButtonCallBack(); });
    startBlinking(*button, kSoftBlink);
    const Layout onButton(*button, Layout::Units::Own);
    if (isOnline)
        onButton.text(kCaption, localized("Extra by Watching ads"));
    else
        onButton.picture(kOfflineSign);

    const float height = doubleButton ? kHeightBelowDouble : kMenuHeight;
    const Vec2 place = Layout(*field, Layout::Units::Own).point({0.5f, 0.5f}, {0, height});
    adMenu = field->add(Menu::create({button}), kOfferLayer);
    adMenu->setName("menuBtnClaim2");
    adMenu->setPosition(place);
    claimMenu->setPosition(place);
    collectButton->setPosition({});
    if (doubleButton)
        doubleButton->setPosition(kDoubleAboveOffer);

    const auto picture = Sprite::create(Folders::kReplaceAdmob + "btn-ads-fight-win-progress.png");
    if (const auto ring = adMenu->add(Progress::create(picture, Progress::Kind::CounterClockwise))) {
        ring->setPercentage(100);
        ring->run(act::sequence({act::progressTo(kRingSeconds, 0), act::removeSelf()}));
    }
    once("noThanks", kRingSeconds, [this] { switchToNoThanks(); });
}

void FightWinLoose::switchToNoThanks() {
    const std::string picture = Folders::kReplaceFightWinLoose + "btn-fight-win-no-thanks.png";
    collectButton->setPictures(picture, picture, picture);
    stopBlinking(*collectButton);
    isNoThanks = true;
    collectButton->run(act::moveBy(kPartSeconds, kCollectWay));
    adMenu->run(act::moveBy(kPartSeconds, kOfferWay));
}

void FightWinLoose::adButtonCallBack() {
    if (ConditionalAdsManager::sharedManager()->showConditionalVideoAds(this, "FightWinLoose"))
        videoPurpose = VideoPurpose::ExtraGems;
}

// Pays first: closing the panel uploads the ledger of gems, and these gems must be in it.
void FightWinLoose::claimExtraGems() {
    Resources::sharedManager()->addResource(Resources::kGems, extraGems, true);
    ResourceEventsManager::getInstance()->addEvent(GemEvents::kEarn, "AfterFight", "Claim", extraGems);
    collect();
}
