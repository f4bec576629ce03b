#include "engine/tree/Geometry.h"

#include <algorithm>
#include <cmath>

Rect Rect::united(const Rect& other) const {
    const float left = std::min(x, other.x), bottom = std::min(y, other.y);
    return {left, bottom, std::max(right(), other.right()) - left, std::max(top(), other.top()) - bottom};
}

Rect Transform::apply(const Rect& rect) const {
    const Vec2 corner = apply(Vec2{rect.x, rect.y});
    const float acrossX = a * rect.width, acrossY = b * rect.width;
    const float upX = c * rect.height, upY = d * rect.height;
    return {corner.x + std::min(acrossX, 0.0f) + std::min(upX, 0.0f),
            corner.y + std::min(acrossY, 0.0f) + std::min(upY, 0.0f), std::abs(acrossX) + std::abs(upX),
            std::abs(acrossY) + std::abs(upY)};
}

Transform Transform::operator*(const Transform& inner) const {
    return {a * inner.a + c * inner.b, b * inner.a + d * inner.b,        a * inner.c + c * inner.d,
            b * inner.c + d * inner.d, a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
}

bool Transform::isFlat() const {
    return std::abs(a * d - b * c) < 1e-12f;
}

Transform Transform::inverse() const {
    if (isFlat())
        return {0, 0, 0, 0, 0, 0};
    const float factor = 1 / (a * d - b * c);
    return {d * factor,
            -b * factor,
            -c * factor,
            a * factor,
            (c * ty - d * tx) * factor,
            (b * tx - a * ty) * factor};
}
