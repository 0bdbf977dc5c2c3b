/*
 * Computes glows, shadows and reflections, each into a target picture apart from its source. The
 * size functions tell how large a target must be for the transformed shape and its blur; the
 * drawing functions then take that size as given and centre the source in it. Each picture goes
 * through the same steps: a channel is taken out as a Plane, projected into the target's size,
 * blurred, and turned back into pixels. Pixels are 0xAARRGGBB, with colour not multiplied by
 * alpha. Nothing is kept between calls.
 */
#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <numbers>

#include "platform/standin/effects/PixelEffects.h"
#include "platform/standin/effects/Plane.h"
#include "platform/standin/effects/Projection.h"

namespace Native {

namespace {

/// How much room a blur needs on each side.
double roomFor(float blur, float scale) {
    // Whole pixels, and none for a negative blur: 4.5 at scale 1 gives 5.
    return std::ceil(std::max(0.0, double{blur} * scale));
}

/// Effects that are larger than anything can hold have the largest size there is.
int toSize(double length) {
    // Comparing before the cast avoids an overflow, and a NaN fails the comparison too and so
    // gives INT32_MAX.
    return length < INT32_MAX ? static_cast<int>(std::ceil(length)) : INT32_MAX;
}

// The direction is in degrees: 0 points right and 90 down, as y grows with the rows.
Type::pointf along(float direction, float distance) {
    const double angle = direction * std::numbers::pi / 180;
    return {static_cast<float>(distance * std::cos(angle)),
            static_cast<float>(distance * std::sin(angle))};
}

/// One channel of a picture: alpha, or another one as alpha leaves it.
Plane channelOf(const uint32_t* pixels, int width, int height, int shift) {
    Plane plane(width, height);
    for (int y = 0; y < height; ++y) {
        std::transform(pixels, pixels + width, plane.row(y), [&](uint32_t pixel) {
            // Weighting by alpha keeps the colour of transparent pixels from bleeding into their
            // neighbours in a blur. Adding 127 rounds: a value of 200 under alpha 128 gives 25727
            // / 255 = 100. ReflectionEx divides the alpha out again at the end.
            const uint32_t alpha = pixel >> 24;
            return static_cast<uint8_t>(
                shift == 24 ? alpha : ((pixel >> shift & 0xFF) * alpha + 127) / 255);
        });
        pixels += width;
    }
    return plane;
}

/// Fills the target with one colour whose alpha the function gives.
template <typename Coverage>
void fill(uint32_t* target, int width, int height, uint32_t color, Coverage coverage) {
    // The coverage must be from 0 to 255 and scales only the alpha; the colour is written in full
    // even where nothing shows.
    const uint32_t alpha = color >> 24;
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            *target++ = (coverage(x, y) * alpha + 127) / 255 << 24 | (color & 0xFFFFFF);
        }
    }
}

constexpr uint32_t pack(uint8_t alpha, uint8_t red, uint8_t green, uint8_t blue) {
    return uint32_t{alpha} << 24 | uint32_t{red} << 16 | uint32_t{green} << 8 | blue;
}

/// The source through the map, its centre on the target's.
Plane project(const Plane& source, const Projection& projection, int width, int height,
              double shiftY = 0) {
    // Walks over the target and looks up where each pixel comes from, so that enlarging leaves no
    // holes. Without an inverse the loop doesn't run and the plane is returned as constructed.
    Plane target(width, height);
    for (int y = 0; y < height && projection.hasInverse(); ++y) {
        for (int x = 0; x < width; ++x) {
            // Measured from the centre of the target to the middle of the pixel: in a width of 4,
            // x = 0 gives -1.5 and x = 3 gives 1.5. A shiftY makes each row show what lies that
            // much further down.
            const Type::pointf from =
                projection.unmap(x + 0.5 - width / 2.0, y + 0.5 - height / 2.0 + shiftY);
            // Samples are counted from the middle of the first pixel, so the centre of 4 pixels is
            // 1.5. With an unchanged map the -1.5 from above lands on 0, the first pixel.
            const float value = source.sample(from.x + static_cast<float>(source.width() - 1) / 2,
                                              from.y + static_cast<float>(source.height() - 1) / 2);
            target.row(y)[x] = static_cast<uint8_t>(value + 0.5f);
        }
    }
    return target;
}

