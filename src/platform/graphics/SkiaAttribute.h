#pragma once

#include "common/renderer/Attribute.h"
#include "platform/graphics/SkiaFontMapper.h"
#include "platform/graphics/SkiaRef.h"
#include "platform/standin/skia/SkColorFilter.h"
#include "platform/standin/skia/SkPaint.h"
#include "platform/standin/skia/SkPathEffect.h"
#include "platform/standin/skia/SkShader.h"

namespace qro_ni {

class SkiaTextSpan;

// The paint state that the canvas draws with. It turns its fields into those of a paint of the
// drawing library, which it owns.
class SkiaAttribute : public qro_renderer::Attribute {
public:
    // The mapper must outlive the attribute.
    explicit SkiaAttribute(SkiaFontMapper& fontMapper = SkiaFontMapper::GetInstance());
    // Copies the fields and the paint, but builds a shader of its own.
    SkiaAttribute(const SkiaAttribute& other);
    // Copies the paint only.
    SkiaAttribute& operator=(const SkiaAttribute& other);
    using Attribute::operator=;

    SkPaint& GetSkPaint() { return paint_; }
    const SkPaint& GetSkPaint() const { return paint_; }

    // Brings the paint up to date with the fields. The alpha is multiplied by the opacity.
    void UpdatePaint(float opacity);

    void SetFontIndex(int font) override;
    using Attribute::SetFontStyle;
    void SetFontStyle(int font, signed char script, bool bold, bool italic) override;
    void SetXferMode(const qro_renderer::XferMode& mode) override;
    void SetXferMode(qro_renderer::RasterOpMode::MODE mode) override;
    // Reaches the paint with the next UpdatePaint.
    void SetShader(qro_graphics::Shader* shader) override { KeepShader(shader); }

    int GetFontMetricsInt(qro_renderer::FontMetricsInt& metrics) override;

    float GetStringWidth(const std::string& text) override;
    float GetStringWidth(const char* text, int length) override;
    float GetStringWidth(const char16_t* text, int length) override;
    float GetStringWidth(const char32_t* text, int length) override;
    float GetStringWidth(const char* text) override;
    float GetStringWidth(const char* text, int start, int length) override;
    float GetStringWidth(const SkiaTextSpan& span);
    int GetTextWidths(const std::string& text, float* widths) override;
    int GetTextWidths(const char* text, float* widths) override;
    int GetTextWidths(const char* text, int length, float* widths) override;

    // The outlines take the place of what the path, a SkiaPath, holds for drawing. With UTF-16 as
    // the attribute's encoding, the length of a `const char*` text counts UTF-16 units; with code
    // points or glyph ids, such a text has no outlines.
    void GetTextPath(const char* text, int length, float x, float y,
                     qro_graphics::Path& path) override;
    void GetTextPath(const char16_t* text, int length, float x, float y,
                     qro_graphics::Path& path) override;
    void GetTextPath(const char32_t* text, int length, float x, float y,
                     qro_graphics::Path& path) override;
    void GetTextPath(const std::string* text, int length, float x, float y,
                     qro_graphics::Path& path) override;

    SkPaint::TextEncoding GetSkTextEncoding() const;
    SkPaint::Style GetSkStyle() const;
    // Stays the attribute's until the next call; null without a shader.
    SkShader* GetSkShader();
    // The flag has no effect.
    SkiaRef<SkPathEffect> GetSkPathEffect(bool flag) const;
    SkiaRef<SkColorFilter> GetSkColorFilter() const;

    // The typeface that draws the font in the attribute's script and style.
    SkTypeface* FindSkTypeface(int font) const;
    // Neither bold nor italic.
    SkTypeface* FindPlainSkTypeface(int font) const;
    // Gives the paint a typeface until the font changes.
    void SetSkTypeface(SkTypeface* typeface);
    // The paint is up to date.
    void CheckPaint() { SetFlag(PAINT_CHANGED, false); }

    // These make new objects, or null.
    static SkiaRef<SkShader> CreateSkShader(const qro_graphics::Shader* shader);
    static SkiaRef<SkColorFilter> CreateSkColorFilter(const qro_renderer::ColorFilter& filter);
    static SkiaRef<SkXfermode> CreateSkXferMode(const qro_renderer::XferMode& mode);
    static SkiaRef<SkPathEffect> CreateSkPathEffect(const qro_renderer::PathEffect* effect,
                                                    float width);

private:
    // Puts a typeface on the paint, slanted when the text is italic and the typeface is not.
    void UseTypeface(SkTypeface* typeface);
    void StoreTextPath(const SkiaTextSpan& span, float x, float y, qro_graphics::Path& path);

    SkPaint paint_;
    SkiaRef<SkShader> shader_;
    SkiaFontMapper* fontMapper_;
};

}  // namespace qro_ni
