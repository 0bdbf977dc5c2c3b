/*
 * Reads the outline of a shape. StartLn opens a line in work_, child elements set its dash, joins
 * and arrow heads, and EndLn passes the whole to TakeLine. While the line is open, CloseFill puts
 * fills into it and not into the shape, so its presence also steers the fill handlers. Children
 * without an open line leave the formats alone.
 */
#include "drawing/filter/drawingml/ShapeFormatReader.h"

#include <utility>

#include "drawing/filter/drawingml/DrawingMLValueImporter.h"
#include "drawing/filter/drawingml/PropertyReader.h"

namespace qro_drawing_filter {

using qro_common::LineFormat;
using qro_common::LineValue;
using qro_xml::XMLAttribute;
using Words = DrawingMLValueImporter;

void ShapeFormatReader::StartLn(const Attributes& attributes) {
    // Opening the line is also what makes the fills that follow count as fills of the line.
    const PropertyReader read(attributes, work_.line.emplace());
    // The width alone goes through Twips, so it is converted, unlike the plain numbers elsewhere.
    read.Twips(u"w", &LineFormat::SetWidth);
    read.Word(u"cap", &LineFormat::SetCapStyle, &Words::GetLineCap);
    read.Word(u"cmpd", &LineFormat::SetCompoundStyle, &Words::GetLineCompound);
}

void ShapeFormatReader::EndLn() {
    // Empties work_.line before TakeLine runs. If it stayed, later fills of the shape would end up
    // in a finished line.
    if (const std::optional<LineFormat> line = std::exchange(work_.line, std::nullopt))
        TakeLine(*line);
}

void ShapeFormatReader::StartPrstDash(const Attributes& attributes) {
    if (work_.line) {
        PropertyReader(attributes, *work_.line)
            .Word(u"val", &LineFormat::SetDashStyle, &Words::GetPrstDash);
    }
}

void ShapeFormatReader::StartDs(const Attributes& attributes) {
    const std::u16string* length = XMLAttribute::FindValue(attributes, u"d");
    const std::u16string* gap = XMLAttribute::FindValue(attributes, u"sp");
    // A dash without its gap, or the reverse, is left out of the pattern altogether.
    if (length && gap)
        work_.customDash.Add({ReadFraction(*length), ReadFraction(*gap)});
}

void ShapeFormatReader::EndCustDash() {
    // Emptied even when there is no line to take the style, so that these dashes don't mix with
    // those of the next pattern.
    const CustomDash dash = std::exchange(work_.customDash, {});
    // The line stores a dash style and not the lengths, so a custom pattern becomes the nearest
    // style that CustomDash finds.
    if (work_.line)
        work_.line->SetDashStyle(dash.FindNearest());
}

void ShapeFormatReader::StartMiter(const Attributes& attributes) {
    if (!work_.line)
        return;
    // The element alone means a mitred join, so the style doesn't depend on whether a limit is
    // given.
    work_.line->SetJoinStyle(LineValue::JOIN_MITER);
    PropertyReader(attributes, *work_.line).Number(u"lim", &LineFormat::SetMiterLimit);
}

void ShapeFormatReader::StartBevel(const Attributes&) {
    if (work_.line)
        work_.line->SetJoinStyle(LineValue::JOIN_BEVEL);
}

void ShapeFormatReader::StartRound(const Attributes&) {
    if (work_.line)
        work_.line->SetJoinStyle(LineValue::JOIN_ROUND);
}

// The head is the start of the line and the tail its end, so headEnd fills the start arrow.
void ShapeFormatReader::StartHeadEnd(const Attributes& attributes) {
    if (!work_.line)
        return;
    const PropertyReader read(attributes, *work_.line);
    read.Word(u"type", &LineFormat::SetStartArrowHead, &Words::GetLineEndType);
    read.Word(u"len", &LineFormat::SetStartArrowLength, &Words::GetLineEndLength);
    read.Word(u"w", &LineFormat::SetStartArrowWidth, &Words::GetLineEndWidth);
}

// Counterpart of StartHeadEnd for the end arrow, with the same three words.
void ShapeFormatReader::StartTailEnd(const Attributes& attributes) {
    if (!work_.line)
        return;
    const PropertyReader read(attributes, *work_.line);
    read.Word(u"type", &LineFormat::SetEndArrowHead, &Words::GetLineEndType);
    read.Word(u"len", &LineFormat::SetEndArrowLength, &Words::GetLineEndLength);
    read.Word(u"w", &LineFormat::SetEndArrowWidth, &Words::GetLineEndWidth);
}

}  // namespace qro_drawing_filter