/// How opaque a reflection is at a place of it.
class Fade {
public:
    Fade(float startAlpha, float startPosition, float endAlpha, float endPosition, float direction,
         double width, double height)
        : startAlpha_(startAlpha),
          startPosition_(startPosition),
          endAlpha_(endAlpha),
          endPosition_(endPosition) {
        // Positions run from 0 to 1 across the box along the direction. For 90 degrees and a
        // height of 100 the length is 100, stepY_ is 0.01 and start_ is 0, so y = 25 lies at 0.25.
        // For 270 degrees stepY_ is -0.01 and start_ is 1, so the fade begins at the bottom. An
        // empty box keeps the zeros, which puts every place at 0.
        const Type::pointf unit = along(direction, 1);
        const double length = std::abs(unit.x) * width + std::abs(unit.y) * height;
        if (length > 0) {
            stepX_ = unit.x / length;
            stepY_ = unit.y / length;
            start_ = 0.5 - (stepX_ * width + stepY_ * height) / 2;
        }
    }

    double alphaAt(double x, double y) const {
        const double position = start_ + stepX_ * x + stepY_ * y;
        // Past the end nothing shows, even when endAlpha_ is above 0.
        if (position > endPosition_) {
            return 0;
        }
        const double length = endPosition_ - startPosition_;
        // Equal positions would divide by zero; startAlpha_ then holds up to the end. Otherwise,
        // with alpha going from 0.5 to 0 between positions 0 and 0.5, position 0.25 gives part 0.5
        // and alpha 0.25.
        const double part =
            length > 0 ? std::clamp((position - startPosition_) / length, 0., 1.) : 0;
        return std::clamp(startAlpha_ + (endAlpha_ - startAlpha_) * part, 0., 1.);
    }

private:
    double startAlpha_;
    double startPosition_;
    double endAlpha_;
    double endPosition_;
    double start_ = 0;
    double stepX_ = 0;
    double stepY_ = 0;
};

}  // namespace

int GetGlowWidth(int, int, int width, int, float radius) {
    return toSize(width + 2 * roomFor(radius, 1));
}

int GetGlowHeight(int, int, int, int height, float radius) {
    return toSize(height + 2 * roomFor(radius, 1));
}

int GetOuterShadowWidth(int width, int height, float sx, float sy, float kx, float ky, float blur,
                        float lengthX, float) {
    return toSize(Projection(sx, sy, kx, ky).width(width, height) + 2 * roomFor(blur, lengthX));
}

int GetOuterShadowHeight(int width, int height, float sx, float sy, float kx, float ky, float blur,
                         float, float lengthY) {
    return toSize(Projection(sx, sy, kx, ky).height(width, height) + 2 * roomFor(blur, lengthY));
}

int GetReflectionWidth(int width, int height, float sx, float sy, float kx, float ky, float blur,
                       float lengthX, float lengthY) {
    return GetOuterShadowWidth(width, height, sx, sy, kx, ky, blur, lengthX, lengthY);
}

int GetReflectionHeight(int width, int height, float endPosition, float sx, float sy, float kx,
                        float ky, float blur, float, float lengthY) {
    // Only the part of the source up to endPosition counts, since Fade hides the rest: a height of
    // 200 with 0.25 leaves 50. ReflectionEx makes up for the shorter target.
    const double shown = height * std::clamp(double{endPosition}, 0., 1.);
    return toSize(Projection(sx, sy, kx, ky).height(width, shown) + 2 * roomFor(blur, lengthY));
}

Type::rectf GetOuterShadowRect(const Type::rectf& rect, const Type::rectf&, float blur,
                               float direction, float distance, int alignment, float sx, float sy,
                               float kx, float ky, float lengthX, float lengthY) {
    const Projection projection(sx, sy, kx, ky);
    const double width = projection.width(rect.width, rect.height) + 2 * roomFor(blur, lengthX);
    const double height = projection.height(rect.width, rect.height) + 2 * roomFor(blur, lengthY);
    // The centre of the shape, seen from the point that stays.
    const double fromX = (1 - alignment % 3) * rect.width / 2.;
    // The alignment numbers a grid of three by three, row by row, with column alignment % 3 and
    // row alignment / 3. For 3, the middle of the left edge, a width of 100 gives fromX = 50 and
    // fromY = 0; for 4 both are 0 and the centre itself stays.
    const double fromY = (1 - alignment / 3) * rect.height / 2.;
    const Type::pointf to = projection.map(fromX, fromY);
    const Type::pointf offset = along(direction, distance);
    // The centre of the rect less fromX is the fixed point; adding the mapped vector and the
    // offset gives the centre of the shadow, and half the size leads back to its corner.
    const double x = rect.x + rect.width / 2. - fromX + to.x + offset.x * lengthX - width / 2;
    const double y = rect.y + rect.height / 2. - fromY + to.y + offset.y * lengthY - height / 2;
    return {static_cast<float>(x), static_cast<float>(y), static_cast<float>(width),
            static_cast<float>(height)};
}

