#include "ui/ProductBody.h"

#include "core/Folders.h"
#include "core/GameApplication.h"
#include "core/Numbers.h"
#include "data/records/DBProductJoint.h"
#include "engine/draw/Texture.h"
#include "engine/nodes/Skeleton.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Files.h"
#include "engine/tree/Action.h"
#include "engine/tree/Input.h"
#include "ui/Objects.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <iterator>
#include <utility>

namespace {

constexpr int kSubstitute = 2808; // for a creature without a rig

struct AgeLook {
    const char* suffix; // of the files; its first letter is the rig's age
    float skeletonScale;
};
constexpr AgeLook kAges[] = {{"ay", 0.46f}, {"a", 0.44f},  {"ax", 0.46f}, {"ay", 0.46f}, {"b", 0.46f},
                             {"bx", 0.46f}, {"by", 0.46f}, {"c", 0.5f},   {"cx", 0.46f}, {"cy", 0.46f}};

const AgeLook& ageLook(int level) {
    return kAges[level >= 1 && level <= 9 ? level : 0];
}

// An effect without a rig stays unseen for this long and then ends, as somebody may be waiting for it.
constexpr float kUnseenSeconds = 0.5f;

constexpr float kPercentOfPixels = 50; // at this scale a rig's lengths are pixels of its pictures

constexpr int kSkeletonLayer = 10;
constexpr int kShadowLayer = -100;
constexpr Vec2 kShadowPlace{7, 3};
constexpr float kShadowScale = 0.4f;

// Figures that keep their sequence while they pause; all others rest.
constexpr int kFirstWalker = 9902, kLastWalker = 9959;
constexpr int kRestingSequence = 1;

// A body that has walked out of this width (design points) turns back when a new sequence starts.
constexpr float kWanderWidth = 128;
constexpr float kRestingWander = 3; // times that width in the resting sequence

// After a pause, a sequence with this number or a higher one counts as ended.
constexpr int kFirstBattleState = 101;

constexpr char kTimer[] = "rig";

std::string creatureFolder(int productId) {
    return Folders::kReplaceSkeletalAnimationAnimal + (std::to_string(productId) + "/");
}

std::string firstExisting(std::initializer_list<std::string> files) {
    const auto file = std::find_if(files.begin(), files.end(), Files::exists);
    return file == files.end() ? "" : *file;
}

// The file with the picture of a figure's parts, and the one that lists their frames; empty if missing.
struct PartSheet {
    std::string picture, list;
};

// A downloaded picture is preferred to the app's own one, but the app's own list to a downloaded one.
PartSheet findPartSheet(const std::string& folder, int productId, const std::string& suffix) {
    const std::string id = std::to_string(productId);
    const std::string own = folder + id + suffix;
    const std::string downloaded = GameApplication::documentDirectoryForProduct(productId) + "/" + id;
    const PartSheet sheet{
        firstExisting({downloaded + suffix + ".png", downloaded + suffix + "-hd.png", own + ".png"}),
        firstExisting(
            {own + ".plist", downloaded + suffix[0] + "-hd.plist", downloaded + suffix[0] + ".plist"}),
    };
    if (sheet.picture.empty())
        Log::once("Missing picture: " + own + ".png");
    if (sheet.list.empty())
        std::puts("no plist found - can't get parts rect");
    return sheet;
}

// The turn from one pose to the next: the short way round, or the long one where the next pose asks for it.
float turnTowards(const ProductAnimationFrame& from, const ProductAnimationFrame& to) {
    const float plain = to.rotation - from.rotation;
    const float otherWay = plain >= 0 ? plain - 360 : plain + 360;
    const bool isPlainLong = std::abs(plain) > 180;
    return isPlainLong == to.longWay ? plain : otherWay;
}

float between(float from, float to, float share) {
    return from + (to - from) * share;
}

} // namespace

std::shared_ptr<ProductBody> ProductBody::create(int productId, int level, bool wander) {
    return makeNode<ProductBody>(productId, level, wander);
}

std::shared_ptr<ProductBody> ProductBody::create(int productId, int level, bool wander,
                                                 const std::string& folder) {
    return makeNode<ProductBody>(productId, level, wander, folder);
}

bool ProductBody::init(int id, int ageLevel, bool wander) {
    return init(id, ageLevel, wander, creatureFolder(id));
}

bool ProductBody::init(int id, int ageLevel, bool wander, const std::string& folder) {
    if (!Node::init())
        return false;
    productId = id;
    level = ageLevel;
    wanderEnabled = wander;
    assetFolder = folder;
    constructBodyWithLevel();
    return true;
}

