#include "engine/nodes/Shapes.h"

#include "engine/draw/DrawList.h"
#include "engine/draw/Texture.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/MakeNode.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int kDiscSize = 32;
constexpr float kDiscRadius = 14; // to the middle of the soft edge

// Lines of all widths are cut from this one picture.
const Texture* disc() {
    static const auto& texture = *new std::shared_ptr<Texture>([] {
        Bitmap bitmap{kDiscSize, kDiscSize, Pixels(kDiscSize * kDiscSize * 4, 255)};
        for (int i = 0; i < kDiscSize * kDiscSize; ++i) {
            float x = i % kDiscSize + 0.5f - kDiscSize / 2, y = i / kDiscSize + 0.5f - kDiscSize / 2;
            float inside = std::clamp((kDiscRadius - std::hypot(x, y)) / 4 + 0.5f, 0.0f, 1.0f);
            bitmap.pixels[i * 4 + 3] = static_cast<std::uint8_t>(inside * 255);
        }
        return Texture::fromBitmap(std::move(bitmap));
    }());
    return texture.get();
}

} // namespace

std::shared_ptr<ClipNode> ClipNode::create(const Rect& area) {
    return makeNode<ClipNode>(area);
}

bool ClipNode::init(const Rect& area) {
    inside = area;
    return true;
}

bool ClipNode::clipArea(Rect& area) const {
    area = inside;
    return true;
}

std::shared_ptr<StencilNode> StencilNode::create(const std::shared_ptr<Sprite>& stencil) {
    return makeNode<StencilNode>(stencil);
}

bool StencilNode::init(const std::shared_ptr<Sprite>& stencil) {
    shape = stencil;
    return shape != nullptr;
}

void StencilNode::visit(DrawList& list, const Transform& parentToWindow) {
    if (!isVisible())
        return;
    const auto& texture = shape->texture();
    Rect whole{0, 0, shape->contentSize().width, shape->contentSize().height};
    list.pushStencil(pictureStep(texture.get(), parentToWindow * toParent() * shape->toParent(), whole,
                                 texture ? texture->shareOf(shape->part()) : Rect{}, kWhite));
    Node::visit(list, parentToWindow);
    list.popClip();
}

bool StencilNode::clipArea(Rect& area) const {
    area = shape->boundingBox();
    return true;
}

std::shared_ptr<DrawNode> DrawNode::create() {
    return makeNode<DrawNode>();
}

void DrawNode::addSegment(Vec2 from, Vec2 to, float radius, ColorAlpha color) {
    segments.push_back({from, to, radius, color});
    changed();
}

void DrawNode::clear() {
    segments.clear();
    changed();
}

void DrawNode::draw(DrawList& list, const Transform& toWindow) {
    for (auto& segment : segments) {
        Vec2 way = segment.to - segment.from;
        float length = std::hypot(way.x, way.y);
        Vec2 along = length > 0 ? way * (1 / length) : Vec2{1, 0};
        Transform line =
            toWindow * Transform{along.x, along.y, -along.y, along.x, segment.from.x, segment.from.y};
        float radius = segment.radius * (kDiscSize / 2) / kDiscRadius;
        ColorAlpha color = segment.color * colorAlpha();
        list.addPicture(disc(), line, {-radius, -radius, radius, 2 * radius}, {0, 0, 0.5f, 1}, color);
        list.addPicture(disc(), line, {0, -radius, length, 2 * radius}, {0.5f, 0, 0, 1}, color);
        list.addPicture(disc(), line, {length, -radius, radius, 2 * radius}, {0.5f, 0, 0.5f, 1}, color);
    }
}

bool DrawNode::drawnArea(Rect& area) const {
    if (segments.empty())
        return true;
    Vec2 low = segments.front().from, high = low;
    for (auto& segment : segments)
        for (Vec2 end : {segment.from, segment.to}) {
            float reach = segment.radius * 2;
            low = {std::min(low.x, end.x - reach), std::min(low.y, end.y - reach)};
            high = {std::max(high.x, end.x + reach), std::max(high.y, end.y + reach)};
        }
    area = {low.x, low.y, high.x - low.x, high.y - low.y};
    return true;
}
