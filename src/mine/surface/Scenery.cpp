#include "mine/surface/Scenery.h"

#include "core/Folders.h"
#include "engine/nodes/Skeleton.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/Random.h"
#include "mine/MineLook.h"

using namespace Folders;
using namespace MineParts;

namespace {

constexpr Vec2 kBottom{0.5f, 0};

// The sea in place of the ground. A wave's `height` is a scale, not a length.
struct Wave {
    int figure;
    float mirror, height, y;
    int z, opacity;
};
constexpr int kSeaFloor = 7757, kSeaFloorZ = 1;
constexpr Wave kWaves[] = {{7756, 1, 0.92f, 0, 15, 255}, {7756, -1, 0.625f, -15, 15, 180}};

struct Cloud {
    Vec2 scale;
    float aboveMiddle;
    float wait, seconds;
};
constexpr Cloud kCloudsFromLeft[] = {
    {{0.8f, 0.8f}, 0, 15, 40}, {{0.75f, 0.75f}, 150, 10, 45}, {{0.6f, 0.6f}, 0, 0, 38}};
constexpr Cloud kCloudsFromRight[] = {
    {{0.35f, 0.35f}, -100, 15, 40}, {{0.54f, 0.5f}, 180, 10, 45}, {{0.8f, 0.7f}, 0, 0, 38}};
constexpr float kCloudSetSeconds = 45;
constexpr int kCloudZ = 1;

void loadCloud(Node& skySprite) {
    const bool isFromLeft = Random::below(2) == 0;
    const Size sky = skySprite.contentSize();
    for (const Cloud& row : isFromLeft ? kCloudsFromLeft : kCloudsFromRight) {
        const auto cloud = addPicture(skySprite, {kImagesIdleGameBackground + "cloud.png", {.z = kCloudZ}});
        if (!cloud)
            return;
        const float y = sky.height / 2 + row.aboveMiddle;
        const Vec2 left{-sky.width / 2, y}, right{sky.width + cloud->contentSize().width / 2, y};
        cloud->setScale(row.scale.x, row.scale.y);
        cloud->setPosition(isFromLeft ? left : right);
        cloud->run(act::sequence(
            {act::delay(row.wait), act::moveTo(row.seconds, isFromLeft ? right : left), act::removeSelf()}));
    }
}

} // namespace

void Scenery::startClouds(Node& sky) {
    loadCloud(sky);
    sky.every("loadCloud", kCloudSetSeconds, [&sky] { loadCloud(sky); });
}

void Scenery::addSea(Node& surface, float groundHeight, float scale) {
    const float width = surface.contentSize().width / MineLook::kSkySize.width;
    addFigure(surface, {figureFile(kSeaFloor), {kBottom, {0, groundHeight}, kSeaFloorZ}, {width, 1}, "1"});
    for (const Wave& wave : kWaves)
        if (const auto figure = addFigure(surface, {figureFile(wave.figure),
                                                    {kBottom, {0, wave.y}, wave.z},
                                                    {wave.mirror * width, wave.height * scale},
                                                    "1"}))
            figure->setOpacity(wave.opacity);
}
