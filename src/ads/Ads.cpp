#include "ads/Ads.h"

#include "ads/AdMobController.h"
#include "ads/AppTrackingManager.h"
#include "ads/ConditionalAdsManager.h"
#include "ads/InterStitialAdsManager.h"
#include "ads/VideoAdsManager.h"
#include "ads/networks/AdSdks.h"
#include "ads/promo/AdsManager.h"
#include "core/GameApplication.h"
#include "core/Numbers.h"
#include "core/TagManager.h"
#include "engine/system/Settings.h"
#include "engine/tree/Action.h"
#include "services/Analytics.h"
#include "services/KALONetworking.h"
#include "services/KALOTenjinManager.h"
#include "services/ReportValues.h"

namespace {

constexpr char kShowTimer[] = "ad under way"; // a timer of the HUD
constexpr float kLongestWaitForClose = 3;

Node* hud() {
    return GameApplication::sharedApplication()->hud;
}

// Shows videos for the panels in ui/, which must not include headers of ads/.
class KitVideos : public Tracked, public RewardedVideo {
public:
    bool isVideoAdsAvailable() override { return VideoAdsManager::sharedManager()->isVideoAdsAvailable(); }
    bool isAdUnderWay() override { return Ads::isUnderWay(); }
    void showVideoAds(Weak<VideoAdsDelegate> delegate) override {
        VideoAdsManager::sharedManager()->showVideoAds(delegate);
    }
};

void report(decltype(&KALONetworking::sendUserAdStatus) send, Ads::Stage stage, const std::string& source) {
    using enum Ads::Stage;
    constexpr int kCross = 0, kClick = 0; // neither is tracked
    (KALONetworking::getInstance()->*send)(stage == RequestSent, stage == LoadComplete, stage == LoadFailed,
                                           stage == Shown, kCross, kClick, stage == ShowComplete, source);
}

} // namespace

void Ads::install() {
    AdSdks::init();
    VideoAdsManager::init();
    InterStitialAdsManager::init();
    AdsManager::init();
    ConditionalAdsManager::sharedManager()->init();
    AppTrackingManager::sharedManager()->init();
    AdMobController::sharedManager(); // must listen before the remote settings first arrive
    static const auto& videos = *new auto(std::make_shared<KitVideos>());
    RewardedVideo::install(videos);
}

void Ads::startAtOnce() {
    if (std::exchange(GameApplication::sharedApplication()->adsStarted, true))
        return;
    VideoAdsManager::sharedManager()->start();
    VideoAdsManager::sharedManager()->loadFirstAd();
    InterStitialAdsManager::sharedManager()->initDependencyAds();
    InterStitialAdsManager::sharedManager()->loadAds();
}

bool Ads::isUnderWay() {
    return GameApplication::sharedApplication()->ownAdVideoPlaying || (hud() && hud()->isPending(kShowTimer));
}

void Ads::showInterstitial(const Occasion& occasion) {
    InterStitialAdsManager& ads = *InterStitialAdsManager::sharedManager();
    if (isUnderWay() || !ads.isAdsAvailable())
        return;
    if (occasion.source)
        ads.adSource = occasion.source;
    if (occasion.eventBefore)
        sendPlainEvent(occasion.eventBefore);
    ads.showAds();
    sendPlainEvent(occasion.event);
}

void Ads::noteShow() {
    if (hud())
        hud()->once(kShowTimer, kLongestWaitForClose, [] {});
}

void Ads::noteReturn() {
    if (!hud() || !hud()->isPending(kShowTimer))
        return;
    noteEnd();
    noteShow();
}

void Ads::noteEnd() {
    if (hud())
        hud()->cancel(kShowTimer);
}

void Ads::reportVideo(Stage stage, const std::string& source) {
    report(&KALONetworking::sendUserAdStatus, stage, source);
}

void Ads::reportInterstitial(Stage stage, const std::string& source) {
    report(&KALONetworking::sendUserIntAdStatus, stage, source);
}

void Ads::sendEventWithLevel(const std::string& name, int value) {
    KALOFirebaseManager::sharedManager()->sendAnalyticsEvent(
        name, std::to_string(ReportValues::playerLevel()), std::to_string(ReportValues::sessionSeconds()),
        value);
}

void Ads::count(const char* key) {
    Settings::setInt(key, Numbers::sum(Settings::getInt(key), 1));
}

void Ads::countImpression() {
    if (TagManager::getIsTenjinEnabled() == 1)
        KALOTenjinManager::sharedManager()->incrementConversionValueForImpression();
}

void Ads::after(float seconds, std::function<void()> work) {
    // An action, since `once` does nothing while another timer of the same name is pending.
    if (hud())
        hud()->run(act::sequence({act::delay(seconds), act::call(std::move(work))}));
}
