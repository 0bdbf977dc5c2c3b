#pragma once

#include <cstddef>

#include "platform/standin/skia/SkColor.h"
#include "platform/standin/skia/SkColorFilter.h"
#include "platform/standin/skia/SkGlyph.h"
#include "platform/standin/skia/SkMatrix.h"
#include "platform/standin/skia/SkPath.h"
#include "platform/standin/skia/SkPathEffect.h"
#include "platform/standin/skia/SkRefCnt.h"
#include "platform/standin/skia/SkShader.h"
#include "platform/standin/skia/SkTypeface.h"
#include "platform/standin/skia/SkXfermode.h"

/// How something is drawn: colour, stroke, font and effects. A value; it holds a reference of its
/// own to every object it is given.
class SkPaint {
public:
    enum Style : int { kFill_Style = 0, kStroke_Style = 1, kStrokeAndFill_Style = 2 };
    enum Cap : int { kButt_Cap = 0, kRound_Cap = 1, kSquare_Cap = 2 };
    enum Join : int { kMiter_Join = 0, kRound_Join = 1, kBevel_Join = 2 };
    enum TextEncoding : int {
        kUTF8_TextEncoding = 0,
        kUTF16_TextEncoding = 1,
        kUTF32_TextEncoding = 2,
        kGlyphID_TextEncoding = 3,
    };
    /// Lengths at the paint's text size; what lies above the baseline is negative.
    struct FontMetrics {
        float top = 0;
        float ascent = 0;
        float descent = 0;
        float bottom = 0;
        float leading = 0;
    };

    void reset() { *this = SkPaint(); }

    Style getStyle() const { return style_; }
    void setStyle(Style style) { style_ = style; }
    SkColor getColor() const { return color_; }
    void setColor(SkColor color) { color_ = color; }
    unsigned getAlpha() const { return color_ >> 24; }
    void setAlpha(unsigned alpha) { color_ = (color_ & 0xFFFFFF) | (alpha & 0xFF) << 24; }
    bool isAntiAlias() const { return antiAlias_; }
    void setAntiAlias(bool on) { antiAlias_ = on; }
    /// 0 keeps the hard pixels of enlarged bitmaps; anything else smooths them.
    int getFilterLevel() const { return filterLevel_; }
    void setFilterLevel(int level) { filterLevel_ = level; }

    /// A stroke of width 0 is the thinnest line that can be seen.
    float getStrokeWidth() const { return strokeWidth_; }
    void setStrokeWidth(float width) { strokeWidth_ = width; }
    float getStrokeMiter() const { return strokeMiter_; }
    void setStrokeMiter(float limit) { strokeMiter_ = limit; }
    Cap getStrokeCap() const { return cap_; }
    void setStrokeCap(Cap cap) { cap_ = cap; }
    Join getStrokeJoin() const { return join_; }
    void setStrokeJoin(Join join) { join_ = join; }

    SkShader* getShader() const { return shader_.get(); }
    void setShader(SkShader* shader) { shader_ = SkRefPtr(shader); }
    SkColorFilter* getColorFilter() const { return colorFilter_.get(); }
    void setColorFilter(SkColorFilter* filter) { colorFilter_ = SkRefPtr(filter); }
    /// None stands for source over.
    SkXfermode* getXfermode() const { return xfermode_.get(); }
    void setXfermode(SkXfermode* mode) { xfermode_ = SkRefPtr(mode); }
    SkPathEffect* getPathEffect() const { return pathEffect_.get(); }
    void setPathEffect(SkPathEffect* effect) { pathEffect_ = SkRefPtr(effect); }
    /// None stands for the system's default typeface.
    SkTypeface* getTypeface() const { return typeface_.get(); }
    void setTypeface(SkTypeface* typeface) { typeface_ = SkRefPtr(typeface); }

    TextEncoding getTextEncoding() const { return encoding_; }
    void setTextEncoding(TextEncoding encoding) { encoding_ = encoding; }
    float getTextSize() const { return textSize_; }
    void setTextSize(float size) { textSize_ = size; }
    float getTextScaleX() const { return textScaleX_; }
    void setTextScaleX(float scale) { textScaleX_ = scale; }
    /// -0.25 leans to the right like an italic.
    float getTextSkewX() const { return textSkewX_; }
    void setTextSkewX(float skew) { textSkewX_ = skew; }
    bool isFakeBoldText() const { return fakeBold_; }
    void setFakeBoldText(bool on) { fakeBold_ = on; }

    /// Text is taken in whole characters of the paint's encoding until `byteLength` is reached, so
    /// a length of 1 stands for one character of 16- or 32-bit text.
    float measureText(const void* text, size_t byteLength) const;
    /// One advance for each glyph; returns their number. Null only counts.
    int getTextWidths(const void* text, size_t byteLength, float widths[]) const;
    /// Returns the recommended distance between lines. A scale other than 0 replaces the text size.
    float getFontMetrics(FontMetrics* metrics, float scale = 0) const;
    /// Replaces the path by the outlines of the text with its origin at (x, y).
    void getTextPath(const void* text, size_t byteLength, float x, float y, SkPath* path) const;

    /// Appends the glyphs of a text with its origin at (x, y); returns where the next one would go.
    float addGlyphs(const void* text, size_t byteLength, float x, float y, SkGlyphRun* run) const;
    /// The outlines of glyphs that are already placed.
    SkPath outlineOf(const SkGlyphRun& run) const;
    /// Maps a glyph outline in ems to the paint's size, scale and skew.
    SkMatrix textMatrix() const;
    /// The width of the line around each glyph that makes the text bold; 0 for none.
    float fakeBoldWidth() const;
    /// How far something with these bounds can reach when it is drawn, in device units. Path
    /// effects aren't considered.
    SkRect drawnBounds(const SkRect& bounds, const SkMatrix& matrix) const;
    /// The typeface that text is drawn with; null only on a system without fonts.
    SkTypeface* effectiveTypeface() const;

    bool operator==(const SkPaint&) const = default;

private:
    SkRefPtr<SkTypeface> typeface_;
    SkRefPtr<SkShader> shader_;
    SkRefPtr<SkColorFilter> colorFilter_;
    SkRefPtr<SkXfermode> xfermode_;
    SkRefPtr<SkPathEffect> pathEffect_;
    SkColor color_ = 0xFF000000;
    float strokeWidth_ = 0;
    float strokeMiter_ = 4;
    float textSize_ = 12;
    float textScaleX_ = 1;
    float textSkewX_ = 0;
    int filterLevel_ = 0;
    Style style_ = kFill_Style;
    Cap cap_ = kButt_Cap;
    Join join_ = kMiter_Join;
    TextEncoding encoding_ = kUTF8_TextEncoding;
    bool antiAlias_ = false;
    bool fakeBold_ = false;
};
