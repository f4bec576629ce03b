#include "ui/ProductBody.h"

#include "core/Folders.h"
#include "core/GameApplication.h"
#include "core/Numbers.h"
#include "data/DBProductJoint.h"
#include "engine/Action.h"
#include "engine/Files.h"
#include "engine/Input.h"
#include "engine/Skeleton.h"
#include "engine/Sprite.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <iterator>
#include <unordered_map>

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

// An effect without a rig stays unseen for this long and ends then, as somebody may wait for it.
constexpr float kUnseenSeconds = 0.5f;

constexpr int kSkeletonLayer = 10;
constexpr int kShadowLayer = -100;
constexpr Vec2 kShadowPlace{7, 3};
constexpr float kShadowScale = 0.4f;

// Figures that keep their sequence while they pause; all others rest.
constexpr int kFirstWalker = 9902, kLastWalker = 9959;
constexpr int kRestingSequence = 1;

// In design points: how far from its home a creature wanders, and how much farther while it is new there.
constexpr float kWanderWidth = 128;
constexpr float kFirstWander = 3;
constexpr int kFirstWanderRounds = 16;

// The pictures of a figure's parts.
struct PartSheet {
    std::string picture;
    std::unordered_map<std::string, Rect> frames;
};

// "{{x,y},{w,h}}"
Rect rectFromText(std::string text) {
    std::erase_if(text, [](char c) { return c == '{' || c == '}'; });
    const auto numbers = GameApplication::componentsSeparatedByWord(text, ",");
    if (numbers.size() != 4)
        return {};
    return {Numbers::toFloat(numbers[0]), Numbers::toFloat(numbers[1]), Numbers::toFloat(numbers[2]),
            Numbers::toFloat(numbers[3])};
}

std::string firstExisting(std::initializer_list<std::string> files) {
    const auto file = std::find_if(files.begin(), files.end(), Files::exists);
    return file == files.end() ? "" : *file;
}

// Read once for each folder, creature and age. A downloaded picture goes before the app's, the app's list of
// frames before a downloaded one.
const PartSheet& partSheet(const std::string& folder, int productId, const std::string& suffix) {
    static std::unordered_map<std::string, PartSheet> sheets;
    const std::string id = std::to_string(productId);
    const std::string own = folder + id + suffix;
    if (const auto known = sheets.find(own); known != sheets.end())
        return known->second;

    const std::string downloaded = GameApplication::documentDirectoryForProduct(productId) + "/" + id;
    PartSheet sheet;
    sheet.picture =
        firstExisting({downloaded + suffix + ".png", downloaded + suffix + "-hd.png", own + ".png"});
    const std::string list = firstExisting(
        {own + ".plist", downloaded + suffix[0] + "-hd.plist", downloaded + suffix[0] + ".plist"});
    if (list.empty())
        std::puts("no plist found - can't get parts rect");
    else
        for (const auto& [name, frame] : Files::readPlist(list)["frames"].asMap())
            sheet.frames.emplace(name, rectFromText(frame["frame"].asText()));
    return sheets.emplace(own, std::move(sheet)).first->second;
}

