#pragma once

#include "common/graphics/AffineTransform.h"
#include "common/graphics/Rect.h"
#include "common/graphics/Region.h"
#include "common/renderer/ArrowStyle.h"
#include "common/renderer/StrokeType.h"

#include <span>
#include <string>
#include <string_view>

namespace qro_common {
class FontManager;
}

namespace qro_graphics {
class Bitmap;
class Path;
}  // namespace qro_graphics

namespace qro_renderer {

class Attribute;

// Everything that the engine draws goes through this interface. The platform implements it and
// makes canvases with CanvasFactory.
//
// A renderer gets or creates an attribute, sets its fields, calls SetAttribute and draws. Text
// comes as bytes in the encoding of the attribute, as UTF-16 units or as code points; `count`
// counts these, and (x, y) is the start of the baseline. Whatever is saved or pushed must be put
// back; see CanvasStateGuard.
class Canvas {
public:
    // Text effects are the font size divided by these.
    static constexpr float EMBOSS_DISTANCE = 30;
    static constexpr float SHADOW_DISTANCE = 15;
    static constexpr float STROKE_OUTLINE = 5;

    enum FLIP_STATE : int { NO_FLIP = 0, FLIP_VERTICAL = 1, FLIP_HORIZONTAL = 2 };
    // No canvas draws differently for it.
    enum COLOR_CONFIG : int { DEFAULT_COLORS = 0, LINE_TILE_COLORS = 3 };

    struct PlacedGlyph {
        unsigned int id = 0;  // in the font file
        float x = 0;
        float y = 0;
    };

    Canvas(qro_common::FontManager& fontManager, float opacity)
        : opacity_(opacity), fontManager_(&fontManager) {}
    // Opaque, with the font manager of the engine.
    explicit Canvas(qro_graphics::Bitmap* bitmap);
    Canvas(const Canvas&) = default;
    Canvas& operator=(const Canvas&) = delete;
    virtual ~Canvas() = default;

    // The length of the UTF-8 sequence that starts with the byte; 7 when none does.
    static int GetUtf8CharByteCount(unsigned char lead);

    // The alpha of every attribute is multiplied by it, from the next SetAttribute on.
    float GetOpacity() const { return opacity_; }
    void SetOpacity(float opacity) { opacity_ = opacity; }
    // Null when the canvas was made before the engine had a font manager.
    qro_common::FontManager* GetFontManager() const { return fontManager_; }
    const qro_graphics::AffineTransform& GetTransform() const { return transform_; }

    // The canvas reads the attribute now and refers to it until the next one. Never null.
    virtual void SetAttribute(Attribute* attribute) = 0;
    // The current attribute, or the canvas's own when none was set.
    virtual Attribute* GetAttribute() = 0;
    // A new default attribute and a copy of the current one; the caller's.
    virtual Attribute* CreateAttribute() = 0;
    virtual Attribute* CloneAttribute() = 0;

    // Keep the transform and the clip until Restore, and return how many are kept. A layer is drawn
    // apart and comes down with the attribute's paint, or plainly without one.
    virtual int Save() = 0;
    virtual int SaveLayer(const qro_graphics::Rect& bounds, Attribute* attribute) = 0;
    virtual void Restore() = 0;

    // Multiplies every 32-bit pixel by its alpha, in place.
    virtual qro_graphics::Bitmap& ConvertBitmapToMultiplyColorBitmap(qro_graphics::Bitmap& bitmap,
                                                                     bool swapRedBlue) = 0;

    // Answer whether anything is left to draw on.
    virtual bool ClipRect(const qro_graphics::Rect& rect, qro_graphics::Region::OP operation) = 0;
    virtual bool ClipPath(const qro_graphics::Path& path, qro_graphics::Region::OP operation) = 0;

    // Null when the canvas draws on a surface of the platform.
    virtual qro_graphics::Bitmap* GetBitmap() = 0;

