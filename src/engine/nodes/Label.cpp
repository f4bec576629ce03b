#include "engine/nodes/Label.h"

#include "engine/draw/DrawList.h"
#include "engine/draw/Face.h"
#include "engine/draw/GlyphSheet.h"
#include "engine/draw/TextShaper.h"
#include "engine/draw/Texture.h"
#include "engine/tree/MakeNode.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace {

constexpr float kLargestFont = 512;
constexpr float kBoldness = 0.035f; // of the font size

inline float rounded(float value) {
    return static_cast<float>(static_cast<int>(value + (value < 0 ? -0.5f : 0.5f)));
}

// How many glyph pixels each unit of the label gets when the label is drawn enlarged. In steps of a half, so
// that a label that grows does not ask for new glyphs in every frame.
float densityFor(const Transform& toWindow, float fontSize) {
    constexpr float kUnseenBlur = 0.15f, kHighest = 4;
    const float scale = std::sqrt(std::abs(toWindow.a * toWindow.d - toWindow.b * toWindow.c));
    const float density = std::min(std::ceil(2 * (scale - kUnseenBlur)) / 2, kHighest);
    return density * fontSize <= kLargestFont ? density : 1;
}

} // namespace

struct Label::Content {
    struct Line {
        int first, end;
        float width;
    };
    struct Picture {
        const Texture* page;
        Rect area, source;
    };

    void shape();
    void wrap(float width);
    void measure();
    void place(Size area);
    void addPictures(GlyphSheet::Style style, Vec2 offset);
    void keep(const Texture* page);
    void setFont(Face& newFace, float newSize);
    float naturalHeight() const { return metrics.lineHeight * size; }
    float distance() const { return lineHeight > 0 ? lineHeight : naturalHeight(); }
    float boldness() const { return bold ? size * kBoldness : 0; }

    std::string text;
    Face* face = nullptr;
    Face::Metrics metrics{};
    float size = 0;
    bool isSystem = false;
    Size box;
    Align horizontal = Align::Left;
    VerticalAlign vertical = VerticalAlign::Top;
    float lineHeight = 0;
    bool bold = false;
    ColorAlpha outlineColor;
    float outline = 0;
    bool hasShadow = false;
    ColorAlpha shadowColor;
    Vec2 shadowOffset;
    float shadowBlur = 0;

    std::vector<TextGlyph> glyphs; // in reading order
    std::vector<int> paragraphs;   // first glyph of each
    bool hasRightToLeft = false;
    std::vector<Line> lines;
    Size extent; // of the lines

    // What is drawn, made when it is first needed: shadows, then outlines, then the letters themselves.
    bool isPlaced = false;
    float density = 1;      // the highest that has been needed
    std::vector<Vec2> pens; // of each glyph
    std::vector<Picture> pictures;
    int shadowEnd = 0, outlineEnd = 0;
    std::vector<std::shared_ptr<const Texture>> pages; // keeps the pages of `pictures` alive
};

void Label::Content::setFont(Face& newFace, float newSize) {
    face = &newFace;
    metrics = newFace.metrics();
    size = std::clamp(newSize, 0.0f, kLargestFont);
}

void Label::Content::shape() {
    glyphs.clear();
    paragraphs.clear();
    for (std::size_t start = 0; start <= text.size();) {
        std::size_t end = std::min(text.find('\n', start), text.size());
        paragraphs.push_back(static_cast<int>(glyphs.size()));
        shapeText(std::string_view(text).substr(start, end - start), {face, size, boldness()}, glyphs);
        start = end + 1;
    }
    auto isRightToLeft = [](const TextGlyph& glyph) { return glyph.level > 0; };
    hasRightToLeft = std::any_of(glyphs.begin(), glyphs.end(), isRightToLeft);
}

