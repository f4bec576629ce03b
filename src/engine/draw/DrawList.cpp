#include "engine/draw/DrawList.h"

#include <algorithm>

namespace {

Rect common(const Rect& a, const Rect& b) {
    float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    return {x, y, std::max(0.0f, std::min(a.right(), b.right()) - x),
            std::max(0.0f, std::min(a.top(), b.top()) - y)};
}

inline Rect boxOf(const DrawStep& step) {
    Vec2 low = step.corners[0].place, high = low;
    for (int i = 1; i < 4; ++i) {
        Vec2 place = step.corners[i].place;
        low = {place.x < low.x ? place.x : low.x, place.y < low.y ? place.y : low.y};
        high = {place.x > high.x ? place.x : high.x, place.y > high.y ? place.y : high.y};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

} // namespace

DrawStep pictureStep(const Texture* texture, const Transform& toWindow, const Rect& area, const Rect& source,
                     ColorAlpha color, Blending blending) {
    DrawStep step;
    step.texture = texture;
    step.corners[0] = {toWindow.apply(Vec2{area.x, area.y}), {source.x, source.top()}};
    step.corners[1] = {toWindow.apply(Vec2{area.right(), area.y}), {source.right(), source.top()}};
    step.corners[2] = {toWindow.apply(Vec2{area.right(), area.top()}), {source.right(), source.y}};
    step.corners[3] = {toWindow.apply(Vec2{area.x, area.top()}), {source.x, source.y}};
    step.color = color;
    step.blending = blending;
    return step;
}

void DrawList::begin(Size window) {
    steps.clear();
    clips.clear();
    openClips.clear();
    ground = kBlack;
    clips.push_back({.area = {0, 0, window.width, window.height}});
    openClips.push_back(0);
}

void DrawList::add(const DrawStep& step) {
    if (step.color.alpha == 0 || !boxOf(step).intersects(visibleArea()))
        return;
    steps.push_back(step);
    steps.back().clip = openClips.back();
}

void DrawList::pushClip(const Transform& toWindow, const Rect& area) {
    int outer = openClips.back();
    clips.push_back({.area = common(clips[outer].area, toWindow.apply(area)), .outer = outer});
    openClips.push_back(static_cast<int>(clips.size()) - 1);
}

void DrawList::pushStencil(const DrawStep& stencil) {
    int outer = openClips.back();
    clips.push_back({.area = common(clips[outer].area, boxOf(stencil)),
                     .outer = outer,
                     .hasStencil = true,
                     .stencil = stencil});
    openClips.push_back(static_cast<int>(clips.size()) - 1);
}

void DrawList::popClip() {
    openClips.pop_back();
}
