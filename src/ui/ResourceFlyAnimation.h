#pragma once

#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

#include <memory>
#include <string>

class ResourceFlyDelegate {
public:
    virtual ~ResourceFlyDelegate() = default;
    // Called when the last icon has faded, but not when the flight is removed before that.
    virtual void removeAfterAnimation() {}
};

// A swarm of up to ten icons that flies to a counter and then removes itself. It pays nothing. `from` is a
// point of the node to which the caller adds the flight, `to` a point of the window (see `Node::toWindow`).
// The flight starts when it enters the scene, and takes just as long without a picture.
class ResourceFlight : public Node {
public:
    static constexpr int kMostIcons = 10;

    struct Course;
    bool init(const Course& course, const std::string& iconFile, int count, Vec2 from, Vec2 to);

protected:
    virtual void landed() {}

private:
    void addSprite();
    void iconFaded();

    const Course* course = nullptr;
    std::string iconPath;
    int iconCount = 0;
    int spawnedCount = 0;
    int fadedCount = 0;
    Vec2 toPoint;
};

// The icons burst apart first; ten are gone after 2.2 s. Type -1 shows stars.
class ResourceFlyAnimation : public ResourceFlight {
public:
    // After this long the first icons have arrived, and callers let the counter run.
    static constexpr float totalDuration = 1.7f;

    static std::shared_ptr<ResourceFlyAnimation> create(int resourceType, int iconCount, Vec2 from, Vec2 to);

    Weak<ResourceFlyDelegate> delegate;

protected:
    void landed() override;
};

// The icons don't burst apart; ten are gone after 1.5 s. `IdleResources::kCash` shows the mine's cash.
class ResourceClaimAnimation : public ResourceFlight {
public:
    static std::shared_ptr<ResourceClaimAnimation> create(int resourceType, int iconCount, Vec2 from,
                                                          Vec2 to);
};
