#pragma once

#include "common/renderer/ColorFilter.h"
#include "common/renderer/FontMetricsInt.h"
#include "common/renderer/XferMode.h"

#include <string>

namespace qro_graphics {
class Path;
class Shader;
}  // namespace qro_graphics

namespace qro_renderer {

class PathEffect;
class Stroke;

// The paint state of a canvas. Strokes, shaders and path effects stay their creator's, who deletes
// them after the last attribute that uses them. The platform derives the attribute that can
// measure text; Canvas::CreateAttribute makes it.
class Attribute {
public:
    static constexpr float SMALL_FONT_RATIO = 0.7f;

    enum TEXT_ENCODING : int { UTF8 = 0, UTF16 = 1, UTF32 = 2, GLYPH_ID = 3 };
    enum PaintStyle : int { FILL = 0, STROKE = 1, FILL_AND_STROKE = 2 };
    // Shapes are drawn as paths, with patterns and arrows, or directly with the paint.
    enum DrawingMode : int { AS_PATH = 0, DIRECT = 1 };
    // A fill pattern style that fills plainly, as 0 does.
    static constexpr int PLAIN_PATTERN = 50;

    enum Flag : unsigned int {
        BOLD = 0x1,
        ITALIC = 0x2,
        SHADOW = 0x10,
        OUTLINE = 0x20,
        ENGRAVE = 0x100,
        EMBOSS = 0x200,
        SCALE_CHANGED = 0x1000,
        SKEW_CHANGED = 0x100000,
        PAINT_CHANGED = 0x80000000
    };

    Attribute() = default;
    Attribute(const Attribute&) = default;
    virtual ~Attribute() = default;
    virtual Attribute& operator=(const Attribute& other) = default;

    virtual void SetTextEncoding(TEXT_ENCODING encoding) { textEncoding_ = encoding; }
    virtual TEXT_ENCODING GetTextEncoding() const { return textEncoding_; }
    virtual void SetTextScaleX(float scale);
    virtual float GetTextScaleX() const { return textScaleX_; }
    virtual void SetTextSkewX(float skew);
    virtual float GetTextSkewX() const { return textSkewX_; }
    virtual void SetFontSize(float size) { Change(fontSize_, size); }
    virtual float GetFontSize() const { return fontSize_; }
    virtual void SetFontIndex(int font) { fontIndex_ = font; }
    // Bold also when the font itself must be drawn bold. The script picks a variant of the font;
    // -1 is none.
    virtual void SetFontStyle(int font, bool bold, bool italic);
    virtual void SetFontStyle(int font, signed char script, bool bold, bool italic);
    virtual void SetXferMode(const XferMode& mode) { xferMode_ = mode; }
    virtual void SetXferMode(RasterOpMode::MODE mode) { xferMode_ = XferMode(mode); }

    virtual void SetShader(qro_graphics::Shader* shader) = 0;

    // Returns the recommended line spacing in whole units.
    virtual int GetFontMetricsInt(FontMetricsInt& metrics) = 0;

    // Widths at the font, size, scale and skew of the attribute. Text without a length ends with a
    // zero. `const char*` texts are in the encoding of the attribute.
    virtual float GetStringWidth(const std::string& text) = 0;
    virtual float GetStringWidth(const char* text, int length) = 0;
    virtual float GetStringWidth(const char16_t* text, int length) = 0;
    virtual float GetStringWidth(const char32_t* text, int length) = 0;
    virtual float GetStringWidth(const char* text) = 0;
    virtual float GetStringWidth(const char* text, int start, int length) = 0;
    // Write the width of each character and return their number.
    virtual int GetTextWidths(const std::string& text, float* widths) = 0;
    virtual int GetTextWidths(const char* text, float* widths) = 0;
    virtual int GetTextWidths(const char* text, int length, float* widths) = 0;

    // Append the outlines of the text with its baseline at (x, y).
    virtual void GetTextPath(const char* text, int length, float x, float y,
                             qro_graphics::Path& path) = 0;
    virtual void GetTextPath(const char16_t* text, int length, float x, float y,
                             qro_graphics::Path& path) = 0;
    virtual void GetTextPath(const char32_t* text, int length, float x, float y,
                             qro_graphics::Path& path) = 0;
    virtual void GetTextPath(const std::string* text, int length, float x, float y,
                             qro_graphics::Path& path) = 0;

