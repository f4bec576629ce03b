#pragma once

#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

#include <memory>
#include <string>
#include <vector>

class Skeleton;
class Sprite;
struct ProductAnimation;
struct ProductJoint;

// A creature or an effect that moves limb by limb: a tree of part pictures that plays the sequences of its
// rig, or a skeleton if its folder holds one. The parts rest until `startNewAnimation` starts a sequence,
// which then loops; a skeleton moves from the start.
//
// Starting or repeating a sequence of the parts stops all actions that run on the body itself. Moves, fades
// and delays must run on a node around the body instead.
class ProductBody : public Node {
public:
    // `level` is the age: 1 young, 4 adult, 7 old. With `wander` the body walks along during the sequences
    // that have a distance.
    static std::shared_ptr<ProductBody> create(int productId, int level, bool wander);
    // `folder` holds the pictures, and ends with "/".
    static std::shared_ptr<ProductBody> create(int productId, int level, bool wander,
                                               const std::string& folder);
    bool init(int productId, int level, bool wander);
    bool init(int productId, int level, bool wander, const std::string& folder);

    // A skeleton has only one movement, and ignores `sequence`.
    virtual void startNewAnimation(int sequence);
    // Called when a sequence has ended; plays it again.
    virtual void callNextSequence();

    void addShadow();
    // Adds the parts' light to what lies below, for glowing effects.
    void addBlendMode();
    void stopAllPartsActions();
    // Paused parts show a resting pose, with a few exceptions; a paused skeleton keeps the pose that it has.
    void pauseAllPartsActions(bool pause);
    virtual bool containsTouchLocation(const Touch& touch) const;

    void removeFromParentAndCleanup(bool cleanup) override;
    // `pause` holds the present pose, and `resume` continues from there.
    void pause() override;
    void resume() override;

    int productId = 0;
    int level = 0;
    int currentSequence = kNoSequence;
    // Stretches the time of sequences that are started after it was set; a repeat keeps its pace.
    float animationSpeed = 1.2f;
    bool isPaused = false;

protected:
    static constexpr int kNoSequence = 9999;
    float frameRate = 24;

private:
    void constructBodyWithLevel();
    bool constructSkeleton();
    void constructParts(const std::string& age);
    Vec2 pointFromParent(float x, float y, int parent) const;
    void prepare(int sequence);
    void prepareWalk(int frames, int distance);
    void advance(float seconds);
    void showPoses();
    void showPose(int part, float frames);
    int directionForCurrentPosition() const;

    std::string assetFolder;
    bool wanderEnabled = false;
    Weak<Skeleton> skeleton;
    std::shared_ptr<const ProductJoint> joints;
    std::shared_ptr<const ProductAnimation> animation;
    std::vector<Weak<Sprite>> parts;
    float partScale = 1; // of positions, never of pictures

    // The running sequence. `currentSequence` may be one that the rig lacks, `playing` never is.
    int playing = 0;
    int repeatCount = 0;
    float secondsPerFrame = 0;
    float elapsed = 0;     // in frames
    float length = 0;      // of the longest part, in frames
    bool isEnding = false; // inside `callNextSequence`, until that starts another sequence
    std::shared_ptr<Action> walk;
    int walkDirection = -1;
};
