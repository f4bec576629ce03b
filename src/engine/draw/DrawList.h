#pragma once

#include "engine/tree/Geometry.h"

#include <array>
#include <memory>
#include <vector>

class Texture;

enum class Blending { Normal, Additive };

// One picture, or part of one, as a quad in the window. Corners: lower left, lower right, upper right, upper
// left; texture places are fractions from the picture's top left. The colour isn't premultiplied.
struct DrawStep {
    struct Corner {
        Vec2 place;
        Vec2 texture;
    };

    const Texture* texture = nullptr; // null: plain colour
    std::array<Corner, 4> corners;
    ColorAlpha color;
    Blending blending = Blending::Normal;
    int clip = 0; // index into DrawList::clips
};

// The step that fills `area`, in the node's coordinates, with the part `source` (fractions) of the texture.
DrawStep pictureStep(const Texture* texture, const Transform& toWindow, const Rect& area, const Rect& source,
                     ColorAlpha color, Blending blending = Blending::Normal);

// Where steps show: inside the rectangle and, if there is a stencil, where its picture is opaque. The
// stencils of the outer clips count as well.
struct DrawClip {
    Rect area;
    int outer = 0; // the clip that this one lies in; the window's clip lies in itself
    bool hasStencil = false;
    DrawStep stencil{};
};

// All that a frame or a snapshot shows, from back to front.
class DrawList {
public:
    void begin(Size window);

    void add(const DrawStep& step);
    void addPicture(const Texture* texture, const Transform& toWindow, const Rect& area, const Rect& source,
                    ColorAlpha color, Blending blending = Blending::Normal) {
        add(pictureStep(texture, toWindow, area, source, color, blending));
    }

    // Until `popClip`, only what also lies inside `area` shows. `toWindow` must not be rotated.
    void pushClip(const Transform& toWindow, const Rect& area);
    void pushStencil(const DrawStep& stencil);
    void popClip();

    // The part of the window in which a step that is added now can show.
    const Rect& visibleArea() const { return clips[openClips.back()].area; }

    std::vector<DrawStep> steps;
    std::vector<DrawClip> clips;
    Color ground; // what a frame shows below all steps; a snapshot is transparent there

private:
    std::vector<int> openClips;
};
