/*
 * Reads colours and delivers each to the format that is waiting for it. An element for a colour
 * puts a base colour into work_.color, its children add transforms such as a tint or a change of
 * hue, and EndColor hands over the result. The colour itself doesn't know its purpose: the
 * enclosing element has set work_.colorTarget beforehand, and StoreColor picks the receiver by it.
 * So the target must be set before the colour ends, and must be taken back once the enclosing
 * element is done.
 */
#include "drawing/filter/drawingml/ShapeFormatReader.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "common/colors/ColorUtil.h"
#include "drawing/filter/drawingml/BaseColors.h"
#include "drawing/filter/drawingml/DrawingMLValueImporter.h"
#include "drawing/filter/drawingml/PropertyReader.h"

namespace qro_drawing_filter {

using qro_common::Color;
using qro_common::ColorValue;
using qro_xml::XMLAttribute;

namespace {

// A right angle is written as 5400000, which gives 5400000 / 60000 = 90 degrees.
constexpr double PARTS_PER_DEGREE = 60000;

// Angles have 60000 parts a degree, everything else is a percentage.
enum class Unit { NONE, FRACTION, ANGLE };

// Rows of the table that give no unit are fractions, so only angles and transforms without a value
// have to say so.
struct Transform {
    std::u16string_view name;
    ColorValue::Effect::Type type;
    Unit unit = Unit::FRACTION;
};

// A transform that is to be understood needs a row here; HandleEffectClr passes over names it
// doesn't find. hueMod is a fraction although hue and hueOff are angles, since it multiplies the
// hue and doesn't name one.
constexpr Transform TRANSFORMS[] = {
    {u"alpha", ColorValue::Effect::ALPHA},
    {u"alphaMod", ColorValue::Effect::ALPHA_MOD},
    {u"alphaOff", ColorValue::Effect::ALPHA_OFF},
    {u"blue", ColorValue::Effect::BLUE},
    {u"blueMod", ColorValue::Effect::BLUE_MOD},
    {u"blueOff", ColorValue::Effect::BLUE_OFF},
    {u"comp", ColorValue::Effect::COMP, Unit::NONE},
    {u"gamma", ColorValue::Effect::GAMMA, Unit::NONE},
    {u"gray", ColorValue::Effect::GRAY, Unit::NONE},
    {u"green", ColorValue::Effect::GREEN},
    {u"greenMod", ColorValue::Effect::GREEN_MOD},
    {u"greenOff", ColorValue::Effect::GREEN_OFF},
    {u"hue", ColorValue::Effect::HUE, Unit::ANGLE},
    {u"hueMod", ColorValue::Effect::HUE_MOD},
    {u"hueOff", ColorValue::Effect::HUE_OFF, Unit::ANGLE},
    {u"inv", ColorValue::Effect::INV, Unit::NONE},
    {u"invGamma", ColorValue::Effect::INV_GAMMA, Unit::NONE},
    {u"lum", ColorValue::Effect::LUM},
    {u"lumMod", ColorValue::Effect::LUM_MOD},
    {u"lumOff", ColorValue::Effect::LUM_OFF},
    {u"red", ColorValue::Effect::RED},
    {u"redMod", ColorValue::Effect::RED_MOD},
    {u"redOff", ColorValue::Effect::RED_OFF},
    {u"sat", ColorValue::Effect::SAT},
    {u"satMod", ColorValue::Effect::SAT_MOD},
    {u"satOff", ColorValue::Effect::SAT_OFF},
    {u"shade", ColorValue::Effect::SHADE},
    {u"tint", ColorValue::Effect::TINT},
};

// Unit::NONE must not get here, as it would be read as a fraction. HandleEffectClr deals with it
// before the call.
float ReadTransformValue(const std::u16string& text, Unit unit) {
    return unit == Unit::ANGLE ? static_cast<float>(ReadNumber(text) / PARTS_PER_DEGREE)
                               : ReadFraction(text);
}

// Without an open record the colour is dropped. That lets StoreColor name a record without first
// checking that its element was started.
template <typename Record>
void SetColor(std::optional<Record>& record, void (Record::*set)(const Color&),
              const Color& color) {
    if (record)
        (*record.*set)(color);
}

}  // namespace

void ShapeFormatReader::StartSrgbClr(const Attributes& attributes) {
    const std::u16string* value = XMLAttribute::FindValue(attributes, u"val");
    work_.color = Color(qro_common::ReadRgb(value ? *value : u""));
}

void ShapeFormatReader::StartScrgbClr(const Attributes& attributes) {
    work_.color = ReadScrgbColor(attributes);
}

void ShapeFormatReader::StartHslClr(const Attributes& attributes) {
    work_.color = ReadHslColor(attributes);
}

void ShapeFormatReader::StartSchemeClr(const Attributes& attributes) {
    // Only a val attribute starts a colour here, whereas the other kinds of colour assign one in
    // any case.
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"val"))
        work_.color = Color(DrawingMLValueImporter::GetClrScheme(*value));
}

