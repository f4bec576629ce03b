#pragma once

#include <cstdint>

struct Vec2 {
    float x = 0, y = 0;

    friend Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
    friend Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
    friend Vec2 operator*(Vec2 a, float factor) { return {a.x * factor, a.y * factor}; }
    friend bool operator==(Vec2, Vec2) = default;
};

struct Size {
    float width = 0, height = 0;

    // Counted from the lower left corner.
    Vec2 center() const { return {width / 2, height / 2}; }
    friend Size operator*(Size a, float factor) { return {a.width * factor, a.height * factor}; }
    friend bool operator==(Size, Size) = default;
};

// Origin at the lower left. The edges belong to the rectangle.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    float right() const { return x + width; }
    float top() const { return y + height; }
    Vec2 center() const { return {x + width / 2, y + height / 2}; }
    bool contains(Vec2 point) const {
        return point.x >= x && point.x <= right() && point.y >= y && point.y <= top();
    }
    bool intersects(const Rect& other) const {
        return x <= other.right() && other.x <= right() && y <= other.top() && other.y <= top();
    }
    // The smallest rectangle around this one and `other`.
    Rect united(const Rect& other) const;
    friend bool operator==(Rect, Rect) = default;
};

struct Color {
    std::uint8_t red = 255, green = 255, blue = 255;

    friend bool operator==(Color, Color) = default;
};

struct ColorAlpha {
    std::uint8_t red = 255, green = 255, blue = 255, alpha = 255;

    ColorAlpha() = default;
    ColorAlpha(std::uint8_t r, std::uint8_t g, std::uint8_t b, std::uint8_t a = 255)
        : red(r), green(g), blue(b), alpha(a) {}
    ColorAlpha(Color color, std::uint8_t a = 255) : ColorAlpha(color.red, color.green, color.blue, a) {}
    // Multiplies each channel, with 255 as 1.
    friend ColorAlpha operator*(ColorAlpha a, ColorAlpha b) {
        auto share = [](int x, int y) { return static_cast<std::uint8_t>((x * y + 127) / 255); };
        return {share(a.red, b.red), share(a.green, b.green), share(a.blue, b.blue), share(a.alpha, b.alpha)};
    }
    friend bool operator==(ColorAlpha, ColorAlpha) = default;
};

inline constexpr Color kWhite{255, 255, 255};
inline constexpr Color kBlack{0, 0, 0};

// x' = a x + c y + tx, y' = b x + d y + ty.
struct Transform {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    Vec2 apply(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    // The axis-aligned box around the transformed rectangle.
    Rect apply(const Rect& rect) const;
    // Applies `inner` first, then this transform.
    Transform operator*(const Transform& inner) const;
    // True when it leaves nothing to see, as with a scale of 0.
    bool isFlat() const;
    // The inverse of a flat transform maps everything to the origin.
    Transform inverse() const;
};
