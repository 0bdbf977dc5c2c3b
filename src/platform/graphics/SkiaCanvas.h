#pragma once

#include <algorithm>
#include <string>
#include <string_view>

#include "common/renderer/Canvas.h"
#include "common/renderer/CanvasStateGuard.h"
#include "platform/graphics/SkiaAttribute.h"
#include "platform/graphics/SkiaRef.h"
#include "platform/graphics/SkiaTextSpan.h"
#include "platform/standin/skia/SkCanvas.h"

namespace qro_ni {

class SkiaPath;

// The canvas that all pages are drawn on: screens, bitmaps, recorded pictures and, through
// SkiaPdfCanvas, PDF files. Its attributes are SkiaAttributes, its paths SkiaPaths and its bitmaps
// SkiaBitmaps.
class SkiaCanvas : public qro_renderer::Canvas {
public:
    // The flags of all constructors have no effect.

    // Draws on a canvas that stays the caller's.
    SkiaCanvas(qro_common::FontManager& fontManager, SkCanvas* canvas, bool flag, float opacity);
    // Draw into a bitmap, which must outlive the canvas; the second one opaquely, with the font
    // manager of the engine.
    SkiaCanvas(qro_common::FontManager& fontManager, qro_graphics::Bitmap* bitmap, float opacity,
               bool ignored, bool flag);
    SkiaCanvas(qro_graphics::Bitmap* bitmap, bool flag);
    // Draws nothing until it is given a canvas.
    SkiaCanvas(qro_common::FontManager& fontManager, bool flag);
    ~SkiaCanvas() override;

    SkCanvas* GetSkCanvas() const { return canvas_; }
    // The canvas stays the caller's.
    void SetSkCanvas(SkCanvas* canvas);

    void SetAttribute(qro_renderer::Attribute* attribute) override;
    qro_renderer::Attribute* GetAttribute() override { return &Current(); }
    qro_renderer::Attribute* CreateAttribute() override { return new SkiaAttribute; }
    qro_renderer::Attribute* CloneAttribute() override { return new SkiaAttribute(Current()); }

    int Save() override;
    int SaveLayer(const qro_graphics::Rect& bounds, qro_renderer::Attribute* attribute) override;
    void Restore() override;
    bool ClipRect(const qro_graphics::Rect& rect, qro_graphics::Region::OP operation) override;
    bool ClipPath(const qro_graphics::Path& path, qro_graphics::Region::OP operation) override;
    bool PushClip(const qro_graphics::Rect& rect) override;
    bool PushClip(float x, float y, float width, float height) override;
    bool PushClip(float x, float y, float width, float height,
                  qro_graphics::Region::OP operation) override;
    void PopClip() override { Restore(); }
    bool GetClipBounds(qro_graphics::Rect& bounds) override;

    void Translate(float dx, float dy) override;
    void Scale(float sx, float sy) override;
    void Rotate(float degrees) override;
    bool RotateAxis(const qro_graphics::Rect& rect, float degrees) override;
    bool RotateAxis(float x1, float y1, float x2, float y2, float& length) override;
    void Skew(float sx, float sy) override;
    void Flip(const qro_graphics::Rect& rect, FLIP_STATE state) override;
    float GetTrasnformIndex(unsigned int index) override;

    qro_graphics::Bitmap* GetBitmap() override { return bitmap_; }
    qro_graphics::Bitmap& ConvertBitmapToMultiplyColorBitmap(qro_graphics::Bitmap& bitmap,
                                                             bool swapRedBlue) override;
    bool DrawBitmap(const qro_graphics::Bitmap* bitmap, float x, float y,
                    COLOR_CONFIG config) override;
    bool DrawBitmapRect(const qro_graphics::Bitmap* bitmap, const qro_graphics::Rect* src,
                        const qro_graphics::Rect& dst) override;

    void DrawColor(unsigned int argb) override;
    void DrawArc(const qro_graphics::Rect& oval, float startAngle, float sweepAngle,
                 bool useCenter) override;
    void DrawOval(const qro_graphics::Rect& rect) override;
    void DrawRect(float x, float y, float width, float height) override;
    void DrawRect(const qro_graphics::Rect& rect) override;
    void FillRect(float x, float y, float width, float height) override;
    void FillRect(const qro_graphics::Rect& rect) override;
    void DrawRoundRect(float x, float y, float width, float height, float rx, float ry) override;
    void FillRoundRect(float x, float y, float width, float height, float rx, float ry) override;
    void DrawRoundRect(const qro_graphics::Rect& rect, float rx, float ry) override;
    void FillRoundRect(const qro_graphics::Rect& rect, float rx, float ry) override;
    void DrawCircle(float cx, float cy, float radius) override;
    void FillCircle(float cx, float cy, float radius) override;

    void DrawLine(float x1, float y1, float x2, float y2) override;
    // A line of wave tiles.
    void DrawWave(float x1, float y1, float x2, float y2);
    void DrawLineWave(qro_renderer::StrokeType::TYPE type, float x, float y, float width,
                      float height, float weight, bool twoWaves) override;
    // A pattern fill takes the place of the path's own colour and outline.
    void DrawPath(const qro_graphics::Path* path) override;
    // Nothing is drawn over a filled head until the clip is restored.
    void DrawArrowHead(float& x1, float& y1, float& x2, float& y2,
                       const qro_renderer::ArrowStyle* style) override;
    float GetArrowRadius();