    virtual void DrawArc(const qro_graphics::Rect& oval, float startAngle, float sweepAngle,
                         bool useCenter) = 0;
    // False for a null bitmap.
    virtual bool DrawBitmap(const qro_graphics::Bitmap* bitmap, float x, float y,
                            COLOR_CONFIG config) = 0;
    virtual bool DrawBitmapRect(const qro_graphics::Bitmap* bitmap, const qro_graphics::Rect* src,
                                const qro_graphics::Rect& dst) = 0;

    virtual void Translate(float dx, float dy) = 0;
    virtual void Scale(float sx, float sy) = 0;
    virtual void Rotate(float degrees) = 0;
    // Moves to the rectangle's corner, then rotates.
    virtual bool RotateAxis(const qro_graphics::Rect& rect, float degrees) = 0;
    virtual void Skew(float sx, float sy) = 0;
    // Mirrors about the middle of the rectangle.
    virtual void Flip(const qro_graphics::Rect& rect, FLIP_STATE state) = 0;

    // Fills the clip and becomes the second colour of the attribute.
    virtual void DrawColor(unsigned int argb) = 0;

    // Text with the effects of the attribute, in one call when `whole` is set, else character by
    // character.
    virtual void DrawString(const std::string& text, int count, float x, float y, bool whole) = 0;
    virtual void DrawString(const char* text, int count, float x, float y, bool whole) = 0;
    virtual void DrawString(const char16_t* text, int count, float x, float y, bool whole) = 0;
    virtual void DrawString(const char32_t* text, int count, float x, float y, bool whole) = 0;
    virtual void DrawString(const char* text, int start, int count, float x, float y,
                            bool whole) = 0;
    virtual void DrawString(const char16_t* text, int start, int count, float x, float y,
                            bool whole) = 0;
    virtual void DrawString(const char32_t* text, int start, int count, float x, float y,
                            bool whole) = 0;
    virtual void DrawChar(char16_t character, float x, float y) = 0;
    virtual void DrawChar(char32_t character, float x, float y) = 0;

    // The glyph of the attribute's font for a character; 0 when it has none.
    virtual unsigned int FindGlyph(char32_t character) = 0;
    // The glyphs that show a piece of text together, with the effects of the attribute and in its
    // font. Both follow the order of reading.
    virtual void DrawGlyphs(std::span<const PlacedGlyph> glyphs, std::u32string_view text) = 0;

    virtual void DrawPath(const qro_graphics::Path* path) = 0;
    virtual void DrawOval(const qro_graphics::Rect& rect) = 0;

    // An element of the matrix in force, in the order of AffineTransform.
    virtual float GetTrasnformIndex(unsigned int index) = 0;

    // Text without effects, character by character.
    virtual void DrawSimpleString(const std::string& text, int count, float x, float y) = 0;
    virtual void DrawSimpleString(const char* text, int count, float x, float y) = 0;
    virtual void DrawSimpleString(const char16_t* text, int count, float x, float y) = 0;
    virtual void DrawSimpleString(const char32_t* text, int count, float x, float y) = 0;
    virtual void DrawSimpleString(const char* text, int start, int count, float x, float y) = 0;
    virtual void DrawSimpleString(const char16_t* text, int start, int count, float x, float y) = 0;
    virtual void DrawSimpleString(const char32_t* text, int start, int count, float x, float y) = 0;

    // Text without effects, in one call.
    virtual void DrawWholeString(const std::string& text, int count, float x, float y) = 0;
    virtual void DrawWholeString(const char* text, int count, float x, float y) = 0;
    virtual void DrawWholeString(const char16_t* text, int count, float x, float y) = 0;
    virtual void DrawWholeString(const char32_t* text, int count, float x, float y) = 0;
    virtual void DrawWholeString(const char* text, int start, int count, float x, float y) = 0;
    virtual void DrawWholeString(const char16_t* text, int start, int count, float x, float y) = 0;
    virtual void DrawWholeString(const char32_t* text, int start, int count, float x, float y) = 0;

    // Hollow text.
    virtual void DrawSimpleStringPath(const std::string& text, float x, float y) = 0;
    virtual void DrawSimpleStringPath(const char* text, int count, float x, float y) = 0;
    virtual void DrawSimpleStringPath(const char* text, int start, int count, float x, float y) = 0;

