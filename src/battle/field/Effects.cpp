#include "battle/field/Effects.h"

#include "core/Folders.h"
#include "engine/tree/Random.h"
#include "ui/FighterAnimation.h"
#include "ui/Objects.h"

namespace {

constexpr int kHits[] = {8331, 8332, 8333, 8337};
constexpr int kDeathPuff = 8202, kAura = 7557;
constexpr int kElimination = 6309, kEliminationSequence = 4;

constexpr float kLongestEffectSeconds = 1.8f;
constexpr char kOverdueTimer[] = "overdue";

constexpr Folder kOthers = Folders::kReplaceSkeletalAnimationOther;

std::shared_ptr<FighterAnimation> play(int effectId, int age, bool wander, const std::string& folder) {
    auto effect = FighterAnimation::create(effectId, age, wander, folder);
    effect->startNewAnimation(0);
    Effects::endAtLatest(*effect, kLongestEffectSeconds);
    return effect;
}

std::shared_ptr<OneTimeAnimation> playOnce(int effectId, int sequence) {
    auto effect = OneTimeAnimation::create(effectId, Objects::kYoung, false, kOthers);
    effect->startNewAnimation(sequence);
    return effect;
}

std::string powerFolder(int effectId) {
    return Folders::kReplaceSkeletalAnimationPower + (std::to_string(effectId) + "/");
}

} // namespace

int Effects::drawHit() {
    return kHits[Random::below(std::size(kHits))];
}

std::shared_ptr<FighterAnimation> Effects::createGlow(int effectId) {
    auto effect = play(effectId, Objects::kAdult, true, powerFolder(effectId));
    effect->addBlendMode();
    return effect;
}

std::shared_ptr<FighterAnimation> Effects::createPower(int skillId) {
    return play(skillId, Objects::kAdult, false, powerFolder(skillId));
}

std::shared_ptr<FighterAnimation> Effects::createDeathPuff() {
    return play(kDeathPuff, Objects::kYoung, false, kOthers);
}

std::shared_ptr<OneTimeAnimation> Effects::createElimination() {
    return playOnce(kElimination, kEliminationSequence);
}

std::shared_ptr<OneTimeAnimation> Effects::createAura() {
    return playOnce(kAura, 0);
}

void Effects::endAtLatest(FighterAnimation& figure, float seconds) {
    stopWaiting(figure);
    figure.once(kOverdueTimer, seconds, [&figure] {
        Log::once("Figure " + std::to_string(figure.productId) + " does not end its sequence " +
                  std::to_string(figure.currentSequence));
        figure.callNextSequence();
    });
}

void Effects::stopWaiting(FighterAnimation& figure) {
    figure.cancel(kOverdueTimer);
}