    // Characters that the font can't show are drawn with another one, fitted to the width that the
    // font would have given them.
    void DrawChar(char16_t character, float x, float y) override;
    void DrawChar(char32_t character, float x, float y) override;
    // A character with the effects of the attribute; the colour has no effect.
    void DrawFontEffect(char16_t character, float x, float y, unsigned int argb);
    void DrawFontEffect(char32_t character, float x, float y, unsigned int argb);

    // The start and the count of a part of a `const char*` text are characters. Everywhere else
    // they are units of the text's type.
    void DrawString(const std::string& text, int count, float x, float y, bool whole) override {
        DrawText(Span(text, count), x, y, whole);
    }
    void DrawString(const char* text, int count, float x, float y, bool whole) override {
        DrawText(Span(text, count), x, y, whole);
    }
    void DrawString(const char16_t* text, int count, float x, float y, bool whole) override {
        DrawText(Span(text, count), x, y, whole);
    }
    void DrawString(const char32_t* text, int count, float x, float y, bool whole) override {
        DrawText(Span(text, count), x, y, whole);
    }
    void DrawString(const char* text, int start, int count, float x, float y, bool whole) override {
        DrawText(Span(text, start, count), x, y, whole);
    }
    void DrawString(const char16_t* text, int start, int count, float x, float y,
                    bool whole) override {
        DrawText(Span(text, start, count), x, y, whole);
    }
    void DrawString(const char32_t* text, int start, int count, float x, float y,
                    bool whole) override {
        DrawText(Span(text, start, count), x, y, whole);
    }

    unsigned int FindGlyph(char32_t character) override;
    void DrawGlyphs(std::span<const PlacedGlyph> glyphs, std::u32string_view text) override;

    void DrawSimpleString(const std::string& text, int count, float x, float y) override {
        DrawCharacters(Span(text, count), x, y);
    }
    void DrawSimpleString(const char* text, int count, float x, float y) override {
        DrawCharacters(Span(text, count), x, y);
    }
    void DrawSimpleString(const char16_t* text, int count, float x, float y) override {
        DrawCharacters(Span(text, count), x, y);
    }
    void DrawSimpleString(const char32_t* text, int count, float x, float y) override {
        DrawCharacters(Span(text, count), x, y);
    }
    void DrawSimpleString(const char* text, int start, int count, float x, float y) override {
        DrawCharacters(Span(text, start, count), x, y);
    }
    void DrawSimpleString(const char16_t* text, int start, int count, float x, float y) override {
        DrawCharacters(Span(text, start, count), x, y);
    }
    void DrawSimpleString(const char32_t* text, int start, int count, float x, float y) override {
        DrawCharacters(Span(text, start, count), x, y);
    }

    void DrawWholeString(const std::string& text, int count, float x, float y) override {
        DrawSpan(Span(text, count), x, y);
    }
    void DrawWholeString(const char* text, int count, float x, float y) override {
        DrawSpan(Span(text, count), x, y);
    }
    void DrawWholeString(const char16_t* text, int count, float x, float y) override {
        DrawSpan(Span(text, count), x, y);
    }
    void DrawWholeString(const char32_t* text, int count, float x, float y) override {
        DrawSpan(Span(text, count), x, y);
    }
    void DrawWholeString(const char* text, int start, int count, float x, float y) override {
        DrawSpan(Span(text, start, count), x, y);
    }
    void DrawWholeString(const char16_t* text, int start, int count, float x, float y) override {
        DrawSpan(Span(text, start, count), x, y);
    }
    void DrawWholeString(const char32_t* text, int start, int count, float x, float y) override {
        DrawSpan(Span(text, start, count), x, y);
    }

    void DrawOutLine(const std::string& text, int count, float x, float y,
                     float strokeWidth) override {
        DrawOutline(Span(text, count), x, y, strokeWidth);
    }
    void DrawOutLine(const char* text, int count, float x, float y, float strokeWidth) override {
        DrawOutline(Span(text, count), x, y, strokeWidth);
    }
    void DrawOutLine(const char16_t* text, int count, float x, float y,
                     float strokeWidth) override {
        DrawOutline(Span(text, count), x, y, strokeWidth);
    }
    void DrawOutLine(const char32_t* text, int count, float x, float y,
                     float strokeWidth) override {
        DrawOutline(Span(text, count), x, y, strokeWidth);
    }
    void DrawOutLine(const char* text, int start, int count, float x, float y,
                     float strokeWidth) override {
        DrawOutline(Span(text, start, count), x, y, strokeWidth);
    }
    void DrawOutLine(const char16_t* text, int start, int count, float x, float y,
                     float strokeWidth) override {
        DrawOutline(Span(text, start, count), x, y, strokeWidth);
    }
    void DrawOutLine(const char32_t* text, int start, int count, float x, float y,
                     float strokeWidth) override {
        DrawOutline(Span(text, start, count), x, y, strokeWidth);
    }

