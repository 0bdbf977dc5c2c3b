/*
 * Writes colours, lines and style references as DrawingML, straight to the XML writer.
 * WriteFormats looks up a shape's own formats by index and hands them on, while WriteStyle writes
 * its references to the theme; both end in WriteColor. Output follows the order of the statements,
 * so attributes come before child elements, and children keep the sequence that the DrawingML
 * schema asks for.
 */
#include "drawing/filter/drawingml/ShapeFormatExporter.h"

#include "base/xml/XMLWriter.h"
#include "common/colors/Color.h"
#include "common/shapes/FillFormat.h"
#include "common/shapes/LineFormat.h"
#include "drawing/filter/drawingml/DrawingMLUnits.h"
#include "drawing/filter/drawingml/DrawingMLWords.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/IDrawingGroupContainer.h"
#include "drawing/model/Shape.h"

namespace qro_drawing_filter {

using qro_common::Color;
using qro_common::ColorValue;
using qro_common::FillFormat;
using qro_common::LineFormat;
using qro_common::LineValue;
using qro_xml::XMLElement;

namespace {

// How the value of a transform is written; with NONE the element gets no value at all.
enum class Unit { NONE, FRACTION, DEGREE };

// Most transforms are fractions, so rows name a unit only where it differs.
struct Transform {
    std::string_view name;
    Unit unit = Unit::FRACTION;
};

// In the order of ColorValue::Effect::Type.
constexpr Transform TRANSFORMS[] = {
    {"a:alpha"},
    {"a:alphaMod"},
    {"a:alphaOff"},
    {"a:blue"},
    {"a:blueMod"},
    {"a:blueOff"},
    {"a:comp", Unit::NONE},
    {"a:gamma", Unit::NONE},
    {"a:gray", Unit::NONE},
    {"a:green"},
    {"a:greenMod"},
    {"a:greenOff"},
    {"a:hue", Unit::DEGREE},
    {"a:hueMod"},
    {"a:hueOff", Unit::DEGREE},
    {"a:inv", Unit::NONE},
    {"a:invGamma", Unit::NONE},
    {"a:lum"},
    {"a:lumMod"},
    {"a:lumOff"},
    {"a:red"},
    {"a:redMod"},
    {"a:redOff"},
    {"a:sat"},
    {"a:satMod"},
    {"a:satOff"},
    {"a:shade"},
    {"a:tint"},
};

}  // namespace

// Transforms of a theme's colour hold for whatever theme the document gets.
void ShapeFormatExporter::WriteColor(const Color& color) {
    // Empty for a colour that isn't of the scheme kind, and an empty slot selects the RGB form
    // below.
    const std::u16string_view slot =
        color.GetKind() == Color::SCHEME
            ? words::GetText(words::SCHEME_COLORS,
                             static_cast<ColorValue::SchemeColor>(color.GetValue()))
            : std::u16string_view();
    const XMLElement element(xml_, slot.empty() ? "a:srgbClr" : "a:schemeClr");
    if (slot.empty()) {
        // An automatic colour isn't asked for its RGB value; a default one takes its place.
        const ColorValue::Rgb rgb =
            color.IsAutomatic() ? ColorValue::Rgb() : color.GetRGB(nullptr, nullptr);
        // Packs the channels with red highest: red 255, green 128 and blue 0 make 0xFF8000.
        xml_.Attribute(
            "val",
            qro_xml::XMLHex{static_cast<uint32_t>(rgb.red << 16 | rgb.green << 8 | rgb.blue), 6});
    } else {
        xml_.Attribute("val", slot);
    }
    for (const ColorValue::Effect& effect : color.GetEffects()) {
        // The type is used as an index without a check, so a new effect type needs its row at the
        // same place in the table.
        const Transform& transform = TRANSFORMS[effect.type];
        const XMLElement child(xml_, transform.name);
        if (transform.unit == Unit::FRACTION)
            xml_.Attribute("val", ToPercentage(effect.value));
        else if (transform.unit == Unit::DEGREE)
            xml_.Attribute("val", ToAngle(effect.value));
    }
}

// A format without an index writes no element, which leaves that property to the style. Fill,
// line, effects, scene and solid must stay in this order for the schema.
void ShapeFormatExporter::WriteFormats(const qro_drawing::Shape& shape, Relations& relations) {
    const qro_drawing::FormatManager& formats = shapes_.GetFormatManager();
    if (shape.HasFillFormatIndex())
        WriteFill(*formats.GetFillFormats().Get(shape.GetFillFormatIndex()), &relations);
    if (shape.HasLineFormatIndex()) {
        WriteLine(*formats.GetLineFormats().Get(shape.GetLineFormatIndex()),
                  shape.GetShapeStyle() != nullptr);
    }
    WriteEffects(shape);
    if (shape.HasScene3dFormatIndex())
        WriteScene3d(*formats.GetScene3dFormats().Get(shape.GetScene3dFormatIndex()));
    if (shape.HasSp3dFormatIndex())
        WriteSp3d(*formats.GetSp3dFormats().Get(shape.GetSp3dFormatIndex()));
}

// Lines.

void ShapeFormatExporter::WriteLine(const LineFormat& line, bool hasStyle) {
    const XMLElement element(xml_, "a:ln");
    if (line.HasWidth())
        xml_.Attribute("w", ToEmu(line.GetWidth()));
    if (line.HasCapStyle())
        xml_.Attribute("cap", words::LINE_CAPS[line.GetCapStyle()]);
    if (line.HasCompoundStyle())
        xml_.Attribute("cmpd", words::LINE_COMPOUNDS[line.GetCompoundStyle()]);
    // The schema wants the fill first, then dash, join, head end and tail end.
    WriteLineFill(line.GetFillFormat(), hasStyle);
    if (line.HasDashStyle())
        xml_.Empty("a:prstDash", "val", words::LINE_DASHES[line.GetDashStyle()]);
    if (line.HasJoinStyle()) {
        // Only a miter join has a limit. Of the other joins, whatever isn't a bevel is written as
        // round.
        if (line.GetJoinStyle() == LineValue::JOIN_MITER)
            xml_.Empty("a:miter", "lim", qro_base::SaturateToInt(line.GetMiterLimit()));
        else
            xml_.Empty(line.GetJoinStyle() == LineValue::JOIN_BEVEL ? "a:bevel" : "a:round");
    }
    WriteLineEnd("a:headEnd", line.GetStartArrowHead(), line.GetStartArrowWidth(),
                 line.GetStartArrowLength());
    WriteLineEnd("a:tailEnd", line.GetEndArrowHead(), line.GetEndArrowWidth(),
                 line.GetEndArrowLength());
}

// Lines know no other fills.
void ShapeFormatExporter::WriteLineFill(const FillFormat& fill, bool hasStyle) {
    // A missing fill and a gradient need no picture, so WriteFill gets no relations. Any other
    // fill, such as a pattern, is reduced to its colour. When the line has a style and the fill no
    // colour, nothing is written and the theme's colour holds.
    const bool isGradient = fill.GetFillType() == FillFormat::GRADIENT;
    if (!fill.GetFilled() || isGradient) {
        WriteFill(fill, nullptr);
    } else if (!hasStyle || fill.HasColor()) {
        const XMLElement element(xml_, "a:solidFill");
        WriteColor(fill.GetColor());
    }
}

// Leaves the element out only when all three values are the defaults, so a wide end without a head
// still keeps its width.
void ShapeFormatExporter::WriteLineEnd(std::string_view name, int head, int width, int length) {
    if (head != LineValue::ARROW_HEAD_NONE || width != LineValue::ARROW_WIDTH_MED ||
        length != LineValue::ARROW_LENGTH_MED)
        xml_.Empty(name, "type", words::LINE_ENDS[head], "w", words::LINE_END_SIZES[width], "len",
                   words::LINE_END_SIZES[length]);
}

// Styles.

// The shape has the effects of its style as its own.
void ShapeFormatExporter::WriteStyle(const qro_drawing::ShapeStyle& style) {
    constexpr int MAJOR_FONT = 0;
    const XMLElement element(xml_, "wps:style");
    WriteStyleReference("a:lnRef", style.GetLineReference(), style.GetLineReferenceColor());
    WriteStyleReference("a:fillRef", style.GetFillReference(), style.GetFillReferenceColor());
    // The -1 comes out as idx 0, which stands for no effect style, so the theme's effects don't
    // come on top of the shape's own.
    WriteStyleReference("a:effectRef", -1, ColorValue::ACCENT1);
    // Every reference other than the major font is written as minor.
    const XMLElement font(xml_, "a:fontRef", "idx",
                          style.GetFontReference() == MAJOR_FONT ? "major" : "minor");
    if (!style.GetFontReferenceColor().IsAutomatic())
        WriteColor(style.GetFontReferenceColor());
}

// References count from 0 in the model and from 1 in the file, where 0 means none: index 2 is
// written as 3. The colour, if it isn't automatic, is the one that the theme's style puts in for
// its placeholder colour.
void ShapeFormatExporter::WriteStyleReference(std::string_view name, int index,
                                              const Color& color) {
    const XMLElement element(xml_, name, "idx", index + 1);
    if (!color.IsAutomatic())
        WriteColor(color);
}

}  // namespace qro_drawing_filter
