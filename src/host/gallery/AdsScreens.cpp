#include "ads/AdBanner.h"
#include "ads/AdViewPanel.h"
#include "ads/AppTrackingManager.h"
#include "ads/ConditionalAdsManager.h"
#include "ads/LoadingLayer.h"
#include "ads/promo/AdsManager.h"
#include "ads/promo/OwnAdPanel.h"
#include "ads/promo/QuitPromoPanel.h"
#include "host/HostTable.h"
#include "host/gallery/Gallery.h"
#include "services/KALOAppInfo.h"
#include "ui/Layout.h"

namespace {

constexpr TextSpot kTally{.fontSize = 32, .shift = {0, 250}, .outline = 2};
constexpr float kFirstButton = 120, kRowHeight = 100, kButtonText = 40;

// A button for each kind of ad. A banner needs the remote setting "bannerAdType".
class AdButtons : public StorePanel, public ConditionalVideoAdsDelegate {
public:
    bool init() {
        initWithTouch();
        tally = Layout(*this).text(kTally, "No reward yet");
        addButton("Video", [this] {
            ConditionalAdsManager::sharedManager()->showConditionalVideoAds(this, "Gallery");
        });
        addButton("Interstitial", [] { InterStitialAdsManager::sharedManager()->showAds(); });
        addButton("Show banner", AdBanner::show);
        addButton("Remove banner", AdBanner::remove);
        return true;
    }

    void provideContentForConditionalAd(const std::string& text) override {
        tally->setText("Reward " + std::to_string(++rewards) + ": " + text);
    }

private:
    void addButton(const std::string& text, const std::function<void()>& press) {
        const Layout layout(*this);
        const auto item = createTextButton(text, kButtonText * layout.unit());
        item->setCallback([press](MenuItem&) { press(); });
        add(Menu::create({item}))
            ->setPosition(layout.point({0.5f, 0.5f}, {0, kFirstButton - kRowHeight * rows++}));
    }

    Weak<Label> tally;
    int rows = 0, rewards = 0;
};

// The connection is gone for as long as the panel is being made.
std::shared_ptr<Node> offlineFreeGems() {
    HostTable::setAnswers("ApplicationManager", "isConnectedToInternet", {"false"});
    const auto panel = AdViewPanel::create();
    HostTable::setAnswers("ApplicationManager", "isConnectedToInternet", {});
    return panel;
}

template <int sibling> std::shared_ptr<Node> ownAd() {
    AdsManager::sharedManager()->currentCrossPromoIndex = sibling;
    return OwnAdPanel::create();
}

// The statistics show while the remote setting "isInstallInfoShow" is 1.
std::shared_ptr<Node> ownAdWithStatistics() {
    const std::string sibling = AdsManager::sharedManager()->rewardAdsList.at(2).packageId;
    KALOAppInfo{
        .appId = sibling, .title = "Reef", .score = 4.56f, .ratings = 12'345, .minInstalls = 2'000'000}
        .setMemberDataToUserDefaults();
    return ownAd<2>();
}

} // namespace

std::vector<Gallery::Entry> Gallery::adsScreens() {
    return {
        {"ads", [] { return makeNode<AdButtons>(); }},
        {"free-gems", AdViewPanel::create},
        {"free-gems-offline", offlineFreeGems},
        {"own-ad-glen", ownAd<0>},
        {"own-ad-hop", ownAd<1>},
        {"own-ad-reef", ownAdWithStatistics},
        {"quit", QuitPromoPanel::create},
        {"video-notice", [] { return ConditionalAdsManager::showNotice(), nullptr; }},
        {"loading-sparkles", LoadingLayer::create},
        {"loading-ring", LoadingLayer::createLoading},
        {"tracking-alert", [] { return AppTrackingManager::sharedManager()->showAlert(), nullptr; }},
    };
}