    void DrawShadow(const std::string& text, int count, float x, float y, float offset,
                    unsigned int argb) override {
        DrawCopy(Span(text, count), x, y, offset, argb);
    }
    void DrawShadow(const char* text, int count, float x, float y, float offset,
                    unsigned int argb) override {
        DrawCopy(Span(text, count), x, y, offset, argb);
    }
    void DrawShadow(const char16_t* text, int count, float x, float y, float offset,
                    unsigned int argb) override {
        DrawCopy(Span(text, count), x, y, offset, argb);
    }
    void DrawShadow(const char32_t* text, int count, float x, float y, float offset,
                    unsigned int argb) override {
        DrawCopy(Span(text, count), x, y, offset, argb);
    }
    void DrawShadow(const char* text, int start, int count, float x, float y, float offset,
                    unsigned int argb) override {
        DrawCopy(Span(text, start, count), x, y, offset, argb);
    }
    void DrawShadow(const char16_t* text, int start, int count, float x, float y, float offset,
                    unsigned int argb) override {
        DrawCopy(Span(text, start, count), x, y, offset, argb);
    }
    void DrawShadow(const char32_t* text, int start, int count, float x, float y, float offset,
                    unsigned int argb) override {
        DrawCopy(Span(text, start, count), x, y, offset, argb);
    }

    void DrawSimpleStringPath(const std::string& text, float x, float y) override {
        DrawHollowText(Span(text, static_cast<int>(text.size())), x, y);
    }
    void DrawSimpleStringPath(const char* text, int count, float x, float y) override {
        DrawHollowText(Span(text, count), x, y);
    }
    // The start and the count are bytes.
    void DrawSimpleStringPath(const char* text, int start, int count, float x, float y) override {
        DrawHollowText(Span(text + start, count), x, y);
    }

protected:
    // How many units of the canvas a pixel of a pattern takes.
    virtual float GetPatternScale() const { return 1; }

private:
    SkiaAttribute& Current() { return attribute_ ? *attribute_ : defaultAttribute_; }
    SkPaint& Paint() { return Current().GetSkPaint(); }
    // Bitmaps are drawn plainly until an attribute has been set.
    const SkPaint* BitmapPaint() const { return attribute_ ? &attribute_->GetSkPaint() : nullptr; }

    bool HasPattern();
    // With the attribute's pattern, if it has one, else with the paint.
    void DrawFigure(const SkPath& figure);
    void FillPattern(const SkPath& figure);
    // Stroked rectangles of the types whose lines are not a path effect's work.
    void DrawWaveRect(const qro_graphics::Rect& rect, qro_renderer::Stroke& stroke);
    void DrawThickThinRect(const SkRect& rect);
    void DrawThinThickRect(const SkRect& rect);
    void DrawDoubleRect(const qro_graphics::Rect& rect);

    // Draws the heads at both ends and keeps the line off them. False when the line has no
    // direction and must not be drawn.
    bool DrawArrows(const SkiaPath& path, const qro_renderer::Stroke& stroke);

    template <typename Char>
    SkiaTextSpan Span(const Char* text, int count) {
        return {text, count, Current().GetSkTextEncoding()};
    }
    template <typename Char>
    SkiaTextSpan Span(const Char* text, int start, int count) {
        return Span(text + start, count);
    }
    SkiaTextSpan Span(const char* text, int start, int count) {
        const std::string_view part = SkiaTextSpan::SelectCharacters(text, start, count);
        return Span(part.data(), static_cast<int>(part.size()));
    }
    SkiaTextSpan Span(const std::string& text, int count) {
        return Span(text.data(), std::min(count, static_cast<int>(text.size())));
    }

    // All text comes here in the end.
    void DrawSpan(const SkiaTextSpan& span, float x, float y);
    void DrawCharacters(SkiaTextSpan span, float x, float y);
    void DrawOutline(const SkiaTextSpan& span, float x, float y, float strokeWidth);
    void DrawCopy(const SkiaTextSpan& span, float x, float y, float offset, unsigned int argb);
    void DrawHollowText(const SkiaTextSpan& span, float x, float y);
    // With the effects of the attribute.
    void DrawText(const SkiaTextSpan& span, float x, float y, bool whole);
    // Draws what stands beside the text or in its place; false when the text itself isn't drawn.
    // The function draws it with the paint, moved right by the offset that it is given.
    template <typename Draw>
    bool DrawEffects(const Draw& draw);
    template <typename Draw>
    void DrawColored(unsigned int argb, const Draw& draw);
    template <typename Draw>
    void DrawStroked(float strokeWidth, const Draw& draw);

    SkiaRef<SkCanvas> ownCanvas_;
    SkCanvas* canvas_;
    qro_graphics::Bitmap* bitmap_ = nullptr;
    SkiaAttribute* attribute_ = nullptr;
    SkiaAttribute defaultAttribute_;
    SkGlyphRun glyphs_;  // kept for its memory
};

// Keeps the transform and the clip of a canvas for the length of a scope.
using SkiaCanvasRestorer = qro_renderer::CanvasStateGuard;

}  // namespace qro_ni