    DrawingMode GetDrawingMode() const { return drawingMode_; }
    void SetDrawingMode(DrawingMode mode) { drawingMode_ = mode; }
    // A style of PatternImageValue, or PLAIN_PATTERN. The second colour is the pattern's
    // background.
    int GetPatternStyle() const { return patternStyle_; }
    void SetPatternStyle(int style) { Change(patternStyle_, style); }
    PaintStyle GetPaintStyle() const { return paintStyle_; }
    void SetPaintStyle(PaintStyle style) { Change(paintStyle_, style); }

    int GetFontIndex() const { return fontIndex_; }
    signed char GetScript() const { return script_; }
    // Text is measured at the font size divided by this, and the widths are multiplied by it.
    float GetMeasuringScale() const { return measuringScale_; }
    void SetMeasuringScale(float scale) { measuringScale_ = scale; }

    unsigned int GetFlags() const { return flags_; }
    void SetFlags(unsigned int flags) { flags_ = flags; }
    bool HasFlag(Flag flag) const { return (flags_ & flag) != 0; }
    void SetFlag(Flag flag, bool on) { flags_ = on ? flags_ | flag : flags_ & ~flag; }

    // ARGB. The alpha and the top byte of the colour are always the same.
    unsigned int GetColor() const { return color_; }
    void SetColor(unsigned int argb);
    unsigned char GetAlpha() const { return alpha_; }
    void SetAlpha(unsigned char alpha);
    unsigned int GetSecondColor() const { return secondColor_; }
    void SetSecondColor(unsigned int argb) { secondColor_ = argb; }

    unsigned char GetFilterLevel() const { return filterLevel_; }
    void SetFilterLevel(unsigned char level) { Change(filterLevel_, level); }
    bool GetAntiAlias() const { return antiAlias_; }
    void SetAntiAlias(bool on) { Change(antiAlias_, on); }
    const ColorFilter& GetColorFilter() const { return colorFilter_; }
    void SetColorFilter(const ColorFilter& filter) { Change(colorFilter_, filter); }
    XferMode& GetXferMode() { return xferMode_; }
    const XferMode& GetXferMode() const { return xferMode_; }

    Stroke* GetStroke() const { return stroke_; }
    void SetStroke(Stroke* stroke) { Change(stroke_, stroke); }
    qro_graphics::Shader* GetShader() const { return shader_; }
    // Draws strokes of type SOLID and CUSTOM that carry no path effect of their own.
    PathEffect* GetPathEffect() const { return pathEffect_; }
    void SetPathEffect(PathEffect* effect) { pathEffect_ = effect; }

protected:
    // What the platform's SetShader stores.
    void KeepShader(qro_graphics::Shader* shader) { shader_ = shader; }

private:
    template <typename T>
    void Change(T& field, const T& value) {
        if (field == value)
            return;
        field = value;
        flags_ |= PAINT_CHANGED;
    }

    DrawingMode drawingMode_ = AS_PATH;
    TEXT_ENCODING textEncoding_ = UTF8;
    int patternStyle_ = 0;
    PaintStyle paintStyle_ = FILL;
    int fontIndex_ = -1;
    float fontSize_ = 8;
    float textScaleX_ = 1;
    float textSkewX_ = 0;
    float measuringScale_ = 1;
    unsigned int flags_ = 0;
    unsigned int color_ = 0xFF000000;
    unsigned int secondColor_ = 0x00FFFFFF;
    signed char script_ = -1;
    unsigned char alpha_ = 255;
    unsigned char filterLevel_ = 0;
    bool antiAlias_ = true;
    ColorFilter colorFilter_;
    XferMode xferMode_;
    Stroke* stroke_ = nullptr;
    qro_graphics::Shader* shader_ = nullptr;
    PathEffect* pathEffect_ = nullptr;
};

}  // namespace qro_renderer
