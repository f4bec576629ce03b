#include "ads/promo/OwnAdPanel.h"

#include "ads/VideoAdsManager.h"
#include "ads/promo/AdsManager.h"
#include "ads/promo/DownloadBar.h"
#include "ads/promo/PromoReports.h"
#include "core/GameApplication.h"
#include "core/KALOApplicationWrapper.h"
#include "core/SettingsKeys.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "engine/system/Files.h"
#include "engine/system/Settings.h"
#include "engine/tree/Input.h"
#include "engine/tree/Screen.h"
#include "engine/video/VideoView.h"
#include "services/KALONetworking.h"
#include "ui/Layout.h"

#include <algorithm>

namespace {

// The film fills the upper half except for a strip at the top; the bar stands in the lower half.
constexpr float kHeadHeight = 100, kFilmAboveMiddle = 10;
constexpr float kBarBelowMiddle = 40, kBarAboveBottom = 10;
constexpr int kContentLayer = 1;

// The plate of the countdown, on which the cross appears later.
constexpr PictureSpot kTimerPlate{Folders::kReplaceAdmob, "time-label-bar.png", {1, 1}, {-50, -40}, 3};
constexpr TextSpot kTimer{
    .fontSize = 24, .at = kTimerPlate.at, .shift = kTimerPlate.shift, .z = 3, .color = kBlack};
constexpr char kCross[] = "ads-cross-btn.png";
constexpr int kCrossLayer = 4;

constexpr char kCountdown[] = "countDownTime";
constexpr char kSpareTune[] = "fight-music-background.mp3";

std::string videoFile(int id) {
    return Folders::kReplaceVideoAds + std::to_string(id) + ".mp4";
}

std::string askPlacement() {
    return PromoReports::isOnline() ? "OwnAdOn_MZK" : "OwnAdOff_MZK";
}

void sendEvent(const std::string& stem) {
    PromoReports::sendWithLevel(stem + (PromoReports::isOnline() ? "Online" : "Offline"));
}

} // namespace

bool OwnAdPanel::init() {
    if (!initWithSmallWindow() || application->ownAdVideoPlaying || !loadAdsData())
        return false;
    coverMainScreen();
    loadBackgroundColor();
    backdropLayer->setColor(kWhite);
    backdropLayer->setOpacity(255);
    loadVideoPlayer();
    loadDownloadBar();
    loadTimerLabel();
    every(kCountdown, 1, [this] { countDownTime(); });
    listenKeys([](KeyEvent& key) { key.stopped = true; }); // keeps the back key from closing hidden screens
    reportOpening();
    return true;
}

bool OwnAdPanel::loadAdsData() {
    const AdsManager& siblings = *AdsManager::sharedManager();
    if (siblings.rewardAdsList.empty())
        return false;
    const PromoRecord& record = siblings.rewardAdsList[siblings.currentCrossPromoIndex];
    packageId = record.packageId;
    unit = CrossPromoUnit::create(record);
    if (!unit.isKnownTitle)
        Log::once("The own ad shows the default sibling for " + packageId);
    return true;
}

void OwnAdPanel::loadVideoPlayer() {
    const Layout layout(*this);
    const Size size{panelSize.width, panelSize.height / 2 - kHeadHeight * layout.unit()};
    videoPlayer = add(VideoView::create(size), kContentLayer);
    videoPlayer->setPosition(layout.point({0, 0.5f}, {0, kFilmAboveMiddle}));
    videoPlayer->setListener([this](VideoView::Event event) {
        if (event == VideoView::Event::Completed)
            videoPlayer->play(videoFile(unit.logoVideoId), true);
    });
    videoPlayer->play(videoFile(unit.videoId), false);
}

void OwnAdPanel::loadDownloadBar() {
    const Layout layout(*this);
    const bool isInstalled = KALOApplicationWrapper::isGameInstalledWithPackageName(packageId);
    downloadBar = add(DownloadBar::create(unit, isInstalled, [this] { PlayNowCallBack(); }), kContentLayer);
    const Vec2 highest = layout.point({0.5f, 0.5f}, {0, -kBarBelowMiddle});
    const float room = highest.y - kBarAboveBottom * layout.unit();
    downloadBar->setScale(std::min(unitToFit(DownloadBar::kSize), room / DownloadBar::kSize.height));
    downloadBar->setPosition(highest - Vec2{0, (room - downloadBar->scaledSize().height) / 2});
}

void OwnAdPanel::loadTimerLabel() {
    const Layout layout(*this);
    layout.picture(kTimerPlate);
    timerLabel = layout.text(kTimer, std::to_string(remainingSeconds));
    loadCrossButton(Folders::kReplaceAdmob + kCross);
    crossMenu->setPosition(timerLabel->position());
    crossMenu->setZ(kCrossLayer);
    crossMenu->setVisible(false);
}

void OwnAdPanel::reportOpening() {
    PromoReports::sendForGame("gView_", askPlacement(), packageId);
    sendEvent("gaeCrossPromoClicked");
    ++KALONetworking::getInstance()->crossPromoAdShowCount;
    PromoReports::open({.source = application->adPlacement,
                        .panel = "CrossPromo",
                        .packageId = unit.packageId,
                        .adType = std::to_string(unit.reportNumber)});
}

void OwnAdPanel::enteredScene() {
    application->ownAdVideoPlaying = true;
    Audio::pauseMusic();
    soundId = Audio::playEffect(
        Files::exists(unit.soundPath) ? unit.soundPath : Folders::kReplaceSoundFight + kSpareTune, true);
}

void OwnAdPanel::leftScene() {
    Audio::stopEffect(soundId);
    Audio::resumeMusic();
    application->ownAdVideoPlaying = false;
}

// Every number is shown for a second, even the 0.
void OwnAdPanel::countDownTime() {
    if (remainingSeconds > 0)
        return timerLabel->setText(std::to_string(--remainingSeconds));
    cancel(kCountdown);
    state = State::Finished;
    timerLabel->setVisible(false);
    crossMenu->setVisible(true);
    downloadBar->highlightButton();
}

void OwnAdPanel::PlayNowCallBack() {
    AdsManager::openURLAds(packageId, askPlacement());
    sendEvent("gaeCrossPromoStoreOpen");
}

void OwnAdPanel::removeFromParentAndCleanup(bool cleanup) {
    if (state != State::Finished)
        return;
    state = State::Closed;
    StorePanel::removeFromParentAndCleanup(cleanup);
    complete();
}

void OwnAdPanel::complete() {
    Settings::setBool(SettingsKeys::kIsAdWatchCompleted, true);
    application->ownAdShown = true;
    sendEvent("gaeCrossPromoShowCompleted");
    PromoReports::sendStage(PromoReports::Stage::ShowComplete);
    // Posted without an owner, since the panel is gone when the task runs.
    MainThread::post([receiver = delegate] {
        if (const auto alive = receiver.lock())
            alive->provideContentForOwnAdPanel("Rewarded Ad");
    });
    VideoAdsManager::sharedManager()->restartAdLoad();
    AdsManager::sharedManager()->setCurrentCrossPromoIndex();
}
