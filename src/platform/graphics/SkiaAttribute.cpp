/*
 * Turns the fields of an attribute into a Skia paint and uses that paint to measure text and get
 * its outlines. Font, typeface and transfer mode setters act on the paint at once, while
 * UpdatePaint carries over the remaining fields, such as colour, shader, style and stroke, and so
 * has to run before drawing. Measuring and outlining work on the same paint and may change its
 * text size or encoding on the way. The static Create functions build the Skia objects for
 * shaders, filters, modes and dashes and give null where there is nothing to apply.
 */
#include "platform/graphics/SkiaAttribute.h"

#include <cmath>

#include "base/Saturate.h"
#include "base/characters/Utf8.h"
#include "common/graphics/BitmapShader.h"
#include "common/graphics/LinearGradient.h"
#include "common/graphics/RadialGradient.h"
#include "common/graphics/SweepGradient.h"
#include "common/renderer/DashPathEffect.h"
#include "common/renderer/Stroke.h"
#include "platform/graphics/SkiaBitmap.h"
#include "platform/graphics/SkiaConvert.h"
#include "platform/graphics/SkiaPath.h"
#include "platform/graphics/SkiaPathEffect.h"
#include "platform/graphics/SkiaTextSpan.h"
#include "platform/standin/skia/SkGradientShader.h"

