#pragma once

#include <memory>
#include <string>

class Skeleton;

// Names the files of a ball skin.
struct BallProperties {
    static constexpr int kFirstSkin = 7809, kSkinCount = 24;
    static constexpr bool isSkin(int id) { return id >= kFirstSkin && id < kFirstSkin + kSkinCount; }

    // The first skin stands in for one that lacks its picture or its skeleton.
    static BallProperties create(int skinId);

    // A new rolling ball that fades in. Its origin lies 50 below its centre. Null when the files are broken.
    std::shared_ptr<Skeleton> getAnimation() const;

    int skinId = kFirstSkin;
    std::string image;
};
