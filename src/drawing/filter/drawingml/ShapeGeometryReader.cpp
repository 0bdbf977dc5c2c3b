/*
 * Builds a shape's adjust values, formulas, text rectangle and paths from DrawingML elements as
 * they start and end. Open sets the target, StartElement and EndElement look up a handler by local
 * name, and Close forgets the state. Names of guides are collected in guides_ as they are read, so
 * that later formulas, edges and points can refer to them. Segments are gathered in command_ and
 * join path_ when their element ends. For a preset geometry_ is null, and just its adjust values
 * are kept.
 */
#include "drawing/filter/drawingml/ShapeGeometryReader.h"

#include <array>
#include <optional>
#include <utility>

#include "base/characters/Utf8.h"
#include "drawing/filter/drawingml/AdjustNames.h"
#include "drawing/filter/drawingml/PropertyReader.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/geometry/GeometryProperties.h"

namespace qro_drawing_filter {

using qro_drawing::Argument;
using qro_drawing::CoordinateSpace;
using qro_xml::XMLAttribute;

namespace {

// The array owns its arguments until they are released to the model, so those already read are
// freed when a later attribute is missing.
template <size_t COUNT>
using Arguments = std::array<std::unique_ptr<Argument>, COUNT>;

// The numbers that the attributes hold; nothing when one is missing.
template <size_t COUNT>
std::optional<Arguments<COUNT>> ReadArguments(const qro_xml::XMLAttributes& attributes,
                                              const std::u16string_view (&names)[COUNT],
                                              const GuideReader& guides) {
    Arguments<COUNT> arguments;
    for (size_t i = 0; i < COUNT; ++i) {
        const std::u16string* value = XMLAttribute::FindValue(attributes, names[i]);
        if (!value)
            return std::nullopt;
        arguments[i] = guides.HandleArgument(*value);
    }
    return arguments;
}

}  // namespace

const ShapeGeometryReader::Element* ShapeGeometryReader::Find(std::u16string_view localName) {
    using Reader = ShapeGeometryReader;
    using namespace qro_drawing;
    // Rows without an end handler do their work at the start. Close is written with its namespace
    // because the plain name would mean the reader's own method here.
    static constexpr Element ELEMENTS[] = {
        {u"avLst", &Reader::StartAvLst, &Reader::EndAvLst},
        {u"gdLst", &Reader::StartGdLst, &Reader::EndGdLst},
        {u"gd", &Reader::StartGd},
        {u"rect", &Reader::StartRect},
        {u"path", &Reader::StartPath, &Reader::EndPath},
        {u"moveTo", &Reader::StartCommand<MoveTo>, &Reader::EndCommand},
        {u"lnTo", &Reader::StartCommand<LineTo>, &Reader::EndCommand},
        {u"arcTo", &Reader::StartArcTo, &Reader::EndCommand},
        {u"quadBezTo", &Reader::StartCommand<QuadraticBezierTo>, &Reader::EndCommand},
        {u"cubicBezTo", &Reader::StartCommand<CubicBezierTo>, &Reader::EndCommand},
        {u"close", &Reader::StartCommand<qro_drawing::Close>, &Reader::EndCommand},
        {u"pt", &Reader::StartPt},
    };
    return FindElement(ELEMENTS, localName);
}

// The geometry is left out for a preset even if the shape has one, which makes the handlers pass
// over guides, rectangles and paths. Guide names of an earlier shape are not cleared here, so call
// Close in between.
void ShapeGeometryReader::Open(qro_drawing::AutoShape& shape) {
    shape_ = &shape;
    geometry_ =
        shape.GetShapeType() == qro_drawing::ShapeValue::CUSTOM ? shape.GetGeometry() : nullptr;
}

// Resets the names, values and flags along with the shape, which makes IsOpen false. An unfinished
// command is freed.
void ShapeGeometryReader::Close() {
    *this = {};
}

void ShapeGeometryReader::StartElement(std::u16string_view localName,
                                       const Attributes& attributes) {
    // Elements that are not in the table are passed over, but their children still arrive here and
    // are handled.
    const Element* element = Find(localName);
    if (element && element->start)
        (this->*element->start)(attributes);
}

void ShapeGeometryReader::EndElement(std::u16string_view localName) {
    const Element* element = Find(localName);
    if (element && element->end)
        (this->*element->end)();
}

// Guides.

void ShapeGeometryReader::StartAvLst(const Attributes&) {
    adjustValues_.clear();
}

// Without values those of the preset stay.
void ShapeGeometryReader::EndAvLst() {
    if (adjustValues_.empty())
        return;
    // Has to run before SetAdjustValue, since it takes the missing values from those that the
    // shape holds until then.
    CompleteAdjustValues();
    auto* values = new qro_drawing::AdjustValue;
    shape_->SetAdjustValue(values);
    values->SetValues(std::move(adjustValues_));
}

// A list with fewer values than the preset has tells by their names which ones it holds.
void ShapeGeometryReader::CompleteAdjustValues() {
    // A shape with its own geometry has no usual values to fill up from, so its list stays as
    // read.
    const qro_drawing::AdjustValue* const usual = geometry_ ? nullptr : shape_->GetAdjustValue();
    if (!usual || adjustValues_.size() >= usual->GetValues().size())
        return;
    std::vector<int> values = usual->GetValues();
    for (int index = 0; index < usual->GetValueCount(); ++index) {
        const std::string name =
            GetAdjustName(shape_->GetShapeType(), index, usual->GetValueCount());
        // Looks up where the list named this value. If the usual values are 10 and 20 and the list
        // holds just 30, under the name of index 1, that name is found at place 0 and the result
        // is 10 and 30. Values not named keep the usual number.
        const std::optional<size_t> place = guides_.FindAdjustValue(qro_base::ToUtf16(name));
        if (place && *place < adjustValues_.size())
            values[static_cast<size_t>(index)] = adjustValues_[*place];
    }
    adjustValues_ = std::move(values);
}

void ShapeGeometryReader::StartGdLst(const Attributes&) {
    // The same gd element stands in both lists, and this flag tells StartGd which one it is in.
    inGuideList_ = true;
}

void ShapeGeometryReader::EndGdLst() {
    inGuideList_ = false;
}

// A formula that can't be read keeps its place, and gives 0.
void ShapeGeometryReader::StartGd(const Attributes& attributes) {
    const std::u16string* name = XMLAttribute::FindValue(attributes, u"name");
    const std::u16string* formula = XMLAttribute::FindValue(attributes, u"fmla");
    const std::u16string text = formula ? *formula : std::u16string();
    if (!inGuideList_) {
        // Value and name are added together, unreadable or nameless ones too, because
        // CompleteAdjustValues uses the place of a name as the index of its value.
        adjustValues_.push_back(GuideReader::HandleAdjustValue(text).value_or(0));
        guides_.AddAdjustValue(name ? *name : std::u16string());
    } else if (geometry_) {
        // The formula is read before its own name is added, so it can refer just to guides that
        // came earlier. Adding both keeps a name's place equal to the formula's index in the
        // geometry.
        geometry_->AddFormula(guides_.HandleFormula(text).release());
        guides_.AddFormula(name ? *name : std::u16string());
    }
}

void ShapeGeometryReader::StartRect(const Attributes& attributes) {
    auto edges = ReadArguments(attributes, {u"l", u"t", u"r", u"b"}, guides_);
    if (!geometry_ || !edges)
        return;
    auto& [left, top, right, bottom] = *edges;
    auto* rect = new qro_drawing::TextBoxRect;
    // The rectangle takes over the four edges, and the geometry then takes over the rectangle.
    rect->Set(left.release(), top.release(), right.release(), bottom.release());
    geometry_->SetTextBoxRect(rect);
}

// Paths.

// A path that doesn't say how large it is counts in the units of the file.
void ShapeGeometryReader::StartPath(const Attributes& attributes) {
    // With a preset path_ stays null, and EndCommand then drops the commands that follow.
    if (!geometry_)
        return;
    const std::u16string* width = XMLAttribute::FindValue(attributes, u"w");
    const std::u16string* height = XMLAttribute::FindValue(attributes, u"h");
    const std::u16string* fill = XMLAttribute::FindValue(attributes, u"fill");
    const std::u16string* stroke = XMLAttribute::FindValue(attributes, u"stroke");
    const qro_drawing::ShapeBounds& bounds = shape_->GetBounds();
    // Width and height are filled in separately from the shape's bounds as they are now, turned
    // from twips to EMU. ShapeGeometryExporter recognises such a space by its size and leaves w
    // and h out again.
    const qro_graphics::Rect space(
        0, 0, static_cast<float>(width ? ReadNumber(*width) : bounds.width * EMU_PER_TWIP),
        static_cast<float>(height ? ReadNumber(*height) : bounds.height * EMU_PER_TWIP));
    // Fill values other than "none" count as filled, and a missing attribute means filled or
    // stroked.
    isPathFilled_ = !fill || *fill != u"none";
    isPathStroked_ = !stroke || ParseOnOffValue(*stroke);

    path_ = new qro_drawing::ShapePath;
    geometry_->SetShapePath(path_);
    // A path with 0 for both sizes gets no space.
    if (space.width > 0 || space.height > 0)
        path_->SetCoordinateSpace(new CoordinateSpace(space));
}

void ShapeGeometryReader::EndPath() {
    if (!path_)
        return;
    // These have to come before the End, because ShapeGeometryExporter looks for them among the
    // segments in front of it.
    if (!isPathStroked_)
        path_->AddSegment(new qro_drawing::NoStroke);
    if (!isPathFilled_)
        path_->AddSegment(new qro_drawing::NoFill);
    path_->AddSegment(new qro_drawing::End);
    // The geometry keeps the path; this just stops further commands from joining it.
    path_ = nullptr;
}

template <typename Command>
void ShapeGeometryReader::StartCommand(const Attributes&) {
    // Commands are made for presets too and are dropped at their end.
    command_ = std::make_unique<Command>();
}

void ShapeGeometryReader::StartArcTo(const Attributes& attributes) {
    command_ = std::make_unique<qro_drawing::AngleArcTo>();
    // An arc has its numbers in attributes, not in pt children. If one is missing, none of the
    // four is added.
    auto arc = ReadArguments(attributes, {u"wR", u"hR", u"stAng", u"swAng"}, guides_);
    if (!arc)
        return;
    for (std::unique_ptr<Argument>& argument : *arc)
        command_->AddArgument(argument.release());
}

void ShapeGeometryReader::EndCommand() {
    if (path_ && command_)
        path_->AddSegment(command_.release());
    // Frees the command if there was no path to take it, so that a later pt can't add to it.
    command_.reset();
}

void ShapeGeometryReader::StartPt(const Attributes& attributes) {
    auto point = ReadArguments(attributes, {u"x", u"y"}, guides_);
    if (!command_ || !point)
        return;
    auto& [x, y] = *point;
    // Points join in the order of the file, so three pt of a cubicBezTo give six arguments: x, y,
    // x, y, x, y.
    command_->AddArgument(x.release(), y.release());
}

}  // namespace qro_drawing_filter