void ProductBody::constructBodyWithLevel() {
    if (constructSkeleton())
        return;
    const std::string age(1, ageLook(level).suffix[0]);
    joints = DBProductJoint::readJointData(productId, age);
    if (!joints)
        Log::once("Figure " + std::to_string(productId) + age + " has no rig");
    if (!joints && assetFolder == creatureFolder(productId)) {
        productId = kSubstitute;
        assetFolder = creatureFolder(kSubstitute);
        joints = DBProductJoint::readJointData(productId, age);
    }
    if (!joints)
        return;
    animation = DBProductJoint::readAnimData(productId, age);
    partScale = Numbers::toFloat(joints->c1, 100) / kPercentOfPixels;
    constructParts(age);
}

void ProductBody::constructParts(const std::string& age) {
    const PartSheet sheet = findPartSheet(assetFolder, productId, ageLook(level).suffix);
    const auto texture = sheet.picture.empty() || sheet.list.empty() ? nullptr : Texture::load(sheet.picture);
    std::vector<std::shared_ptr<Sprite>> made;
    for (const PartJoint& joint : joints->parts) {
        const std::string frame = age + std::to_string(made.size() + 1) + ".png";
        made.push_back(texture
                           ? Sprite::create(texture, GameApplication::getRectForPngImage(sheet.list, frame))
                           : Sprite::create());
        made.back()->setAnchor({joint.anchorX, joint.anchorY});
    }
    parts.assign(made.begin(), made.end());
    // A part may be listed before the one that it hangs on.
    for (std::size_t i = 0; i < made.size(); ++i) {
        const PartJoint& joint = joints->parts[i];
        made[i]->setPosition(pointFromParent(joint.x, joint.y, joint.parent));
        if (joint.parent < 0)
            add(made[i], joint.z);
        else
            made[joint.parent]->add(made[i], joint.z - joints->parts[joint.parent].z);
    }
}

bool ProductBody::constructSkeleton() {
    const std::string stem = assetFolder + std::to_string(productId);
    if (!Files::exists(stem + "b.skel"))
        return false;
    // The adult's skeleton stands in for an age that has none of its own.
    const std::string ownAge = stem + ageLook(level).suffix[0];
    const std::string file = Files::exists(ownAge + ".skel") ? ownAge : stem + "b";
    auto figure = Skeleton::create(file + ".skel", file + ".atlas");
    if (!figure)
        return false;
    figure->setScale(ageLook(level).skeletonScale);
    figure->setCompletion([this](Skeleton&) { callNextSequence(); });
    figure->play("1", false);
    skeleton = add(figure, kSkeletonLayer);
    return true;
}

Vec2 ProductBody::pointFromParent(float x, float y, int parent) const {
    const Vec2 point{x * partScale, y * partScale};
    if (parent < 0)
        return point;
    const Size size = parts[parent]->contentSize();
    const Vec2 anchor = parts[parent]->anchor();
    return point + Vec2{anchor.x * size.width, anchor.y * size.height};
}

void ProductBody::startNewAnimation(int sequence) {
    repeatCount = sequence == currentSequence ? repeatCount + 1 : 0;
    currentSequence = sequence;
    if (skeleton) {
        currentSequence = 1;
        return skeleton->play("1", false);
    }
    if (!joints)
        return once(kTimer, kUnseenSeconds, [this] { callNextSequence(); });
    if (sequence < 0 || sequence >= static_cast<int>(animation->sequences.size()))
        return;

    if (repeatCount == 0)
        prepare(sequence);
    elapsed = 0;
    showPoses();
    stopActions();
    run(walk);
    // A sequence that starts while another one is ending takes over its timer.
    if (!std::exchange(isEnding, false) && !parts.empty())
        eachFrame(kTimer, [this](float seconds) { advance(seconds); });
}

void ProductBody::prepare(int sequence) {
    playing = sequence;
    secondsPerFrame = animationSpeed / frameRate;
    const ProductAnimation::Sequence& movement = animation->sequences[playing];
    length = 0;
    for (std::size_t i = 0; i < std::min(parts.size(), movement.parts.size()); ++i)
        if (const auto& poses = movement.parts[i]; poses.size() > 1)
            length = std::max(length, static_cast<float>(movement.frames - poses.front().frame));
    walk = nullptr;
    if (movement.distance >= 1 && wanderEnabled)
        prepareWalk(movement.frames, movement.distance);
}

void ProductBody::advance(float seconds) {
    elapsed += secondsPerFrame > 0 ? seconds / secondsPerFrame : length;
    showPoses();
    if (elapsed < length)
        return;

    const float leftOver = (elapsed - length) * secondsPerFrame;
    isEnding = true;
    callNextSequence();
    if (std::exchange(isEnding, false))
        return cancel(kTimer);
    // What is left of the frame belongs to the next sequence, or a loop would stumble at each round.
    if (elapsed == 0 && !isPaused && secondsPerFrame > 0 && length > 0) {
        elapsed = std::fmod(leftOver / secondsPerFrame, length);
        showPoses();
    }
}

