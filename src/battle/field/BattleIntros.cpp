#include "battle/field/BattleIntros.h"

#include "core/TagManager.h"
#include "engine/nodes/Skeleton.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/Action.h"
#include "ui/Layout.h"
#include "ui/Objects.h"
#include "ui/StorePanel.h"
#include "ui/WindowArea.h"

namespace {

constexpr int kIntroLayer = 10;

constexpr PictureSpot kClaws{Folders::kReplaceFight, "vs.png", {0.5f, 1}, {0, 100}, 1, 0.75f};
constexpr PictureSpot kSpark{Folders::kReplaceFight, "spark.png", {0.5f, 0.5f}, {0, -20}};
constexpr Vec2 kClawsLanding{0, 100}; // from the field's middle
constexpr float kDropSeconds = 0.3f, kGrowSeconds = 0.25f;
constexpr float kBeforeSpark = 0.1f, kSparkFadeSeconds = 0.15f, kFlickerSeconds = 0.25f;
constexpr Color kDimSpark{200, 200, 200};
constexpr int kFlickers = 2;
constexpr float kVersusSeconds = 2.4f;

constexpr int kBoss = 7637;
constexpr char kBossAnimation[] = "1";
constexpr float kBossWidth = 1080;
constexpr float kAfterBoss = 0.2f;

void endAfter(float seconds, Node& intro, std::function<void()> done) {
    intro.once("end", seconds, [&intro, done = std::move(done)] {
        intro.removeFromParent();
        done();
    });
}

ActionPtr sparkFlicker() {
    const auto brighten = [] { return act::tintTo(kFlickerSeconds, kWhite); };
    return act::sequence({
        act::delay(kDropSeconds + kGrowSeconds + kBeforeSpark),
        act::fadeIn(kSparkFadeSeconds),
        act::repeat(kFlickers, act::sequence({brighten(), act::tintTo(kFlickerSeconds, kDimSpark)})),
        brighten(),
    });
}

std::shared_ptr<Skeleton> createBoss() {
    if (TagManager::getBossBattleAnimationEnabled() == 1) {
        auto boss = Objects::loadSkeleton(Folders::kReplaceSkeletalAnimationIdleGame, kBoss);
        if (boss)
            boss->play(kBossAnimation, false);
        return boss;
    }
    auto unseen = StorePanel::loadSpineAnimation(kBoss, "a", kBossAnimation);
    if (unseen)
        unseen->setVisible(false);
    return unseen;
}

} // namespace

void BattleIntros::playVersus(Node& field, std::function<void()> done) {
    const auto intro = field.add(Node::create(), kIntroLayer);
    intro->setContentSize(field.contentSize());
    const Layout layout(*intro, Layout::Units::Own);
    if (const auto claws = layout.picture(kClaws))
        claws->run(act::sequence({act::moveTo(kDropSeconds, layout.point({0.5f, 0.5f}, kClawsLanding)),
                                  act::scaleTo(kGrowSeconds, 1)}));
    if (const auto spark = layout.picture(kSpark)) {
        spark->setOpacity(0);
        spark->setColor(kDimSpark);
        spark->run(sparkFlicker());
    }
    endAfter(kVersusSeconds, *intro, std::move(done));
}

void BattleIntros::playBoss(Node& field, std::function<void()> done) {
    const auto boss = field.add(createBoss(), kIntroLayer);
    if (!boss)
        return done();
    const Rect window = windowIn(field);
    boss->setScale(window.width / kBossWidth);
    boss->setPosition(window.center().x, window.y);
    boss->setCompletion([done = std::move(done)](Skeleton& ended) {
        ended.clear(); // the unseen boss repeats its animation, and would call this again
        endAfter(kAfterBoss, ended, done);
    });
}
