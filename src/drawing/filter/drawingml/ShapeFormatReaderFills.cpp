/*
 * Reads solid, pattern and gradient fills and the switch to no fill. OpenFill puts a fill of the
 * right type into work_.fill and directs colours to it, and CloseFill takes it out again and gives
 * it to the open line or, without one, to TakeFill. Patterns and gradients are built in records of
 * their own and copied into the fill just before it closes. The fill handlers for pictures use the
 * same pair.
 */
#include "drawing/filter/drawingml/ShapeFormatReader.h"

#include <utility>

#include "drawing/filter/drawingml/DrawingMLValueImporter.h"
#include "drawing/filter/drawingml/PropertyReader.h"

namespace qro_drawing_filter {

using qro_common::FillFormat;
using qro_common::GradientFill;
using qro_common::PatternFill;
using qro_graphics::Insets;
using qro_xml::XMLAttribute;
using Words = DrawingMLValueImporter;

namespace {

// In 1000ths of a percent.
Insets ReadRect(const qro_xml::XMLAttributes& attributes) {
    // A side that isn't named counts as 0.
    const auto read = [&](std::u16string_view name) {
        const std::u16string* value = XMLAttribute::FindValue(attributes, name);
        return value ? static_cast<float>(ReadNumber(*value)) : 0;
    };
    // The order is top, left, bottom, right, as Insets are filled here, and not left first.
    return {read(u"t"), read(u"l"), read(u"b"), read(u"r")};
}

}  // namespace

// In a line, the fill changes that of the line.
void ShapeFormatReader::OpenFill(FillFormat::FillType type) {
    // Starting from the fill that the line has keeps the settings which the new element doesn't
    // mention. Outside a line there is nothing to build on.
    work_.fill = work_.line ? work_.line->GetFillFormat() : FillFormat();
    work_.fill->SetFillType(type);
    work_.colorTarget = ColorTarget::FILL;
}

void ShapeFormatReader::CloseFill() {
    // Takes the fill out of work_ before passing it on, so that a second close finds nothing and
    // returns.
    const std::optional<FillFormat> fill = std::exchange(work_.fill, std::nullopt);
    work_.colorTarget = ColorTarget::NONE;
    if (!fill)
        return;
    if (work_.line)
        work_.line->SetFillFormat(*fill);
    else
        TakeFill(*fill);
}

// What cells of tables in drawings are filled with.
void ShapeFormatReader::StartFill(const Attributes&) {
    // A fixed blue, not read from the element. The fill goes straight to TakeFill, so no closing
    // handler is needed for it.
    constexpr qro_common::ColorValue::Rgb CELL_COLOR(79, 129, 189);
    FillFormat fill;
    fill.SetColor(CELL_COLOR);
    TakeFill(fill);
}

void ShapeFormatReader::StartSolidFill(const Attributes&) {
    OpenFill(FillFormat::SOLID);
}

void ShapeFormatReader::StartNoFill(const Attributes&) {
    OpenFill(FillFormat::SOLID);
    // No fill is a solid one that is switched off, not a type of its own.
    work_.fill->SetFilled(false);
}

void ShapeFormatReader::StartPattFill(const Attributes& attributes) {
    OpenFill(FillFormat::PATTERN);
    work_.pattern.emplace();
    PropertyReader(attributes, *work_.pattern)
        .Word(u"prst", &PatternFill::SetStyle, &Words::GetPatternPrst);
}

void ShapeFormatReader::EndPattFill() {
    // Must come before CloseFill, which takes work_.fill away.
    if (work_.fill && work_.pattern)
        work_.fill->SetPatternFill(*work_.pattern);
    work_.pattern.reset();
    CloseFill();
}

// Gradients.

void ShapeFormatReader::StartGradFill(const Attributes& attributes) {
    OpenFill(FillFormat::GRADIENT);
    // Stops gather in a list outside the gradient, so leftovers of an earlier one have to go
    // before the first new stop.
    work_.gradientStops.clear();
    const PropertyReader read(attributes, work_.gradient.emplace());
    read.Word(u"flip", &GradientFill::SetTileFlip, &Words::GetTileFlip);
    read.OnOff(u"rotWithShape", &GradientFill::SetRotateWithShape);
}

void ShapeFormatReader::EndGradFill() {
    if (work_.fill && work_.gradient) {
        // Moves the stops out, leaving the list empty. The gradient has to have them before it is
        // copied into the fill on the next line.
        work_.gradient->SetGradientStops(std::exchange(work_.gradientStops, {}));
        work_.fill->SetGradientFill(*work_.gradient);
    }
    work_.gradient.reset();
    CloseFill();
}

void ShapeFormatReader::StartGs(const Attributes& attributes) {
    // Replaces the target FILL set by OpenFill, so that the colour goes to the stop added below.
    work_.colorTarget = ColorTarget::GRADIENT_STOP;
    PropertyReader(attributes, work_.gradientStops.emplace_back())
        .Fraction(u"pos", &qro_common::GradientStop::SetPosition);
}

void ShapeFormatReader::StartLin(const Attributes& attributes) {
    if (!work_.gradient)
        return;
    const PropertyReader read(attributes, *work_.gradient);
    read.Number(u"ang", &GradientFill::SetAngle);
    read.OnOff(u"scaled", &GradientFill::SetScaled);
}

void ShapeFormatReader::StartGradientPath(const Attributes& attributes) {
    if (work_.gradient) {
        PropertyReader(attributes, *work_.gradient)
            .Word(u"path", &GradientFill::SetGradientType, &Words::GetgradientPath);
    }
}

void ShapeFormatReader::StartFillToRect(const Attributes& attributes) {
    // An element without attributes leaves the rectangle unset, where ReadRect would give one with
    // four zeros.
    if (work_.gradient && !attributes.empty())
        work_.gradient->SetFillToRect(ReadRect(attributes));
}

void ShapeFormatReader::StartTileRect(const Attributes& attributes) {
    if (work_.gradient && !attributes.empty())
        work_.gradient->SetTileRect(ReadRect(attributes));
}

}  // namespace qro_drawing_filter