    // An arrow head at the first point that points away from the second.
    virtual void DrawArrowHead(float& x1, float& y1, float& x2, float& y2,
                               const ArrowStyle* style) = 0;
    // Moves to the first point and turns the x axis towards the second; writes their distance.
    virtual bool RotateAxis(float x1, float y1, float x2, float y2, float& length) = 0;

    // One period of a wave across the width.
    virtual void DrawLineWave(StrokeType::TYPE type, float x, float y, float width, float height,
                              float weight, bool twoWaves) = 0;
    virtual void DrawLine(float x1, float y1, float x2, float y2) = 0;

    virtual void DrawRect(float x, float y, float width, float height) = 0;
    virtual void DrawRect(const qro_graphics::Rect& rect) = 0;
    virtual void FillRect(float x, float y, float width, float height) = 0;
    virtual void FillRect(const qro_graphics::Rect& rect) = 0;
    virtual void DrawRoundRect(float x, float y, float width, float height, float rx, float ry) = 0;
    virtual void FillRoundRect(float x, float y, float width, float height, float rx, float ry) = 0;
    virtual void DrawRoundRect(const qro_graphics::Rect& rect, float rx, float ry) = 0;
    virtual void FillRoundRect(const qro_graphics::Rect& rect, float rx, float ry) = 0;
    virtual void DrawCircle(float cx, float cy, float radius) = 0;
    virtual void FillCircle(float cx, float cy, float radius) = 0;

    // Save and then clip; true even when nothing is left to draw on.
    virtual bool PushClip(const qro_graphics::Rect& rect) = 0;
    virtual bool PushClip(float x, float y, float width, float height) = 0;
    virtual bool PushClip(float x, float y, float width, float height,
                          qro_graphics::Region::OP operation) = 0;
    virtual void PopClip() = 0;

    // The outlines of the text, stroked with strokeWidth / STROKE_OUTLINE.
    virtual void DrawOutLine(const std::string& text, int count, float x, float y,
                             float strokeWidth) = 0;
    virtual void DrawOutLine(const char* text, int count, float x, float y, float strokeWidth) = 0;
    virtual void DrawOutLine(const char* text, int start, int count, float x, float y,
                             float strokeWidth) = 0;
    virtual void DrawOutLine(const char16_t* text, int count, float x, float y,
                             float strokeWidth) = 0;
    virtual void DrawOutLine(const char16_t* text, int start, int count, float x, float y,
                             float strokeWidth) = 0;
    virtual void DrawOutLine(const char32_t* text, int count, float x, float y,
                             float strokeWidth) = 0;
    virtual void DrawOutLine(const char32_t* text, int start, int count, float x, float y,
                             float strokeWidth) = 0;

    // The text in the colour, moved right by the offset.
    virtual void DrawShadow(const std::string& text, int count, float x, float y, float offset,
                            unsigned int argb) = 0;
    virtual void DrawShadow(const char* text, int count, float x, float y, float offset,
                            unsigned int argb) = 0;
    virtual void DrawShadow(const char* text, int start, int count, float x, float y, float offset,
                            unsigned int argb) = 0;
    virtual void DrawShadow(const char16_t* text, int count, float x, float y, float offset,
                            unsigned int argb) = 0;
    virtual void DrawShadow(const char32_t* text, int count, float x, float y, float offset,
                            unsigned int argb) = 0;
    virtual void DrawShadow(const char16_t* text, int start, int count, float x, float y,
                            float offset, unsigned int argb) = 0;
    virtual void DrawShadow(const char32_t* text, int start, int count, float x, float y,
                            float offset, unsigned int argb) = 0;

    // Writes the bounds of the clip unless it is empty; answers whether it is not.
    virtual bool GetClipBounds(qro_graphics::Rect& bounds) = 0;

private:
    float opacity_;
    qro_common::FontManager* fontManager_;
    qro_graphics::AffineTransform transform_;
};

}  // namespace qro_renderer
