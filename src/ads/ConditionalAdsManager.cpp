#include "ads/ConditionalAdsManager.h"

#include "ads/Ads.h"
#include "ads/VideoAdsManager.h"
#include "ads/promo/OwnAdPanel.h"
#include "core/GameApplication.h"
#include "core/SettingsKeys.h"
#include "core/TagManager.h"
#include "engine/system/Settings.h"
#include "engine/tree/Action.h"
#include "services/Analytics.h"
#include "ui/HudLayers.h"
#include "ui/Layout.h"

namespace {

constexpr TextSpot kNotice{.fontSize = 32, .shift = {0, -230}, .z = HudLayers::kVideoNotice, .outline = 3};
constexpr Vec2 kNoticeShadow{2, -2};
constexpr Vec2 kNoticeRise{0, 150};
constexpr float kRiseSeconds = 2, kRiseEase = 1.5f, kFadeSeconds = 1;

// Values of "RWFallbackAdType". Any other value shows nothing.
enum class Fallback { Interstitial = 1, OwnAd = 2, InterstitialOrOwnAd = 3, Notice = 4 };

// Each stage of a request is counted for its placement and for all placements together.
void report(const char* stem, const std::string& placement, const char* total) {
    sendPlainEvent(stem + placement);
    sendPlainEvent(total);
}

// False when no own ad can be made, as in a title without sibling games.
bool openOwnAd(Weak<OwnAdPanelDelegate> delegate) {
    Node* const hud = GameApplication::sharedApplication()->hud;
    const auto ad = hud ? hud->add(OwnAdPanel::create(), HudLayers::kOwnAd) : nullptr;
    if (ad)
        ad->delegate = delegate;
    return ad;
}

void handOver(Weak<ConditionalVideoAdsDelegate>& asker, const std::string& text) {
    if (const auto alive = Ads::takeAsker(asker))
        alive->provideContentForConditionalAd(text);
    Settings::setBool(SettingsKeys::kIsAdWatchCompleted, false);
}

} // namespace

ConditionalAdsManager* ConditionalAdsManager::sharedManager() {
    static const auto& shared = *new auto(std::make_shared<ConditionalAdsManager>());
    return shared.get();
}

bool ConditionalAdsManager::init() {
    videoAsker = interstitialAsker = ownAdAsker = nullptr;
    return true;
}

bool ConditionalAdsManager::showConditionalVideoAds(Weak<ConditionalVideoAdsDelegate> delegate,
                                                    const std::string& placement) {
    if (Ads::isUnderWay())
        return false;
    report("gaeIdle_RWBtnClicked_", placement, "gaeIdle_AllRWBtnClicked");
    if (showVideo(delegate, placement) || showFallback(delegate, placement))
        return true;
    report("gaeIdle_AdShowFailed_", placement, "gaeIdle_AdShowAllFailed");
    return false;
}

bool ConditionalAdsManager::showFallback(const Asker& asker, const std::string& placement) {
    switch (static_cast<Fallback>(TagManager::getRWFallbackAdType())) {
    case Fallback::Interstitial:
        return showInterstitial(asker, placement);
    case Fallback::InterstitialOrOwnAd:
        if (showInterstitial(asker, placement))
            return true;
        [[fallthrough]];
    case Fallback::OwnAd:
        if (showOwnAd(asker, placement))
            return true;
        [[fallthrough]];
    case Fallback::Notice:
        showNotice();
    }
    return false;
}

bool ConditionalAdsManager::showVideo(const Asker& asker, const std::string& placement) {
    VideoAdsManager& videos = *VideoAdsManager::sharedManager();
    if (!videos.isVideoAdsAvailable())
        return false;
    videoAsker = asker;
    GameApplication::sharedApplication()->adPlacement = placement;
    videos.showVideoAds(this);
    report("gaeIdle_RWAdShow_", placement, "gaeIdle_RWAllAdShow");
    return true;
}

bool ConditionalAdsManager::showInterstitial(const Asker& asker, const std::string& placement) {
    InterStitialAdsManager& interstitials = *InterStitialAdsManager::sharedManager();
    if (!interstitials.isAdsAvailable())
        return false;
    interstitialAsker = asker;
    interstitials.showAds(this);
    report("gaeIdle_RWIntAdShow_", placement, "gaeIdle_RWIntAllAdShow");
    return true;
}

bool ConditionalAdsManager::showOwnAd(const Asker& asker, const std::string& placement) {
    GameApplication& application = *GameApplication::sharedApplication();
    // The ad's opening report names this placement.
    const std::string placementBefore = std::exchange(application.adPlacement, placement);
    if (!openOwnAd(this)) {
        application.adPlacement = placementBefore;
        return false;
    }
    ownAdAsker = asker;
    application.ownAdShown = true;
    report("gaeIdle_OwnAdShow_", placement, "gaeIdle_OwnAllAdShow");
    return true;
}

void ConditionalAdsManager::showNotice() {
    Node* const hud = GameApplication::sharedApplication()->hud;
    if (!hud)
        return;
    const Layout layout(*hud);
    const auto label = layout.text(kNotice, "Video is not available right now.");
    label->setShadow(kBlack, kNoticeShadow, 0);
    label->run(act::sequence({
        act::easeOut(act::moveBy(kRiseSeconds, kNoticeRise * layout.unit()), kRiseEase),
        act::fadeOut(kFadeSeconds),
        act::removeSelf(),
    }));
}

void ConditionalAdsManager::provideContentForViewAdd(const std::string& text) {
    handOver(videoAsker, text);
}

void ConditionalAdsManager::provideContentForIntAd() {
    Settings::setBool(SettingsKeys::kIsAdWatchCompleted, true);
    handOver(interstitialAsker, "interstitial");
}

void ConditionalAdsManager::provideContentForOwnAdPanel(const std::string& /*text*/) {
    handOver(ownAdAsker, "ownadid");
}
