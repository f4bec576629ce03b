#pragma once

#include "engine/tree/Node.h"

#include <functional>
#include <memory>
#include <string>

// A figure of jointed pictures that plays the movements of its file. The root bone lies at the node's
// position, whatever its anchor, and is the origin for children; the content size is the file's until set.
class Skeleton : public Node {
public:
    // Null, with one log line in the run, when one of the files is missing or broken.
    static std::shared_ptr<Skeleton> create(const std::string& file, const std::string& atlas);

    Skeleton();
    ~Skeleton() override;
    bool init(const std::string& file, const std::string& atlas);

    // Replaces the running animation at once, from its beginning. A finished one keeps its last pose.
    void play(const std::string& animation, bool loop);
    // No animation and no callback any more; the pose stays.
    void clear();
    const std::string& playing() const;
    void setTimeScale(float scale);
    // Once for each finished play, with `loop` at each round; never from inside `play`. It may start the next
    // animation or remove the node. An unknown animation completes in the next frame, so that nobody waits
    // for ever.
    void setCompletion(std::function<void(Skeleton&)> completion);

    void setAnchor(Vec2 anchor) override; // has no effect
    void draw(DrawList& list, const Transform& toWindow) override;
    bool drawnArea(Rect& area) const override;

private:
    void advance(float seconds);

    struct Player;
    std::unique_ptr<Player> player;
};
