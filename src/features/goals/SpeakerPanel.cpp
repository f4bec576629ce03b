#include "features/goals/SpeakerPanel.h"

#include "core/GameApplication.h"
#include "data/Goal.h"
#include "engine/nodes/Skeleton.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "engine/tree/Action.h"
#include "engine/tree/Random.h"
#include "mine/ControlNode.h"
#include "mine/MineParts.h"
#include "mine/hud/GameHud.h"
#include "mine/hud/IdleScoreBar.h"
#include "services/KALONetworking.h"
#include "services/ReportNames.h"
#include "ui/Layout.h"
#include "ui/Objects.h"

#include <algorithm>

namespace {

constexpr Vec2 kMiddle{0.5f, 0.5f};
constexpr int kBackdropOpacity = 178;

constexpr Size kUsualBoxSize{580, 240};
constexpr Vec2 kBoxShift{0, 280};
constexpr Size kTextMargins{180, 60};
constexpr TextSpot kText{.fontSize = 28, .color = kBlack};

constexpr int kSpeaker = 7309, kWaysToTalk = 4, kVoices = 3;
constexpr Vec2 kFeetShift{0, -500};
constexpr float kLowestFeet = -110; // from the panel's lower edge: a low window still shows face and lamp
constexpr float kSpeakerScale = 0.65f;
constexpr int kSpeakerZ = -1;

// The box pops up through these scales, and vanishes through them in reverse.
constexpr float kTiny = 0.1f, kLarge = 1.075f, kSmall = 0.9f;
constexpr float kBeatSeconds = 0.1f;

constexpr int kWelcomeGoal = 1;

ActionPtr pop(float first, float second, float last) {
    return act::sequence({act::scaleTo(kBeatSeconds, first * deviceScale()),
                          act::scaleTo(kBeatSeconds, second * deviceScale()),
                          act::scaleTo(2 * kBeatSeconds, last * deviceScale())});
}

// While the speaker is there, the swipe hint would lie on him, and the tap that closes him would remove the
// hint unread.
void holdSwipeHint(bool isHeld) {
    if (GameHud* const hud = GameHud::sharedManager())
        hud->holdSwipeAnimation(isHeld);
}

} // namespace

bool SpeakerPanel::init(const std::string& text) {
    if (!initWithTouch())
        return false;
    setName("speakerPanel");
    loadBackgroundColor();
    backdropLayer->setOpacity(kBackdropOpacity);
    loadSpeech(text);
    loadSpeaker();
    holdSwipeHint(true);
    return true;
}

void SpeakerPanel::removeFromParentAndCleanup(bool cleanup) {
    holdSwipeHint(false);
    StorePanel::removeFromParentAndCleanup(cleanup);
}

void SpeakerPanel::loadSpeech(const std::string& text) {
    const auto box =
        add(MineParts::createGround(Folders::kReplaceStoreMessege + "speech-box.png", kUsualBoxSize));
    const Size size = box->contentSize();
    TextSpot spot = kText;
    spot.box = {size.width - kTextMargins.width, size.height - kTextMargins.height};
    if (!box->texture())
        spot.color = kWhite;
    Layout(*box, Layout::Units::Own).text(spot, text);

    const Vec2 place = Layout(*this).point(kMiddle, kBoxShift);
    const float highest = panelSize.height - IdleScoreBar::height() - size.height / 2 * deviceScale();
    box->setPosition(place.x, std::min(place.y, highest));
    box->setScale(kTiny * deviceScale());
    box->run(pop(kLarge, kSmall, 1));
    speechBox = box;
}

void SpeakerPanel::loadSpeaker() {
    Audio::playEffect(Folders::kReplaceSound + "wizard-" + std::to_string(Random::between(1, kVoices)) +
                      ".mp3");
    const auto speaker =
        add(Objects::loadSkeleton(Folders::kReplaceSkeletalAnimationIdleGame, kSpeaker), kSpeakerZ);
    if (!speaker)
        return;
    const float scale = kSpeakerScale * deviceScale();
    speaker->setScale(-scale, scale);
    speaker->play(std::to_string(Random::between(1, kWaysToTalk)), true);
    const float lower =
        GameApplication::getUserDomain() == "A" ? 0 : speaker->contentSize().width / 2 * scale;
    const Vec2 feet = Layout(*this).point(kMiddle, kFeetShift);
    speaker->setPosition(feet.x, std::max(feet.y - lower, kLowestFeet * deviceScale()));
}

// The mine's joystick lies above this panel and gets the same touch.
bool SpeakerPanel::onTouchBegan(const Touch& touch) {
    if (ControlNode* const mine = ControlNode::sharedManager())
        mine->spendTap(touch);
    return true;
}

void SpeakerPanel::onTouchEnded(const Touch&) {
    if (!std::exchange(isDisappearing, true))
        disAppearAnimation();
}

void SpeakerPanel::disAppearAnimation() {
    speechBox->stopActions();
    speechBox->run(act::sequence({pop(kSmall, kLarge, kTiny), act::call([this] { closeAfterDisappear(); })}));
}

void SpeakerPanel::closeAfterDisappear() {
    Goal& goals = *Goal::sharedManager();
    if (!goals.currentGoal.empty() && goals.currentGoal.front()->goalInfo->goalId == kWelcomeGoal)
        KALONetworking::getInstance()->sendUserActivity(Activities::kWelcomeOkTap);
    removeFromParent();
    goals.setAnimation();
}