// A line ends at the last place that fits; a word that is wider than the box stays whole.
void Label::Content::wrap(float width) {
    lines.clear();
    for (std::size_t i = 0; i < paragraphs.size(); ++i) {
        int first = paragraphs[i], end = i + 1 < paragraphs.size() ? paragraphs[i + 1] : int(glyphs.size());
        if (width <= 0) {
            float sum = 0;
            for (int at = first; at < end; ++at)
                sum += glyphs[at].advance;
            lines.push_back({first, end, sum});
            continue;
        }
        int cut = first;                        // where the next line can begin
        float pen = 0, inked = 0, cutWidth = 0; // `inked` leaves out the blanks at the end
        for (int at = first; at < end; ++at) {
            const TextGlyph& glyph = glyphs[at];
            bool isBlank = glyph.character == ' ';
            if (at > first && (glyph.mayStartLine || (!isBlank && glyphs[at - 1].character == ' '))) {
                cut = at;
                cutWidth = inked;
            }
            if (!isBlank && pen + glyph.advance > width + 0.01f && cut > first) {
                lines.push_back({first, cut, cutWidth});
                first = cut;
                at = cut - 1;
                pen = inked = 0;
                continue;
            }
            pen += glyph.advance;
            if (!isBlank)
                inked = pen;
        }
        lines.push_back({first, end, pen});
    }
}

void Label::Content::measure() {
    float width = 0;
    for (auto& line : lines)
        width = std::max(width, line.width);
    extent = {width, naturalHeight() + distance() * static_cast<float>(lines.size() - 1)};
}

void Label::Content::place(Size area) {
    float height = extent.height;
    float left = horizontal == Align::Left ? 0 : horizontal == Align::Center ? 0.5f : 1;
    float above = vertical == VerticalAlign::Top ? 0 : vertical == VerticalAlign::Center ? 0.5f : 1;
    // Capital letters and digits stand in the middle of their line, and so in the middle of a button.
    float capitals = metrics.capHeight * size;
    float y = area.height - (area.height - height) * above - (naturalHeight() + capitals) / 2;
    pens.resize(glyphs.size());
    static std::vector<const TextGlyph*> ordered;
    for (auto& line : lines) {
        float x = (area.width - line.width) * left, baseline = rounded(y);
        auto put = [&](const TextGlyph& glyph) {
            // On whole pixels letters are sharp.
            pens[&glyph - glyphs.data()] = {rounded(x + glyph.offset.x), baseline + rounded(glyph.offset.y)};
            x += glyph.advance;
        };
        if (hasRightToLeft) {
            orderLine(glyphs.data() + line.first, glyphs.data() + line.end, ordered);
            for (auto* glyph : ordered)
                put(*glyph);
        } else {
            for (int i = line.first; i < line.end; ++i)
                put(glyphs[i]);
        }
        y -= distance();
    }

    pictures.clear();
    float border = outline;
    if (hasShadow)
        addPictures({nullptr, size, boldness(), border, shadowBlur}, shadowOffset);
    shadowEnd = static_cast<int>(pictures.size());
    if (border > 0)
        addPictures({nullptr, size, boldness(), border}, {});
    outlineEnd = static_cast<int>(pictures.size());
    addPictures({nullptr, size, boldness()}, {});
    isPlaced = true;
}

void Label::Content::addPictures(GlyphSheet::Style style, Vec2 offset) {
    for (float* length : {&style.size, &style.bold, &style.border, &style.blur})
        *length *= density;
    const float unit = 1 / density;
    GlyphSheet* sheet = nullptr;
    const Texture* page = nullptr;
    const Vec2* pen = pens.data();
    for (const TextGlyph& glyph : glyphs) {
        const Vec2 at = *pen++ + offset;
        if (glyph.face != style.face) {
            style.face = glyph.face;
            sheet = &GlyphSheet::of(style);
        }
        const GlyphPicture& picture = sheet->picture(glyph.glyph);
        if (!picture.page)
            continue;
        if (picture.page != page)
            keep(page = picture.page);
        const Rect& area = picture.area;
        pictures.push_back(
            {page,
             {area.x * unit + at.x, area.y * unit + at.y, area.width * unit, area.height * unit},
             picture.source});
    }
}

// Pages of earlier texts are kept, since a counter soon shows the same digits again.
void Label::Content::keep(const Texture* page) {
    if (std::ranges::none_of(pages, [page](const auto& kept) { return kept.get() == page; }))
        pages.push_back(page->shared_from_this());
}

std::shared_ptr<Label> Label::create(const std::string& text, const std::string& font, float size) {
    return makeNode<Label>(text, font, size, false);
}

std::shared_ptr<Label> Label::createSystem(const std::string& text, const std::string& font, float size) {
    return makeNode<Label>(text, font, size, true);
}

Label::Label() : content(std::make_unique<Content>()) {
    setAnchor({0.5f, 0.5f});
}