Type::pointf Glow(uint32_t* target, const uint32_t* source, int targetWidth, int targetHeight,
                  uint8_t alpha, uint8_t red, uint8_t green, uint8_t blue, float radius, int, int,
                  int width, int height, float lengthX, float) {
    // The map that changes nothing only centres the shape in the larger target, which gives the
    // blur room to spread.
    Plane light = project(channelOf(source, width, height, 24), Projection(1, 1, 0, 0), targetWidth,
                          targetHeight);
    light.blur(BlurReach(radius * lengthX, targetWidth + targetHeight));
    // At the edge of the shape half of the light is left; there the glow is still full.
    fill(target, targetWidth, targetHeight, pack(alpha, red, green, blue),
         [&](int x, int y) { return std::min(2u * light.row(y)[x], 255u); });
    // The target extends past the source by this room on each side, so a room of 5 puts its corner
    // at (-5, -5) from the source's.
    const auto room = static_cast<float>(roomFor(radius, lengthX));
    return {-room, -room};
}

void OuterShadow(uint32_t* target, const uint32_t* source, int targetWidth, int targetHeight,
                 uint8_t alpha, uint8_t red, uint8_t green, uint8_t blue, float blur, float, float,
                 int, float sx, float sy, float kx, float ky, bool, int, int, int width, int height,
                 float lengthX, float) {
    // Only the form of the shadow is made here; GetOuterShadowRect works out its place from
    // direction, distance and alignment.
    Plane shade = project(channelOf(source, width, height, 24), Projection(sx, sy, kx, ky),
                          targetWidth, targetHeight);
    shade.blur(BlurReach(blur * lengthX, targetWidth + targetHeight));
    fill(target, targetWidth, targetHeight, pack(alpha, red, green, blue),
         [&](int x, int y) -> uint32_t { return shade.row(y)[x]; });
}

Type::pointf ReflectionEx(uint32_t* target, const uint32_t* source, int targetWidth,
                          int targetHeight, float blur, float, float, int, float startAlpha,
                          float startPosition, float endAlpha, float endPosition,
                          float fadeDirection, float sx, float sy, float kx, float ky, bool, int,
                          int, int width, int height, float lengthX, float lengthY) {
    const Projection projection(sx, sy, kx, ky);
    const double wholeWidth = projection.width(width, height);
    const double wholeHeight = projection.height(width, height);
    const double roomX = roomFor(blur, lengthX);
    const double roomY = roomFor(blur, lengthY);
    const Fade fade(startAlpha, startPosition, endAlpha, endPosition, fadeDirection, wholeWidth,
                    wholeHeight);
    // The target may be cut at the bottom, where nothing shows any more.
    const double cut = targetHeight / 2. - roomY - wholeHeight / 2;

    // The fade is worked out once for all four channels. Taking off the room counts the places
    // from the corner of the reflection, not of the target.
    Plane weights(targetWidth, targetHeight);
    for (int y = 0; y < targetHeight; ++y) {
        for (int x = 0; x < targetWidth; ++x) {
            weights.row(y)[x] =
                static_cast<uint8_t>(255 * fade.alphaAt(x + 0.5 - roomX, y + 0.5 - roomY) + 0.5);
        }
    }
    const auto reflect = [&](int shift) {
        // The cut keeps the top in place. With a whole height of 200 and a room of 10, a target of
        // 120 rows instead of 220 gives 60 - 10 - 100 = -50, so row y is looked up at y + 0.5 -
        // 110, just as in the full target.
        Plane plane = project(channelOf(source, width, height, shift), projection, targetWidth,
                              targetHeight, cut);
        // Fading before the blur softens the edge where the reflection ends as well.
        for (int y = 0; y < targetHeight; ++y) {
            std::transform(plane.row(y), plane.row(y) + targetWidth, weights.row(y), plane.row(y),
                           [](uint32_t value, uint32_t weight) {
                               return static_cast<uint8_t>((value * weight + 127) / 255);
                           });
        }
        plane.blur(BlurReach(blur * lengthX, targetWidth + targetHeight));
        return plane;
    };
    // Blue, green, red and alpha, so that plane i belongs at bit 8 * i.
    const std::array planes{reflect(0), reflect(8), reflect(16), reflect(24)};
    for (int y = 0; y < targetHeight; ++y) {
        for (int x = 0; x < targetWidth; ++x) {
            const uint32_t alpha = planes[3].row(y)[x];
            uint32_t pixel = alpha << 24;
            // Divides out the alpha that channelOf multiplied in: 50 under alpha 100 gives (12750
            // + 50) / 100 = 128. Alpha 0 is skipped, as it can't divide, and the limit of 255
            // catches values that rounding has left above their alpha.
            for (size_t i = 0; i < 3 && alpha > 0; ++i) {
                const uint32_t value = planes[i].row(y)[x];
                pixel |= std::min((value * 255 + alpha / 2) / alpha, 255u) << 8 * i;
            }
            *target++ = pixel;
        }
    }
    return {static_cast<float>(-roomX), static_cast<float>(-roomY)};
}

}  // namespace Native