// The turn from one pose to the next: the short way round, or the long one where the next pose asks for it.
float turnTowards(const ProductAnimationFrame& from, const ProductAnimationFrame& to) {
    const float difference = to.rotation - from.rotation;
    float turn = difference;
    if (difference > 180)
        turn = difference - 360;
    else if (difference < -180)
        turn = difference + 360;
    if (!to.longWay)
        return turn;
    return turn >= 0 ? turn - 360 : turn + 360;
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
    return init(id, ageLevel, wander, Folders::kReplaceSkeletalAnimationAnimal + (std::to_string(id) + "/"));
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
    const std::string suffix = ageLook(level).suffix;
    const std::string age(1, suffix[0]);
    joints = DBProductJoint::readJointData(productId, age);
    const std::string creatureFolder =
        Folders::kReplaceSkeletalAnimationAnimal + (std::to_string(productId) + "/");
    if (!joints && assetFolder == creatureFolder) {
        productId = kSubstitute;
        assetFolder = Folders::kReplaceSkeletalAnimationAnimal + (std::to_string(kSubstitute) + "/");
        joints = DBProductJoint::readJointData(productId, age);
    }
    if (!joints)
        return;
    animation = DBProductJoint::readAnimData(productId, age);
    partScale = Numbers::toFloat(joints->c1, 100) / 100 * 2;

    const PartSheet& sheet = partSheet(assetFolder, productId, suffix);
    for (std::size_t i = 0; i < joints->parts.size(); ++i) {
        const auto frame = sheet.frames.find(age + std::to_string(i + 1) + ".png");
        auto part = sheet.picture.empty() || frame == sheet.frames.end()
                        ? Sprite::create()
                        : Sprite::create(sheet.picture, frame->second);
        if (!part)
            part = Sprite::create();
        const PartJoint& joint = joints->parts[i];
        part->setAnchor({joint.anchorX, joint.anchorY});
        parts.push_back(add(part, joint.z));
    }
    for (std::size_t i = 0; i < parts.size(); ++i) {
        const PartJoint& joint = joints->parts[i];
        if (joint.parent >= 0)
            parts[joint.parent]->addChild(std::static_pointer_cast<Node>(parts[i]->shared_from_this()),
                                          joint.z - joints->parts[joint.parent].z);
        parts[i]->setPosition(pointFromParent(joint.x, joint.y, joint.parent));
    }
}

bool ProductBody::constructSkeleton() {
    const std::string file = assetFolder + std::to_string(productId) + "b";
    if (!Files::exists(file + ".skel"))
        return false;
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
    if (!animation) {
        if (!joints)
            once("rig", kUnseenSeconds, [this] { callNextSequence(); });
        return;
    }
    if (sequence < 0 || sequence >= static_cast<int>(animation->sequences.size()))
        return;

    if (repeatCount == 0)
        secondsPerFrame = animationSpeed / frameRate;
    const ProductAnimation::Sequence& movement = animation->sequences[sequence];
    elapsed = length = 0;
    for (std::size_t i = 0; i < parts.size(); ++i) {
        parts[i]->stopActions();
        if (i < movement.parts.size() && movement.parts[i].size() > 1)
            length = std::max(length, static_cast<float>(movement.frames - movement.parts[i].front().frame));
        showPose(static_cast<int>(i), 0);
    }
    stopActions();
    if (movement.distance >= 1 && wanderEnabled)
        walk();
    if (!parts.empty())
        eachFrame("rig", [this](float seconds) { advance(seconds); });
}

void ProductBody::advance(float seconds) {
    elapsed += secondsPerFrame > 0 ? seconds / secondsPerFrame : length;
    for (std::size_t i = 0; i < parts.size(); ++i)
        showPose(static_cast<int>(i), std::min(elapsed, length));
    if (elapsed < length)
        return;
    cancel("rig");
    callNextSequence();
}

// A part moves from pose to pose and, behind the last one, back to its first.
void ProductBody::showPose(int part, float frames) {
    const auto& sequence = animation->sequences[currentSequence];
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
    if (repeatCount <= kFirstWanderRounds && currentSequence == 1)
        half *= kFirstWander;
    if (position().x > half)
        return -1;
    return position().x < -half ? 1 : walkDirection;
}

void ProductBody::walk() {
    const auto& movement = animation->sequences[currentSequence];
    if (repeatCount == 0) {
        walkDirection = directionForCurrentPosition();
        setScale(std::abs(scaleX()) * static_cast<float>(-walkDirection), scaleY());
    }
    // The walk counts one frame more than the sequence has.
    const int frames = movement.frames > 2 ? movement.frames + 1 : movement.frames;
    const float step =
        std::trunc(partScale * static_cast<float>(movement.distance)) / static_cast<float>(movement.frames);
    run(act::moveBy(secondsPerFrame * static_cast<float>(frames),
                    {step * static_cast<float>(frames * walkDirection), 0}));
}

void ProductBody::addShadow() {
    const char* file = level == 1 ? "shadow.png" : level == 4 ? "shadow-age-adult.png" : "shadow-age-old.png";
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
    cancel("rig");
    for (const auto& part : parts)
        if (part) {
            part->stopActions();
            part->cancelTimers();
        }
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
    }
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