void ShapeFormatReader::StartPrstClr(const Attributes& attributes) {
    work_.color = ReadPresetColor(attributes);
}

void ShapeFormatReader::StartSysClr(const Attributes& attributes) {
    work_.color = ReadSystemColor(attributes);
}

void ShapeFormatReader::HandleEffectClr(std::u16string_view localName,
                                        const Attributes& attributes) {
    const auto* const transform = std::ranges::find(TRANSFORMS, localName, &Transform::name);
    // Elements that aren't transforms in the table leave the colour as it is.
    if (transform == std::end(TRANSFORMS))
        return;
    const std::u16string* value = XMLAttribute::FindValue(attributes, u"val");
    // Transforms without a value, such as gray or inv, count by being there, so they are recorded
    // with 0 and any val is disregarded. The others need a val and are skipped without one.
    if (transform->unit == Unit::NONE)
        work_.color->SetEffect(transform->type, 0);
    else if (value)
        work_.color->SetEffect(transform->type, ReadTransformValue(*value, transform->unit));
}

void ShapeFormatReader::EndColor() {
    // The colour is stored only now because its transforms are children and have to be in it
    // first. The target stays as it is, so that one element can take several colours, as a duotone
    // does.
    if (work_.color)
        StoreColor(*work_.color);
    // Keeps this colour from being stored again at the end of a later element that starts none.
    work_.color.reset();
}

void ShapeFormatReader::StoreColor(const Color& color) {
    using namespace qro_common;
    // Null when there is no shape to format or it has no style. The cases for fill, line and font
    // references check for that.
    qro_drawing::ShapeStyle* style = GetStyle();
    switch (work_.colorTarget) {
        case ColorTarget::NONE:
            break;
        case ColorTarget::FILL:
            SetColor(work_.fill, &FillFormat::SetColor, color);
            break;
        case ColorTarget::GRADIENT_STOP:
            // The last stop is the one that StartGs has just added, so a colour belongs to the
            // stop it stands in.
            if (!work_.gradientStops.empty())
                work_.gradientStops.back().SetColor(color);
            break;
        case ColorTarget::PATTERN_FORE:
            SetColor(work_.pattern, &PatternFill::SetForeColor, color);
            break;
        case ColorTarget::PATTERN_BACK:
            SetColor(work_.pattern, &PatternFill::SetBackColor, color);
            break;
        case ColorTarget::DUOTONE:
            // Appended, not replaced: the colours keep the order of the file until EndDuotone
            // moves them into the picture.
            work_.duotoneColors.push_back(color);
            break;
        case ColorTarget::CHANGED_FROM:
            // The pair holds the colour to look for first and its replacement second. EndClrChange
            // needs both before it can decide whether the change can be kept.
            if (work_.clearedColor)
                work_.clearedColor->first = color;
            break;
        case ColorTarget::CHANGED_TO:
            if (work_.clearedColor)
                work_.clearedColor->second = color;
            break;
        case ColorTarget::GLOW:
            SetColor(work_.glow, &GlowFormat::SetColor, color);
            break;
        case ColorTarget::INNER_SHADOW:
            SetColor(work_.innerShadow, &InnerShadowFormat::SetColor, color);
            break;
        case ColorTarget::OUTER_SHADOW:
            SetColor(work_.outerShadow, &OuterShadowFormat::SetColor, color);
            break;
        case ColorTarget::EXTRUSION:
            // Extrusion and contour share one record with the bevels, which is why both cases go
            // to sp3d.
            SetColor(work_.sp3d, &Sp3dFormat::SetExtrusionColor, color);
            break;
        case ColorTarget::CONTOUR:
            SetColor(work_.sp3d, &Sp3dFormat::SetContourColor, color);
            break;
        case ColorTarget::FILL_REFERENCE:
            if (style)
                style->SetFillReferenceColor(color);
            break;
        case ColorTarget::LINE_REFERENCE:
            if (style)
                style->SetLineReferenceColor(color);
            break;
        case ColorTarget::EFFECT_REFERENCE:
            // Kept aside and not put into the style, since EndEffectRef needs it to recolour the
            // effects of the theme.
            work_.effectReferenceColor = color;
            break;
        case ColorTarget::FONT_REFERENCE:
            if (style)
                style->SetFontReferenceColor(color);
            break;
    }
}

void ShapeFormatReader::EndColorOf() {
    // Colours that follow outside the element go nowhere until another element sets a target.
    work_.colorTarget = ColorTarget::NONE;
}

}  // namespace qro_drawing_filter
