#include "mine/builder/Human.h"

#include "core/GameApplication.h"
#include "data/Goal.h"
#include "data/IdleItemData.h"
#include "data/IdleResources.h"
#include "engine/nodes/Skeleton.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "engine/tree/Action.h"
#include "engine/tree/Input.h"
#include "engine/tree/Random.h"
#include "mine/ControlNode.h"
#include "mine/MineBooks.h"
#include "mine/hud/IdleScoreBar.h"
#include "mine/shaft/ProductionCell.h"
#include "ui/Layout.h"
#include "ui/Objects.h"

namespace {

constexpr Size kSize{70, 140};
constexpr float kBodyScale = 0.15f;
constexpr TextSpot kLoadText{.fontSize = 30, .at = {}, .shift = {0, -15}, .outline = 2}; // under his feet
// The lowest bar, in his basket; each further one covers half of the one below.
constexpr PictureSpot kBar{Folders::kImagesIdleGameHumanCircle, "coin-bar.png", {}, {-38, 50}};

// By `Human::State`: what plays while he carries nothing, and while he carries a load.
struct Animations {
    const char *empty, *loaded;
};
constexpr Animations kAnimations[] = {{"1", "2"}, {"3", "4"}, {"2", "2"}};

constexpr float kReachSeconds = 0.3f, kTakeSeconds = 0.1f;
constexpr Vec2 kFlightStart{0, 20}; // from his feet

namespace reward {
constexpr int kSkeleton = 7757;
constexpr Vec2 kPlace{0, 110}; // in the body's units
constexpr float kScale = 0.12f;
constexpr int kZ = 10;
constexpr int kTenthsOfIncome = 15;
const BigNumber kLeast = "13";
constexpr int kShortestWait = 20, kLongestWait = 49;
constexpr int kVoices = 3;
constexpr TextSpot kText{.fontSize = 30, .at = {}, .shift = {0, 100}, .z = 100, .color = {255, 255, 0}};
constexpr Vec2 kTextRise{0, 30};
constexpr float kTextSeconds = 1.5f;
} // namespace reward

} // namespace

bool Human::init(int rigId) {
    setContentSize(kSize * deviceScale());
    loadBody(rigId);
    loadLabel = Layout(*this).text(kLoadText, "");
    loadBars();
    barUnit = ClickerCalculation::division(MineBooks::storage().getWorkerCapacity(1), BuilderLoad::kMostBars);
    showLoad();
    setHumanAnimation(State::Standing);
    listenTouches({.began = [this](const Touch& touch) { return onTouchBegan(touch); }});
    return true;
}

void Human::loadBody(int rigId) {
    body = add(Node::create());
    body->setScale(kBodyScale * deviceScale());
    skeleton = body->add(Objects::loadSkeleton(Folders::kImagesHuman, rigId, "b"));
}

void Human::loadBars() {
    for (int i = 0; Weak<Sprite> & bar : bars) {
        bar = Layout(*this).picture(kBar);
        if (bar)
            bar->setY(bar->position().y + bar->scaledSize().height / 2 * i++);
    }
}

void Human::showLoad() {
    const int count = BuilderLoad::barsFor(load.inHand(), barUnit);
    for (int i = 0; Sprite * bar : bars)
        if (bar)
            bar->setVisible(i++ < count);
    loadLabel->setText(ClickerCalculation::getAbbreviationForValue(load.inHand()));
}

void Human::setHumanAnimation(State next) {
    if (std::exchange(state, next) == next || next == State::None || !skeleton)
        return;
    const Animations& choice = kAnimations[static_cast<int>(next)];
    skeleton->play(ClickerCalculation::isNumberZero(load.inHand()) ? choice.empty : choice.loaded, true);
}

void Human::setFacingRight(bool right) {
    const float mirror = right ? -1 : 1;
    setScale(mirror, 1);
    loadLabel->setScale(mirror, 1);
}

// -- collecting

void Human::startCollectCoin(int shaftPosition) {
    targetShaft = ControlNode::sharedManager()->cells.at(shaftPosition);
    once("reach", kReachSeconds, [this] { reachForBox(); });
}

void Human::reachForBox() {
    if (!ClickerCalculation::isNumberZero(targetShaft->boxAmount()))
        once("take", kTakeSeconds, [this] { takeBox(); });
}

void Human::takeBox() {
    setHumanAnimation(State::Collecting);
    // The load is stored before the box is emptied, so nothing is lost if the process is killed in between.
    const BigNumber taken = targetShaft->boxAmount();
    load.take(taken);
    targetShaft->takeFromBox(taken);
    showLoad();
    targetShaft->showCoinFlyToElevator(true);
    Goal::sharedManager()->checkGoalCompletion(Goal::BuilderCollected, "0", 1, true, true);
}

// -- delivering

void Human::giveResourceOnce() {
    load.startDelivery();
    showLoad();
    flyCoinsToCounter()->delegate = this;
}

void Human::removeAfterAnimation() {
    load.landDelivery();
    Goal::sharedManager()->checkGoalCompletion(Goal::BuilderDelivered, "0", 1, true, true);
}

Weak<ResourceFlyAnimation> Human::flyCoinsToCounter() {
    return IdleScoreBar::sharedManager()->flyCoinsToCounter(toWindow(kFlightStart * deviceScale()));
}

// -- the reward coin

void Human::showRewardCoin() {
    if (rewardCoin)
        return;
    rewardCoin = body->add(Node::create(), reward::kZ);
    rewardCoin->setPosition(reward::kPlace);
    rewardCoin->setScale(reward::kScale);
    if (const auto coin =
            Objects::loadSkeleton(Folders::kReplaceSkeletalAnimationIdleGame, reward::kSkeleton))
        rewardCoin->add(coin)->play("1", true);
}

// `body` is scaled down, so only a tiny area at his feet takes taps. A larger one would cover the creatures
// behind him.
bool Human::onTouchBegan(const Touch& touch) {
    const Size size = contentSize();
    if (!Rect{-size.width / 2, 0, size.width, size.height}.contains(body->fromWindow(touch.location)))
        return false;
    if (body->hasChild(rewardCoin))
        payReward();
    return true;
}

void Human::payReward() {
    using Big = ClickerCalculation;
    rewardCoin->removeFromParent();
    once("reward coin", Random::between(reward::kShortestWait, reward::kLongestWait),
         [this] { showRewardCoin(); });

    const BigNumber income = IdleScoreBar::sharedManager()->getIdleCashAmount();
    const BigNumber share =
        Big::division(Big::multiplication(income, std::to_string(reward::kTenthsOfIncome)), 10);
    const BigNumber amount = Big::isSmaller(share, reward::kLeast) ? reward::kLeast : share;
    IdleResources::sharedManager()->addResource(IdleResources::kCash, amount, true);

    const auto text = Layout(*this).text(reward::kText, "+" + Big::getAbbreviationForValue(amount));
    text->setScale(scaleX(), 1);
    text->run(act::sequence(
        {act::moveBy(reward::kTextSeconds, reward::kTextRise * deviceScale()), act::removeSelf()}));
    flyCoinsToCounter();
    const int voice = Random::between(1, reward::kVoices);
    Audio::playEffect(Folders::kReplaceSound + "tap-villagers-" + std::to_string(voice) + ".mp3");
}
