/*
 * Supplies the parts of a VML shape that depend on its place in the text: the style string, the
 * wrap coordinates, the attributes of horizontal rules and the w10:wrap element. All of them start
 * from the shape's position, which members of groups don't have. Offsets come from offsets_, which
 * has to be set for the shape before its style is asked for.
 */
#include "write/filter/docx/write/drawings/WriteVMLLayoutExporter.h"

#include <algorithm>
#include <cmath>

#include "base/characters/Utf8.h"
#include "base/xml/XMLWriter.h"
#include "drawing/filter/vml/VMLNumbers.h"
#include "drawing/filter/vml/VMLWords.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/FormatManager.h"
#include "write/filter/story/WrapPolygon.h"
#include "write/model/drawing/WriteShapeBounds.h"
#include "write/model/formats/ShapePosition.h"

namespace qro_write_filter {

using qro_drawing::Shape;
using qro_drawing_filter::FormatPoints;
using qro_write::ShapePosition;
using qro_write::ShapePositionValue;
using qro_write::WriteShapeBounds;
namespace vml_words = qro_drawing_filter::vml_words;

namespace {

// Null for members of groups.
const ShapePosition* GetPosition(const Shape& shape) {
    // Null also for a shape without client bounds, so callers must test the result.
    const auto* bounds = static_cast<const WriteShapeBounds*>(shape.GetClientBounds());
    return bounds && !shape.GetGrouped() ? bounds->GetShapePosition() : nullptr;
}

std::string Declare(std::string_view property, std::span<const vml_words::Entry> words, int code) {
    // The declaration brings its own leading semicolon and is empty for a code without a word, so
    // calls can be chained without separators. The word "center" gives
    // ";mso-position-horizontal:center".
    const std::u16string_view word = vml_words::GetWord(words, code);
    if (word.empty())
        return {};
    return ";" + std::string(property) + ":" + qro_base::ToUtf8(word);
}

// Readers tell by the sign whether the shape is behind the text.
int GetZIndex(const ShapePosition& position) {
    switch (position.GetWrapType()) {
        case ShapePositionValue::BEHIND_TEXT:
            // The result is below zero in each case: 5 becomes -5, 0 becomes -1, and -3 stays as
            // it is.
            return position.GetZOrder() > 0 ? -position.GetZOrder()
                                            : std::min(position.GetZOrder(), -1);
        case ShapePositionValue::IN_FRONT_OF_TEXT:
            // At least 1, so 0 and -2 both become 1 while 7 stays.
            return std::max(position.GetZOrder(), 1);
        default:
            return position.GetZOrder();
    }
}

// Those that differ from what readers take for granted.
std::string GetDistances(const ShapePosition& position) {
    // A position built by default provides the usual distances, so changing the defaults of
    // ShapePosition changes which distances are written.
    const ShapePosition usual;
    std::string style;
    const auto declare = [&](const char* side, float distance, float usualDistance) {
        if (distance != usualDistance)
            style += std::string(";mso-wrap-distance-") + side + ":" + FormatPoints(distance);
    };
    declare("left", position.GetDistanceLeft(), usual.GetDistanceLeft());
    declare("top", position.GetDistanceTop(), usual.GetDistanceTop());
    declare("right", position.GetDistanceRight(), usual.GetDistanceRight());
    declare("bottom", position.GetDistanceBottom(), usual.GetDistanceBottom());
    return style;
}

}  // namespace

std::string WriteVMLLayoutExporter::GetShapeStyle(const Shape& shape) const {
    // Members are placed in the coordinates of their group, which the base class handles.
    if (shape.GetGrouped())
        return VMLLayoutExporter::GetShapeStyle(shape);
    const ShapePosition* position = GetPosition(shape);
    // A missing position counts as inline. The branches for !isInline rely on this when they
    // dereference the position.
    const bool isInline = !position || position->GetWrapType() == ShapePositionValue::INLINE;
    std::string style = "width:" + FormatPoints(shape.GetBounds().width) +
                        ";height:" + FormatPoints(shape.GetBounds().height);
    if (!isInline) {
        // The placement goes in front of the size. Offsets are written even when there is an
        // alignment, and words that are unknown drop out through Declare.
        style =
            "position:absolute;margin-left:" + FormatPoints(offsets_.x) +
            ";margin-top:" + FormatPoints(offsets_.y) + ";" + style +
            Declare("mso-position-horizontal", vml_words::X_ALIGNMENTS, position->GetXAlignment()) +
            Declare("mso-position-horizontal-relative", vml_words::HORIZONTAL_ANCHORS,
                    position->GetHorizontalRelativeFrom()) +
            Declare("mso-position-vertical", vml_words::Y_ALIGNMENTS, position->GetYAlignment()) +
            Declare("mso-position-vertical-relative", vml_words::VERTICAL_ANCHORS,
                    position->GetVerticalRelativeFrom());
    }
    // Shapes without a text format count as anchored at the top, and that anchor isn't written.
    const int anchor = shape.HasTextFormatIndex()
                           ? formats_.GetTextFormats().Get(shape.GetTextFormatIndex())->GetAnchor()
                           : qro_drawing::TextValue::ANCHOR_TOP;
    if (anchor != qro_drawing::TextValue::ANCHOR_TOP)
        style += Declare("v-text-anchor", vml_words::TEXT_ANCHORS, anchor);
    style += GetTurn(shape);
    if (!isInline)
        style += ";z-index:" + std::to_string(GetZIndex(*position)) + GetDistances(*position);
    // Applies to inline shapes too, so the position needs its own test here.
    if (position && position->GetHidden())
        style += ";visibility:hidden";
    return style;
}

void WriteVMLLayoutExporter::WriteAttributes(qro_xml::XMLWriter& xml, const Shape& shape) const {
    const ShapePosition* position = GetPosition(shape);
    std::string text;
    // Pairs are joined by single spaces: (0, 0) and (0, 21600) give "0 0 0 21600". Without points
    // the attribute is left out.
    for (const auto& [x, y] : GetWrapPoints(position ? position->GetWrapPolygon() : nullptr))
        text += (text.empty() ? "" : " ") + std::to_string(x) + " " + std::to_string(y);
    if (!text.empty())
        xml.Attribute("wrapcoords", text);
    if (!IsHorizontalRule(shape))
        return;
    constexpr float WHOLE = 1000;
    // The width of a rule is a fraction, and o:hrpct counts in tenths of a percent: 0.5 is written
    // as 500. The test above has made sure that there are bounds.
    xml.Attribute("o:hrpct", std::lround(shape.GetClientBounds()->GetWidth() * WHOLE));
    xml.Attribute("o:hrstd", "t");
    xml.Attribute("o:hr", "t");
}

bool WriteVMLLayoutExporter::IsHorizontalRule(const Shape& shape) {
    const qro_drawing::AutoShape* autoShape = shape.AsAutoShape();
    const auto* bounds = static_cast<const WriteShapeBounds*>(shape.GetClientBounds());
    const ShapePosition* position = GetPosition(shape);
    // The order of the tests matters: the position is null when the bounds are, so checking it
    // first makes reading the bounds valid. A rule is a plain inline rectangle without text or
    // image whose width is a part of the column.
    return autoShape && autoShape->GetShapeType() == qro_drawing::ShapeValue::RECT &&
           !autoShape->GetClientTextbox() && !shape.HasImageFormatIndex() && position &&
           position->GetWrapType() == ShapePositionValue::INLINE && bounds->GetWidthRelative() &&
           bounds->GetWidthRelation() == qro_write::AnchorValue::COLUMN;
}

void WriteVMLLayoutExporter::WriteWrap(qro_xml::XMLWriter& xml, const Shape& shape) const {
    const ShapePosition* position = GetPosition(shape);
    if (!position)
        return;
    switch (position->GetWrapType()) {
        case ShapePositionValue::SQUARE:
        case ShapePositionValue::TIGHT:
        case ShapePositionValue::THROUGH:
        case ShapePositionValue::TOP_AND_BOTTOM:
            xml.Empty("w10:wrap", "type",
                      vml_words::GetWord(vml_words::WRAP_TYPES, position->GetWrapType()));
            break;
        // Inline shapes need no wrap, and for those behind or in front of the text the sign of the
        // z-index says enough.
        default:
            break;
    }
}

}  // namespace qro_write_filter
