#pragma once

#include <cstdint>

/// Effects on pictures. Pixels are packed 32-bit words that aren't premultiplied; lengths are
/// pixels, angles degrees clockwise from the right, colours four bytes, and scales, positions and
/// alphas fractions. The last two arguments scale the lengths.
namespace Native {

namespace Type {
struct rectf {
    float x = 0;
    float y = 0;
    float width = 0;
    float height = 0;
};
struct pointf {
    float x = 0;
    float y = 0;
};
}  // namespace Type

/// Sizes that the target of an effect must have.
int GetGlowWidth(int x, int y, int width, int height, float radius);
int GetGlowHeight(int x, int y, int width, int height, float radius);
int GetOuterShadowWidth(int width, int height, float sx, float sy, float kx, float ky, float blur,
                        float lengthX, float lengthY);
int GetOuterShadowHeight(int width, int height, float sx, float sy, float kx, float ky, float blur,
                         float lengthX, float lengthY);
int GetReflectionWidth(int width, int height, float sx, float sy, float kx, float ky, float blur,
                       float lengthX, float lengthY);
int GetReflectionHeight(int width, int height, float endPosition, float sx, float sy, float kx,
                        float ky, float blur, float lengthX, float lengthY);
/// Where the shadow of a rectangle falls. The alignment counts from 0, top left, to 8, bottom
/// right, and names the point that stays in place.
Type::rectf GetOuterShadowRect(const Type::rectf& rect, const Type::rectf& same, float blur,
                               float direction, float distance, int alignment, float sx, float sy,
                               float kx, float ky, float lengthX, float lengthY);

/// These write alpha, red, green and blue from the highest byte down, and answer the offset of the
/// target's origin from the source's.
Type::pointf Glow(uint32_t* target, const uint32_t* source, int targetWidth, int targetHeight,
                  uint8_t alpha, uint8_t red, uint8_t green, uint8_t blue, float radius, int x,
                  int y, int width, int height, float lengthX, float lengthY);
/// The target is the shadow alone; direction, distance and alignment only place it.
void OuterShadow(uint32_t* target, const uint32_t* source, int targetWidth, int targetHeight,
                 uint8_t alpha, uint8_t red, uint8_t green, uint8_t blue, float blur,
                 float direction, float distance, int alignment, float sx, float sy, float kx,
                 float ky, bool rotatesWithShape, int x, int y, int width, int height,
                 float lengthX, float lengthY);

/// These keep the order of the bytes, red in the lowest one.
Type::pointf ReflectionEx(uint32_t* target, const uint32_t* source, int targetWidth,
                          int targetHeight, float blur, float direction, float distance,
                          int alignment, float startAlpha, float startPosition, float endAlpha,
                          float endPosition, float fadeDirection, float sx, float sy, float kx,
                          float ky, bool rotatesWithShape, int x, int y, int width, int height,
                          float lengthX, float lengthY);
void InnerShadow(uint32_t* pixels, int width, int height, uint8_t alpha, uint8_t red, uint8_t green,
                 uint8_t blue, float blur, float direction, float distance, float lengthX,
                 float lengthY);
void SoftEdge(uint32_t* pixels, int width, int height, float radius, float lengthX, float lengthY);
/// 0 none, 1 circle, 2 relaxed inset, 4 cool slant, 5 angle, 6 soft round.
void Bevel2(uint32_t* pixels, int width, int height, int style, float lengthX, float lengthY);

void Grayscale(uint32_t* pixels, int width, int height, bool unused);
void BiLevel(uint32_t* pixels, int width, int height, float threshold);
/// Brightness and contrast reach from -1 to 1.
void Luminance(uint32_t* pixels, int width, int height, float brightness, float contrast);
/// Dark pixels take the first colour, light ones the second.
void Duotone(uint32_t* pixels, int width, int height, uint8_t alpha1, uint8_t blue1, uint8_t green1,
             uint8_t red1, uint8_t alpha2, uint8_t blue2, uint8_t green2, uint8_t red2);

}  // namespace Native