void ProductBody::showPoses() {
    for (std::size_t i = 0; i < parts.size(); ++i)
        showPose(static_cast<int>(i), std::min(elapsed, length));
}

// A part moves from pose to pose and, after the last one, back to its first.
void ProductBody::showPose(int part, float frames) {
    const auto& sequence = animation->sequences[playing];
    if (!parts[part] || part >= static_cast<int>(sequence.parts.size()) || sequence.parts[part].empty())
        return;
    const auto& poses = sequence.parts[part];
    const float now = poses.front().frame + frames;

    const auto after = std::upper_bound(poses.begin(), poses.end(), now,
                                        [](float frame, const auto& pose) { return frame < pose.frame; });
    const auto& from = after == poses.begin() ? poses.front() : *std::prev(after);
    const bool isLast = after == poses.end();
    const auto& to = isLast ? poses.front() : *after;
    const float end = static_cast<float>(isLast ? sequence.frames : to.frame);
    const bool isStill = poses.size() == 1;
    float share = end > from.frame ? (now - from.frame) / (end - from.frame) : 1;
    share = isStill ? 0 : std::clamp(share, 0.f, 1.f);

    Sprite& picture = *parts[part];
    const int parent = joints->parts[part].parent;
    picture.setPosition(pointFromParent(between(from.x, to.x, share), between(from.y, to.y, share), parent));
    picture.setRotation(from.rotation + turnTowards(from, to) * share);
    picture.setScale(between(from.scaleX, to.scaleX, share), between(from.scaleY, to.scaleY, share));
    picture.setOpacity(static_cast<int>(between(from.opacity, to.opacity, share) * 255));
}

void ProductBody::callNextSequence() {
    startNewAnimation(currentSequence);
}

int ProductBody::directionForCurrentPosition() const {
    float half = kWanderWidth * GameApplication::sharedApplication()->deviceScale / 2;
    if (currentSequence == kRestingSequence)
        half *= kRestingWander;
    if (position().x > half)
        return -1;
    return position().x < -half ? 1 : walkDirection;
}

void ProductBody::prepareWalk(int frames, int distance) {
    walkDirection = directionForCurrentPosition();
    setScale(std::abs(scaleX()) * -walkDirection, scaleY());
    // The walk must not end before the sequence does.
    const int steps = frames > 2 ? frames + 1 : frames;
    const float step = std::trunc(partScale * distance) / frames;
    walk = act::moveBy(secondsPerFrame * steps, {step * steps * walkDirection, 0});
}

void ProductBody::addShadow() {
    const char* file = level == Objects::kYoung   ? "shadow.png"
                       : level == Objects::kAdult ? "shadow-age-adult.png"
                                                  : "shadow-age-old.png";
    auto shadow = Sprite::create(Folders::kImagesStore + file);
    if (!shadow)
        return;
    shadow->setName("shadow");
    shadow->setScale(kShadowScale);
    if (!skeleton)
        shadow->setPosition(kShadowPlace);
    add(shadow, kShadowLayer);
}

void ProductBody::addBlendMode() {
    for (const auto& part : parts)
        if (part)
            part->setBlending(Blending::Additive);
}

void ProductBody::stopAllPartsActions() {
    if (skeleton)
        return skeleton->clear();
    isEnding = false;
    cancel(kTimer);
}

void ProductBody::pauseAllPartsActions(bool shouldPause) {
    isPaused = shouldPause;
    if (skeleton)
        return shouldPause ? skeleton->clear() : skeleton->play("1", false);
    if (shouldPause) {
        const bool keeps = productId >= kFirstWalker && productId <= kLastWalker;
        startNewAnimation(keeps ? currentSequence : kRestingSequence);
        pause();
    } else {
        resume();
        if (currentSequence >= kFirstBattleState)
            callNextSequence();
    }
}

void ProductBody::pause() {
    Node::pause();
    if (skeleton)
        skeleton->pause();
}

void ProductBody::resume() {
    Node::resume();
    if (skeleton)
        skeleton->resume();
}

bool ProductBody::containsTouchLocation(const Touch& touch) const {
    if (skeleton) {
        const Size size = skeleton->contentSize(); // its root stands at the bottom middle
        return Rect{-size.width / 2, 0, size.width, size.height}.contains(
            skeleton->fromWindow(touch.location));
    }
    return std::any_of(parts.begin(), parts.end(), [&](const Weak<Sprite>& part) {
        return part && part->boundingBox().contains(part->parent()->fromWindow(touch.location));
    });
}

void ProductBody::removeFromParentAndCleanup(bool cleanup) {
    removeAllChildren(cleanup);
    Node::removeFromParentAndCleanup(cleanup);
}
