#pragma once

#include <cstdint>

struct SkISize {
    int32_t width = 0;
    int32_t height = 0;
};

struct SkIRect {
    int32_t left = 0;
    int32_t top = 0;
    int32_t right = 0;
    int32_t bottom = 0;

    int32_t width() const { return right - left; }
    int32_t height() const { return bottom - top; }
    bool isEmpty() const { return left >= right || top >= bottom; }
    /// Shrinks to the part that both share; false, and empty, when there is none.
    bool intersect(const SkIRect& other);

    bool operator==(const SkIRect&) const = default;
};

struct SkRect {
    float left = 0;
    float top = 0;
    float right = 0;
    float bottom = 0;

    static SkRect MakeXYWH(float x, float y, float width, float height) {
        return {x, y, x + width, y + height};
    }
    static SkRect Make(const SkIRect& rect);

    float width() const { return right - left; }
    float height() const { return bottom - top; }
    /// Also true for rectangles with a NaN edge.
    bool isEmpty() const { return !(left < right && top < bottom); }
    bool intersect(const SkRect& other);
    void outset(float dx, float dy);
    /// Left before right, top before bottom.
    SkRect sorted() const;
    /// The pixels whose centre lies inside, limited to what an image can hold.
    SkIRect roundToPixels() const;
    /// The pixels that are touched at all.
    SkIRect roundOut() const;

    bool operator==(const SkRect&) const = default;
};
