#include "balljump/run/RevivePanel.h"

#include "ads/Ads.h"
#include "balljump/JumpScreen.h"
#include "balljump/NativeInterface.h"
#include "balljump/Universal.h"
#include "balljump/run/JumpGameScene.h"
#include "engine/nodes/Progress.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/Action.h"
#include "engine/tree/Input.h"

namespace {

constexpr Folder kFolder = Folders::kImagesMiniGameHopTrioRevive;
constexpr Size kRoom{640, 720};

constexpr TextSpot kScore{.fontSize = 60, .shift = {0, 275}};
constexpr TextSpot kBest{.fontSize = 45, .shift = {0, 200}};

constexpr PictureSpot kRing{kFolder, "revive-btn-progress-bar-back.png", {0.5f, 0.5f}, {0, -50}};
constexpr PictureSpot kHeart{kFolder, "btn-revive.png", kRing.at, kRing.shift};
constexpr TextSpot kOffer{.fontSize = 33, .shift = {0, 140}};
constexpr Blink kHeartbeat{0, 0.3f, 100};
constexpr float kCountdownSeconds = 6;

constexpr Vec2 kSkipShift{0, 75}; // from the middle of the lower edge
constexpr TextSpot kSkip{.fontSize = 40};
constexpr float kSkipSeconds = 4.5f;

} // namespace

bool RevivePanel::init(JumpGameScene& run) {
    if (!initWithTouch())
        return false;
    TapRuns::rest();
    scene = &run;
    JumpScreen::loadDimmedScenery(*this);
    field = addField(kRoom);
    const Layout layout(*field, Layout::Units::Own);
    layout.text(kScore, "SCORE: " + std::to_string(run.state.score))->setBold(true);
    layout.text(kBest, "BEST: " + std::to_string(Universal::getHighScore()))->setBold(true);
    loadProgressTimer();
    once("loadSkipButton", kSkipSeconds, [this] { loadSkipButton(); });
    JumpScreen::open(*this, "JumpRevivePanel");
    return true;
}

void RevivePanel::loadProgressTimer() {
    const Layout layout(*field, Layout::Units::Own);
    layout.text(kOffer, "Watch a video to revive");
    layout.button(kRing, [this](MenuItem&) { viewAnAd(); })->setName("btnRevive");

    // The ring ends the run even when its picture is missing.
    const auto picture = Sprite::create();
    picture->setPicture(kFolder + "revive-btn-progress-bar-front.png");
    ring = field->add(Progress::create(picture, Progress::Kind::CounterClockwise));
    ring->setPosition(layout.point(kRing.at, kRing.shift));
    ring->setPercentage(100);
    ring->run(act::sequence({act::progressTo(kCountdownSeconds, 0), act::call([this] { scene->end(); })}));

    if (const auto heart = layout.picture(kHeart))
        startBlinking(*heart, kHeartbeat);
}

void RevivePanel::loadSkipButton() {
    auto button = createButton(Folders::kReplaceButton + "btn-rect-cir-transparent.png");
    if (button->normalPicture())
        Layout(*button, Layout::Units::Own).text(kSkip, "Skip")->setBold(true);
    else
        button = createTextButton("Skip", kSkip.fontSize);
    button->setCallback([this](MenuItem&) {
        if (!Ads::isUnderWay())
            scene->end();
    });
    field->add(Menu::create({button}))
        ->setPosition(Layout(*field, Layout::Units::Own).point({0.5f, 0}, kSkipShift));
}

void RevivePanel::viewAnAd() {
    ring->stopActions();
    ConditionalAdsManager::sharedManager()->showConditionalVideoAds(this, "HTXRevive");
}

void RevivePanel::provideContentForConditionalAd(const std::string&) {
    NativeInterface::playSound(NativeInterface::Sound::Click);
    if (!RewardedVideo::takeReward())
        return scene->end();
    removeFromParent();
    scene->revive();
}
