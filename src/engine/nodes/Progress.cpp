#include "engine/nodes/Progress.h"

#include "engine/draw/DrawList.h"
#include "engine/draw/Texture.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/MakeNode.h"

#include <algorithm>
#include <cmath>
#include <numbers>

std::shared_ptr<Progress> Progress::create(const std::shared_ptr<Sprite>& picture, Kind kind) {
    return makeNode<Progress>(picture, kind);
}

bool Progress::init(const std::shared_ptr<Sprite>& sprite, Kind direction) {
    if (!sprite)
        return false;
    picture = sprite;
    kind = direction;
    setAnchor({0.5f, 0.5f});
    setContentSize(picture->contentSize());
    setColor(picture->color());
    setOpacity(picture->opacity());
    return true;
}

void Progress::setPercentage(float value) {
    reached = std::clamp(value, 0.0f, 100.0f);
}

void Progress::draw(DrawList& list, const Transform& toWindow) {
    if (!picture->texture() || reached <= 0)
        return;
    const Texture* texture = picture->texture().get();
    Rect source = texture->shareOf(picture->part());
    Size size = contentSize();
    if (size.width <= 0 || size.height <= 0)
        return;
    float share = reached / 100;
    if (kind == Kind::FromLeft || kind == Kind::FromRight || share >= 1) {
        float start = kind == Kind::FromRight ? 1 - share : 0;
        list.addPicture(texture, toWindow, {start * size.width, 0, share * size.width, size.height},
                        {source.x + start * source.width, source.y, share * source.width, source.height},
                        colorAlpha(), picture->blending());
        return;
    }

    // The hand of a clock sweeps from the top; what it has passed is a fan around the centre. The points of
    // the fan's edge are measured from the centre, -1 to 1, as if the hand always went clockwise.
    constexpr Vec2 kCorners[] = {{1, 1}, {1, -1}, {-1, -1}, {-1, 1}};
    float turn = share * 2 * std::numbers::pi_v<float>;
    Vec2 hand{std::sin(turn) / size.width, std::cos(turn) / size.height};
    hand = hand * (1 / std::max(std::abs(hand.x), std::abs(hand.y)));
    float firstCorner = std::atan2(size.width, size.height);
    float corners[] = {firstCorner, std::numbers::pi_v<float> - firstCorner,
                       std::numbers::pi_v<float> + firstCorner, 2 * std::numbers::pi_v<float> - firstCorner};
    Vec2 edge[6] = {{0, 1}};
    int count = 1;
    for (int i = 0; i < 4 && corners[i] < turn; ++i)
        edge[count++] = kCorners[i];
    edge[count++] = hand;

    float side = kind == Kind::CounterClockwise ? -1 : 1;
    auto corner = [&](Vec2 point) -> DrawStep::Corner {
        Vec2 share{(side * point.x + 1) / 2, (point.y + 1) / 2};
        return {toWindow.apply(Vec2{share.x * size.width, share.y * size.height}),
                {source.x + share.x * source.width, source.y + (1 - share.y) * source.height}};
    };
    for (int i = 0; i + 1 < count; i += 2) {
        DrawStep step;
        step.texture = texture;
        step.corners = {corner({0, 0}), corner(edge[i]), corner(edge[i + 1]),
                        corner(edge[std::min(i + 2, count - 1)])};
        step.color = colorAlpha();
        step.blending = picture->blending();
        list.add(step);
    }
}
