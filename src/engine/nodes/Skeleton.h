#pragma once

#include "engine/tree/Node.h"

#include <functional>
#include <memory>
#include <string>

// A figure of jointed pictures that plays the movements of its file. The root bone lies at the node's
// position and is the origin for children. The content size comes from the file until it is set.
class Skeleton : public Node {
public:
    // Null when one of the files is missing or broken, which is logged once.
    static std::shared_ptr<Skeleton> create(const std::string& file, const std::string& atlas);

    Skeleton();
    ~Skeleton() override;
    bool init(const std::string& file, const std::string& atlas);

    // Starts the animation from its beginning, in place of the running one. At its end the last pose stays.
    void play(const std::string& animation, bool loop);
    // Ends the animation without calling the completion; the pose stays.
    void clear();
    const std::string& playing() const;
    void setTimeScale(float scale);
    // `completion` is called when an animation has ended, with `loop` at the end of each round, but never
    // from inside `play`. It may start the next animation or remove the node. An unknown animation completes
    // in the next frame, so that nobody waits for ever.
    void setCompletion(std::function<void(Skeleton&)> completion);

    void setAnchor(Vec2 anchor) override; // has no effect
    void draw(DrawList& list, const Transform& toWindow) override;
    bool drawnArea(Rect& area) const override;

private:
    void advance(float seconds);

    struct Player;
    std::unique_ptr<Player> player;
};