Label::~Label() = default;

bool Label::init(const std::string& text, const std::string& font, float size, bool system) {
    content->text = text;
    content->isSystem = system;
    content->setFont(Face::named(font, !system), size);
    reshape();
    return true;
}

// The text, its font or its boldness has changed: measures anew.
void Label::reshape() {
    content->shape();
    rewrap();
}

void Label::rewrap() {
    content->wrap(content->box.width);
    content->measure();
    Size size = content->extent;
    if (content->box.width > 0)
        size.width = content->box.width;
    if (content->box.height > 0)
        size.height = content->box.height;
    content->isPlaced = false;
    Node::setContentSize(size);
    changed();
}

void Label::setText(const std::string& text) {
    if (text == content->text)
        return;
    content->text = text;
    reshape();
}

const std::string& Label::text() const {
    return content->text;
}

void Label::setFont(const std::string& font, float size) {
    content->setFont(content->isSystem ? *content->face : Face::named(font, true), size);
    if (!content->isSystem) {
        content->outline = 0;
        content->bold = false;
    }
    reshape();
}

float Label::fontSize() const {
    return content->size;
}

void Label::setBox(Size box) {
    content->box = box;
    rewrap();
}

void Label::setContentSize(Size size) {
    setBox(size);
}

void Label::setAlignment(Align horizontal, VerticalAlign vertical) {
    content->horizontal = horizontal;
    content->vertical = vertical;
    restyle();
}

void Label::setLineHeight(float height) {
    content->lineHeight = height;
    rewrap();
}

Rect Label::textArea() const {
    const Content& c = *content;
    const float across = c.horizontal == Align::Left ? 0 : c.horizontal == Align::Center ? 0.5f : 1;
    const float up = c.vertical == VerticalAlign::Bottom ? 0 : c.vertical == VerticalAlign::Center ? 0.5f : 1;
    return {(contentSize().width - c.extent.width) * across, (contentSize().height - c.extent.height) * up,
            c.extent.width, c.extent.height};
}

void Label::setBold(bool bold) {
    content->bold = bold;
    reshape();
}

void Label::setOutline(ColorAlpha color, float width) {
    content->outlineColor = color;
    content->outline = std::max(0.0f, width);
    restyle();
}

void Label::setShadow(ColorAlpha color, Vec2 offset, float blur) {
    content->hasShadow = true;
    content->shadowColor = color;
    content->shadowOffset = offset;
    content->shadowBlur = std::max(0.0f, blur);
    restyle();
}

// The size stays, only the looks have changed.
void Label::restyle() {
    content->isPlaced = false;
    changed();
}

void Label::draw(DrawList& list, const Transform& toWindow) {
    // A text that is neither scaled nor turned stays sharp on whole pixels; an enlarged text needs finer
    // glyphs.
    Transform transform = toWindow;
    if (transform.a == 1 && transform.d == 1 && transform.b == 0 && transform.c == 0) {
        transform.tx = rounded(transform.tx);
        transform.ty = rounded(transform.ty);
    } else if (const float density = densityFor(transform, content->size); density > content->density) {
        content->density = density;
        content->isPlaced = false;
    }
    if (!content->isPlaced)
        content->place(contentSize());
    ColorAlpha opaque(kWhite, colorAlpha().alpha);
    ColorAlpha colors[] = {content->shadowColor * opaque, content->outlineColor * opaque, colorAlpha()};
    for (int i = 0; i < static_cast<int>(content->pictures.size()); ++i) {
        int layer = i < content->shadowEnd ? 0 : i < content->outlineEnd ? 1 : 2;
        auto& picture = content->pictures[i];
        list.addPicture(picture.page, transform, picture.area, picture.source, colors[layer]);
    }
}

bool Label::drawnArea(Rect& area) const {
    // Letters lean out of their lines by less than half their size.
    const Content& c = *content;
    Size text = c.extent;
    float margin = c.size / 2 + c.outline + 2 * c.shadowBlur +
                   std::max(std::abs(c.shadowOffset.x), std::abs(c.shadowOffset.y)) + 2;
    float x = margin + std::max(0.0f, text.width - contentSize().width);
    float y = margin + std::max(0.0f, text.height - contentSize().height);
    area = {-x, -y, contentSize().width + 2 * x, contentSize().height + 2 * y};
    return true;
}