namespace qro_ni {

using qro_graphics::Shader;
using qro_renderer::RasterOpMode;
using qro_renderer::Stroke;
using qro_renderer::StrokeType;

namespace {

// Skia's y axis points down, so a negative skew leans the text to the right: a point 20 above the
// baseline moves by -0.25 * -20 = 5.
constexpr float ITALIC_SKEW = -0.25f;

// The drawing library has the same modes one number lower.
SkXfermode::Mode ConvertMode(RasterOpMode::MODE mode) {
    // Anything outside CLEAR to XOR counts as SOURCE, so the subtraction can't yield a number
    // below that of the first mode.
    const bool known = mode >= RasterOpMode::CLEAR && mode <= RasterOpMode::XOR;
    return static_cast<SkXfermode::Mode>((known ? mode : RasterOpMode::SOURCE) - 1);
}

SkPaint::Cap ConvertCap(StrokeType::CAP cap) {
    switch (cap) {
        case StrokeType::ROUND_CAP:
            return SkPaint::kRound_Cap;
        case StrokeType::SQUARE_CAP:
            return SkPaint::kSquare_Cap;
        default:
            return SkPaint::kButt_Cap;
    }
}

SkPaint::Join ConvertJoin(StrokeType::JOIN join) {
    switch (join) {
        case StrokeType::ROUND_JOIN:
            return SkPaint::kRound_Join;
        case StrokeType::BEVEL_JOIN:
            return SkPaint::kBevel_Join;
        default:
            return SkPaint::kMiter_Join;
    }
}

SkShader::TileMode ConvertTileMode(Shader::TILE_MODE mode) {
    switch (mode) {
        case Shader::REPEAT:
            return SkShader::kRepeat_TileMode;
        case Shader::MIRROR:
            return SkShader::kMirror_TileMode;
        default:
            return SkShader::kClamp_TileMode;
    }
}

// The shader's bitmap has to be a SkiaBitmap, since the cast isn't checked. One whose pixels
// couldn't be allocated has no SkBitmap and gives no shader.
SkShader* CreateBitmap(const qro_graphics::BitmapShader& shader) {
    const auto* bitmap = static_cast<const SkiaBitmap*>(shader.GetBitmap());
    if (!bitmap || !bitmap->GetSkBitmap())
        return nullptr;
    return SkShader::CreateBitmapShader(*bitmap->GetSkBitmap(), ConvertTileMode(shader.GetTileX()),
                                        ConvertTileMode(shader.GetTileY()));
}

SkShader* CreateGradient(const qro_graphics::BaseGradientShader& shader) {
    const unsigned int* colors = shader.GetColors().data();
    const int count = static_cast<int>(shader.GetColors().size());
    // Without positions Skia spreads the colours evenly, three of them at 0, 0.5 and 1. Otherwise
    // there must be as many positions as colours, because only the one count is passed on.
    const float* positions = shader.GetPositions().empty() ? nullptr : shader.GetPositions().data();
    const SkShader::TileMode mode = ConvertTileMode(shader.GetTileMode());
    // A gradient needs two colours to run between; with fewer, the paint gets no shader and draws
    // in its plain colour.
    if (count < 2)
        return nullptr;
    if (shader.GetKind() == Shader::LINEAR) {
        const auto& linear = static_cast<const qro_graphics::LinearGradient&>(shader);
        const SkPoint ends[] = {ConvertPoint(linear.GetStart()), ConvertPoint(linear.GetEnd())};
        return SkGradientShader::CreateLinear(ends, colors, positions, count, mode);
    }
    if (shader.GetKind() == Shader::RADIAL) {
        const auto& radial = static_cast<const qro_graphics::RadialGradient&>(shader);
        return SkGradientShader::CreateRadial(ConvertPoint(radial.GetCenter()), radial.GetRadius(),
                                              colors, positions, count, mode);
    }
    // Each kind that gets this far is taken for a sweep, so a new kind of gradient needs its own
    // branch above this cast. A sweep goes full circle and has no use for the tile mode.
    const auto& sweep = static_cast<const qro_graphics::SweepGradient&>(shader);
    return SkGradientShader::CreateSweep(sweep.GetCenter().x, sweep.GetCenter().y, colors,
                                         positions, count);
}

}  // namespace

SkiaAttribute::SkiaAttribute(SkiaFontMapper& fontMapper) : fontMapper_(&fontMapper) {
    paint_.setTextEncoding(SkPaint::kUTF8_TextEncoding);
}

// The shader reference starts out empty. The copied paint goes on using the other's shader until
// UpdatePaint builds a new one.
SkiaAttribute::SkiaAttribute(const SkiaAttribute& other)
    : Attribute(other), paint_(other.paint_), fontMapper_(other.fontMapper_) {}

// The fields stay as they are, so the next UpdatePaint writes this attribute's own values over
// most of the copied ones. The transfer mode isn't among those it writes and remains the copied
// one until SetXferMode.
SkiaAttribute& SkiaAttribute::operator=(const SkiaAttribute& other) {
    paint_ = other.paint_;
    return *this;
}

// The transfer mode is left alone here, as SetXferMode puts it on the paint itself. The typeface
// is kept too, so one given through SetSkTypeface survives.
void SkiaAttribute::UpdatePaint(float opacity) {
    paint_.setTextSize(GetFontSize());
    paint_.setFakeBoldText(HasFlag(BOLD));
    // Puts the same typeface back to work out the slant again, since the italic flag or the text
    // skew may have changed since.
    UseTypeface(paint_.getTypeface());
    paint_.setTextScaleX(GetTextScaleX());
    paint_.setColor(GetColor());
    // Has to follow setColor, which overwrites the paint's alpha with that of the colour. An alpha
    // of 200 at opacity 0.5 becomes 100, and a product above 255 stays at 255.
    paint_.setAlpha(qro_base::SaturateCast<unsigned char>(GetAlpha() * opacity));
    paint_.setAntiAlias(GetAntiAlias());
    paint_.setFilterLevel(GetFilterLevel());
    paint_.setShader(GetSkShader());
    paint_.setTextEncoding(GetSkTextEncoding());
    paint_.setStyle(GetSkStyle());
    // The temporary reference ends with this statement; the paint holds one of its own.
    paint_.setColorFilter(GetSkColorFilter().get());

    const Stroke* stroke = GetStroke();
    // The paint is reused, so values from an earlier stroke have to be cleared. These are Skia's
    // defaults; a width of 0 draws a hairline, not nothing.
    if (!stroke) {
        paint_.setStrokeWidth(0);
        paint_.setStrokeCap(SkPaint::kButt_Cap);
        paint_.setStrokeJoin(SkPaint::kMiter_Join);
        paint_.setStrokeMiter(4);
        paint_.setPathEffect(nullptr);
        return;
    }
    paint_.setStrokeWidth(stroke->GetWidth());
    paint_.setStrokeMiter(stroke->GetMiterLimit());
    paint_.setStrokeCap(ConvertCap(stroke->GetCap()));
    paint_.setStrokeJoin(ConvertJoin(stroke->GetJoin()));
    if (stroke->GetDashType() < StrokeType::WAVE)
        paint_.setPathEffect(GetSkPathEffect(false).get());
}

void SkiaAttribute::SetFontIndex(int font) {
    // Setting the same font again does nothing, which also preserves a typeface given through
    // SetSkTypeface.
    if (font == GetFontIndex())
        return;
    Attribute::SetFontIndex(font);
    SetSkTypeface(FindSkTypeface(font));
}

void SkiaAttribute::SetFontStyle(int font, signed char script, bool bold, bool italic) {
    if (font == GetFontIndex() && script == GetScript() && bold == HasFlag(BOLD) &&
        italic == HasFlag(ITALIC))
        return;
    // The fields come first, because FindSkTypeface reads script, bold and italic from them and
    // would otherwise look up the previous style.
    Attribute::SetFontStyle(font, script, bold, italic);
    SetSkTypeface(FindSkTypeface(font));
}

SkTypeface* SkiaAttribute::FindSkTypeface(int font) const {
    const bool bold = HasFlag(BOLD);
    const bool italic = HasFlag(ITALIC);
    // A negative script is left out of the lookup; 0 and above are passed to the mapper.
    return GetScript() < 0 ? fontMapper_->GetFontStyle(font, bold, italic)
                           : fontMapper_->GetFontStyle(font, GetScript(), bold, italic);
}

SkTypeface* SkiaAttribute::FindPlainSkTypeface(int font) const {
    return fontMapper_->GetFontStyle(font, false, false);
}

void SkiaAttribute::SetSkTypeface(SkTypeface* typeface) {
    UseTypeface(typeface);
    // Marks the paint as out of date until CheckPaint clears the flag.
    SetFlag(PAINT_CHANGED, true);
}

void SkiaAttribute::UseTypeface(SkTypeface* typeface) {
    paint_.setTypeface(typeface);
    // The slant is imitated only if italic is wanted and the typeface, or the lack of one, doesn't
    // provide it. It then replaces the attribute's own text skew and isn't added to it.
    const bool slants = HasFlag(ITALIC) && !(typeface && typeface->isItalic());
    paint_.setTextSkewX(slants ? ITALIC_SKEW : GetTextSkewX());
}

void SkiaAttribute::SetXferMode(const qro_renderer::XferMode& mode) {
    SetXferMode(mode.GetMode());
}

void SkiaAttribute::SetXferMode(RasterOpMode::MODE mode) {
    // The base class stores the mode first, since the next line reads it back through GetXferMode.
    Attribute::SetXferMode(mode);
    paint_.setXfermode(CreateSkXferMode(GetXferMode()).get());
}

int SkiaAttribute::GetFontMetricsInt(qro_renderer::FontMetricsInt& metrics) {
    // The size field may have changed since the last UpdatePaint. Typeface and horizontal scale
    // are used as the paint has them.
    paint_.setTextSize(GetFontSize());
    SkPaint::FontMetrics found;
    const float spacing = paint_.getFontMetrics(&found, 0);
    // Skia gives distances above the baseline as negative numbers; the caller gets sizes without a
    // sign, so an ascent of -18 becomes 18. The return value is the line spacing as a whole
    // number.
    metrics = {std::abs(found.ascent), std::abs(found.descent), std::abs(found.leading),
               std::abs(found.top)};
    return qro_base::SaturateToInt(spacing);
}

// Measures at a reduced size and scales the result back up. With size 48 and a scale of 4, the
// text is measured at 12, and a width of 50 there is returned as 200. The scale must not be 0.
float SkiaAttribute::GetStringWidth(const SkiaTextSpan& span) {
    const float scale = GetMeasuringScale();
    paint_.setTextSize(GetFontSize() / scale);
    // The encoding is taken from the span, as it must match the bytes that are passed. It stays on
    // the paint until the next text call or UpdatePaint sets another.
    paint_.setTextEncoding(span.GetEncoding());
    const float width = paint_.measureText(span.GetText(), span.GetByteCount()) * scale;
    // The paint also draws, so the real size has to be restored.
    paint_.setTextSize(GetFontSize());
    return width;
}

float SkiaAttribute::GetStringWidth(const std::string& text) {
    return GetStringWidth(text.data(), static_cast<int>(text.size()));
}

float SkiaAttribute::GetStringWidth(const char* text, int length) {
    return GetStringWidth(SkiaTextSpan(text, length, GetSkTextEncoding()));
}

float SkiaAttribute::GetStringWidth(const char16_t* text, int length) {
    return GetStringWidth(SkiaTextSpan(text, length, GetSkTextEncoding()));
}

float SkiaAttribute::GetStringWidth(const char32_t* text, int length) {
    return GetStringWidth(SkiaTextSpan(text, length, GetSkTextEncoding()));
}

// The text must end with a zero and must not be null.
float SkiaAttribute::GetStringWidth(const char* text) {
    return GetStringWidth(std::string(text));
}

float SkiaAttribute::GetStringWidth(const char* text, int start, int length) {
    // The start counts bytes and isn't checked against the end of the text, so in UTF-8 it has to
    // fall on the first byte of a character.
    return GetStringWidth(text + start, length);
}

int SkiaAttribute::GetTextWidths(const std::string& text, float* widths) {
    return GetTextWidths(text.data(), static_cast<int>(text.size()), widths);
}

int SkiaAttribute::GetTextWidths(const char* text, float* widths) {
    return GetTextWidths(std::string(text), widths);
}

// Writes one width per glyph and returns their number, so the array needs room for as many as the
// text can have. Unlike GetStringWidth, it measures at the size already on the paint, without
// reading the font size field.
int SkiaAttribute::GetTextWidths(const char* text, int length, float* widths) {
    const SkiaTextSpan span(text, length, GetSkTextEncoding());
    paint_.setTextEncoding(span.GetEncoding());
    return paint_.getTextWidths(span.GetText(), span.GetByteCount(), widths);
}

void SkiaAttribute::GetTextPath(const char* text, int length, float x, float y,
                                qro_graphics::Path& path) {
    if (GetTextEncoding() == UTF8) {
        StoreTextPath({text, length, SkPaint::kUTF8_TextEncoding}, x, y, path);
    } else if (GetTextEncoding() == UTF16) {
        // The conversion reads up to the closing zero, whatever the length says, so the text needs
        // one. The length then only limits the units: 10 for a text of 6 units gives 6.
        const std::u16string units = qro_base::ToUtf16(text);
        const int count = std::min(length, static_cast<int>(units.size()));
        StoreTextPath({units.data(), count, SkPaint::kUTF16_TextEncoding}, x, y, path);
    }
}

void SkiaAttribute::GetTextPath(const char16_t* text, int length, float x, float y,
                                qro_graphics::Path& path) {
    StoreTextPath({text, length, GetSkTextEncoding()}, x, y, path);
}

void SkiaAttribute::GetTextPath(const char32_t* text, int length, float x, float y,
                                qro_graphics::Path& path) {
    StoreTextPath({text, length, GetSkTextEncoding()}, x, y, path);
}

void SkiaAttribute::GetTextPath(const std::string* text, int length, float x, float y,
                                qro_graphics::Path& path) {
    // The string's size in bytes is a sufficient limit for UTF-16 as well, because a UTF-8
    // character never has fewer bytes than UTF-16 units: é has two bytes and one unit.
    GetTextPath(text->c_str(), std::min(length, static_cast<int>(text->size())), x, y, path);
}

// All GetTextPath variants that yield outlines end here. The path must be a SkiaPath, as the cast
// isn't checked.
void SkiaAttribute::StoreTextPath(const SkiaTextSpan& span, float x, float y,
                                  qro_graphics::Path& path) {
    paint_.setTextEncoding(span.GetEncoding());
    paint_.getTextPath(span.GetText(), span.GetByteCount(), x, y,
                       &static_cast<SkiaPath&>(path).GetSkPath());
}

SkPaint::TextEncoding SkiaAttribute::GetSkTextEncoding() const {
    switch (GetTextEncoding()) {
        case UTF16:
            return SkPaint::kUTF16_TextEncoding;
        case UTF32:
            return SkPaint::kUTF32_TextEncoding;
        case GLYPH_ID:
            return SkPaint::kGlyphID_TextEncoding;
        default:
            return SkPaint::kUTF8_TextEncoding;
    }
}

SkPaint::Style SkiaAttribute::GetSkStyle() const {
    switch (GetPaintStyle()) {
        case FILL:
            return SkPaint::kFill_Style;
        case STROKE:
            return SkPaint::kStroke_Style;
        default:
            return SkPaint::kStrokeAndFill_Style;
    }
}

SkShader* SkiaAttribute::GetSkShader() {
    // Replaces the reference from the last call, so a pointer returned earlier is no longer kept
    // alive by the attribute.
    shader_ = CreateSkShader(GetShader());
    return shader_.get();
}

SkiaRef<SkColorFilter> SkiaAttribute::GetSkColorFilter() const {
    return CreateSkColorFilter(GetColorFilter());
}

// Combines up to two effects: the parallel lines of a compound stroke and its dashes. An effect
// set on the stroke itself overrides both, and a dash type up to NO_LINE gives none.
SkiaRef<SkPathEffect> SkiaAttribute::GetSkPathEffect(bool) const {
    const Stroke* stroke = GetStroke();
    if (!stroke || stroke->GetDashType() <= StrokeType::NO_LINE)
        return nullptr;
    const float width = stroke->GetWidth();
    // This returns even when the stroke's effect isn't a dash, and the result is then null;
    // compound lines aren't tried.
    if (stroke->GetPathEffect())
        return CreateSkPathEffect(stroke->GetPathEffect(), width);

    SkiaPathEffect& effects = SkiaPathEffect::GetInstance();
    const StrokeType::TYPE type = stroke->GetDashType();
    SkiaRef<SkPathEffect> lines = effects.GetCompoundPathEffect(stroke->GetCompoundStyle(), width);
    // These two types have no pattern looked up for them: their dashes come from the attribute's
    // path effect, if it has one.
    if (type == StrokeType::SOLID || type == StrokeType::CUSTOM) {
        SkiaRef<SkPathEffect> dashes = CreateSkPathEffect(GetPathEffect(), width);
        if (lines && dashes)
            return SkiaPathEffect::CreateComposePathEffect(lines.get(), dashes.get());
        // With one effect missing, the other serves alone; with both missing, the result is null.
        return lines ? std::move(lines) : std::move(dashes);
    }
    SkiaRef<SkPathEffect> dashes =
        effects.GetPathEffect(type, stroke->GetCap(), stroke->GetJoin(), width);
    if (lines && dashes)
        return effects.GetComposePathEffect(lines.get(), dashes.get());
    return lines ? std::move(lines) : std::move(dashes);
}

SkiaRef<SkShader> SkiaAttribute::CreateSkShader(const Shader* shader) {
    if (!shader)
        return nullptr;
    // The kind alone decides the cast, so whatever isn't a BITMAP must derive from the gradient
    // base class.
    SkiaRef<SkShader> made(
        shader->GetKind() == Shader::BITMAP
            ? CreateBitmap(static_cast<const qro_graphics::BitmapShader&>(*shader))
            : CreateGradient(static_cast<const qro_graphics::BaseGradientShader&>(*shader)));
    // Both builders may return null, for a missing bitmap or too few colours.
    if (made)
        made->setLocalMatrix(ConvertMatrix(shader->GetLocalMatrix()));
    return made;
}

SkiaRef<SkColorFilter> SkiaAttribute::CreateSkColorFilter(const qro_renderer::ColorFilter& filter) {
    // This has to be caught before ConvertMode, which returns a usable mode for any input, so that
    // a filter would be made.
    if (filter.mode == RasterOpMode::NONE)
        return nullptr;
    return SkiaRef<SkColorFilter>(
        SkColorFilter::CreateModeFilter(filter.color, ConvertMode(filter.mode)));
}

SkiaRef<SkXfermode> SkiaAttribute::CreateSkXferMode(const qro_renderer::XferMode& mode) {
    return SkiaRef<SkXfermode>(SkXfermode::Create(ConvertMode(mode.GetMode())));
}

SkiaRef<SkPathEffect> SkiaAttribute::CreateSkPathEffect(const qro_renderer::PathEffect* effect,
                                                        float width) {
    // Dashes are the one kind of effect translated here; others count as none.
    if (!effect || effect->GetKind() != qro_renderer::PathEffect::DASH)
        return nullptr;
    const auto& dashes = static_cast<const qro_renderer::DashPathEffect&>(*effect);
    return SkiaPathEffect::GetInstance().GetPathEffect(
        dashes.GetIntervals().data(), dashes.GetIntervalCount(), dashes.GetPhase(), width);
}

}  // namespace qro_ni
