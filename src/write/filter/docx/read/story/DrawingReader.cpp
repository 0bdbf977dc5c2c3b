/*
 * Reads the drawings in the text of a story, in DrawingML and in VML, and gives their shapes a
 * place there. Every open drawing is an entry of the stack drawings_, with its own anchor, name
 * and story. The elements of shapes go to one handler for each vocabulary, whose state Open saves
 * and Close restores, so the two calls must pair up. Elements for position, size and wrapping fill
 * the anchor of the innermost drawing. AppendShape then puts a node for the shape into the
 * paragraph, which has to happen before Close drops the entry.
 */
#include "write/filter/docx/read/story/DrawingReader.h"

#include <algorithm>
#include <utility>

#include "base/characters/NumberText.h"
#include "drawing/filter/drawingml/DrawingMLHandler.h"
#include "drawing/filter/vml/VMLHandler.h"
#include "drawing/model/GroupShape.h"
#include "drawing/model/IDrawingContainer.h"
#include "drawing/model/ShapeDescription.h"
#include "drawing/model/geometry/ShapePath.h"
#include "text/nodes/ParagraphNode.h"
#include "text/nodes/TextBoxNode.h"
#include "write/filter/docx/read/DocxFilterContext.h"
#include "write/filter/docx/read/story/WriteVMLLayoutHandler.h"
#include "write/filter/story/StoryText.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_filter {

using qro_drawing::Shape;
using qro_write::ShapePosition;
using qro_write::ShapePositionValue;

namespace {

// Percentages are counted in thousandths.
constexpr double WHOLE = 100000;

// Sets only the sides that are given, so a missing attribute keeps the distance that the position
// already has.
void ReadDistances(const XMLAttributes& attributes, ShapePosition& position) {
    if (const std::u16string* value = FindValue(attributes, u"distL"))
        position.SetDistanceLeft(ReadEmu(*value));
    if (const std::u16string* value = FindValue(attributes, u"distT"))
        position.SetDistanceTop(ReadEmu(*value));
    if (const std::u16string* value = FindValue(attributes, u"distR"))
        position.SetDistanceRight(ReadEmu(*value));
    if (const std::u16string* value = FindValue(attributes, u"distB"))
        position.SetDistanceBottom(ReadEmu(*value));
}

// Shared by the elements for the kinds of wrapping. The type is set even without "wrapText", which
// only says on which sides the text may flow. The position is null if no drawing is open.
void ReadWrap(const XMLAttributes& attributes, const DocxValueImporter& words,
              ShapePositionValue::WrapType type, ShapePosition* position) {
    if (!position)
        return;
    position->SetWrapType(type);
    if (const std::u16string* value = FindValue(attributes, u"wrapText")) {
        position->SetWrapText(static_cast<ShapePositionValue::WrapText>(words.GetWrapText(*value)));
    }
}

// Gives 0 for a missing attribute. A caller that must tell this from a given 0 has to ask
// FindValue first, as StartAnchor does for the height.
int ReadNumber(const XMLAttributes& attributes, const char16_t* name) {
    const std::u16string* value = FindValue(attributes, name);
    return value ? qro_base::atoi_utf16(value->c_str()) : 0;
}

// Adds a command that goes to the point of the element.
template <typename Command>
void AddPoint(const XMLAttributes& attributes, qro_drawing::ShapePath& path) {
    // The command is a MoveTo for the first point of a polygon and a LineTo for the others. A
    // missing coordinate counts as 0.
    auto* command = new Command;
    command->AddArgument(new qro_drawing::Value(ReadNumber(attributes, u"x")),
                         new qro_drawing::Value(ReadNumber(attributes, u"y")));
    path.AddSegment(command);
}

}  // namespace

DrawingReader::DrawingReader(StoryText& text, qro_write::Document& document,
                             DocxFilterContext& context)
    : text_(text), document_(document), context_(context) {}

DrawingReader::~DrawingReader() = default;

// The result is null if the context has no handler for the vocabulary, so callers have to test it.
qro_xml::XMLSubtreeReader* DrawingReader::GetShapeReader(XMLVocabulary vocabulary) const {
    if (vocabulary == XMLVocabulary::DRAWINGML)
        return context_.drawingMLHandler;
    return context_.vmlHandler;
}

// A drawing may stand in the text of another one, whose shapes are then still open.
void DrawingReader::Open(XMLVocabulary vocabulary) {
    // This must run before an element of the new drawing reaches the handler. Close makes the
    // matching call of Restore.
    if (qro_xml::XMLSubtreeReader* reader = GetShapeReader(vocabulary))
        reader->Save();
    drawings_.push_back(std::make_unique<OpenDrawing>(vocabulary, text_.GetStory()));
    // The pointer stays valid when drawings_ grows, because the entries are on the heap and only
    // the unique pointers move.
    if (context_.vmlLayoutHandler)
        context_.vmlLayoutHandler->SetAnchor(&drawings_.back()->anchor);
}

// Ends the innermost drawing without appending its shape. The stack must not be empty.
void DrawingReader::Close() {
    // Fetched before the entry goes, since the entry holds the vocabulary.
    qro_xml::XMLSubtreeReader* reader = GetShapeReader(drawings_.back()->vocabulary);
    drawings_.pop_back();
    // The polygon and the collector are shared by all levels. If the drawing ends in the middle of
    // either, the outer drawing must not inherit it.
    wrapPolygon_.reset();
    text_.SetCollector(nullptr);
    if (context_.vmlLayoutHandler) {
        // The old anchor is gone with its entry, so the layout handler gets that of the outer
        // drawing, or null if there is none.
        context_.vmlLayoutHandler->SetAnchor(drawings_.empty() ? nullptr
                                                               : &drawings_.back()->anchor);
    }
    if (reader)
        reader->Restore();
}

// Clears drawings that are still open, innermost first, so that each saved state of a handler is
// restored in the reverse order. Their shapes are not appended.
void DrawingReader::CloseAll() {
    while (!drawings_.empty())
        Close();
}

// Looks at the innermost drawing only. While a VML drawing is open in the text of a DrawingML one,
// a search for DRAWINGML gives null.
DrawingReader::OpenDrawing* DrawingReader::Find(XMLVocabulary vocabulary) const {
    return drawings_.empty() || drawings_.back()->vocabulary != vocabulary ? nullptr
                                                                           : drawings_.back().get();
}

ShapePosition* DrawingReader::GetPosition() const {
    return drawings_.empty() ? nullptr : &drawings_.back()->anchor.position;
}

Shape* DrawingReader::GetCurrentShape() const {
    if (Find(XMLVocabulary::DRAWINGML))
        return context_.drawingMLHandler ? context_.drawingMLHandler->GetCurrentShape() : nullptr;
    // This is also the way when no drawing is open, so a shape from here doesn't prove that
    // drawings_ has an entry. SetClientBounds and EndRelIds test both.
    return context_.vmlHandler ? context_.vmlHandler->GetCurrentShape() : nullptr;
}

// Ties the current shape to the anchor of the innermost drawing and gives it the size from there.
// Shapes in a group are left out, because the group as a whole has the place in the text.
void DrawingReader::SetClientBounds() {
    Shape* shape = GetCurrentShape();
    if (drawings_.empty() || !shape || shape->GetGrouped())
        return;
    ShapeAnchor& anchor = drawings_.back()->anchor;
    anchor.Take(*shape);
    shape->SetSize(anchor.bounds.width, anchor.bounds.height);
}

// A text box that hasn't ended can't hold its own shape.
void DrawingReader::AppendShape() {
    // The caller must make sure that a drawing is open, as EndDrawing does with Find.
    OpenDrawing& drawing = *drawings_.back();
    Shape* shape = GetCurrentShape();
    qro_text::ParagraphNode* paragraph = text_.GetParagraph();
    // Open has noted the story in which the drawing stands. If the text now goes to another one,
    // the paragraph belongs to that story and the shape is not appended.
    if (!shape || shape->GetGrouped() || !paragraph || drawing.story != text_.GetStory())
        return;
    // A shape need not have come through SetClientBounds, which StartVML for one doesn't call, so
    // the anchor may still hold another shape or none.
    if (drawing.anchor.GetShape() != shape)
        drawing.anchor.Take(*shape);
    // An empty title or description is passed as null, so that it counts as not given.
    qro_drawing::ShapeDescription::Set(
        *shape, drawing.title.empty() ? nullptr : &drawing.title,
        drawing.description.empty() ? nullptr : &drawing.description);
    if (!drawing.name.empty())
        qro_drawing::ShapeDescription::SetName(*shape, drawing.name);
    qro_write::ShapeNode& node =
        drawing.anchor.Append(document_, *drawing.story, *paragraph, text_.state.runFormatIndex);
    if (text_.frames.GetMathMode())
        node.SetUsage(qro_text::Node::USAGE_MATH);
}

// Cuts the links to a node that is going away: those of the story, of the bounds of the shape and
// of text boxes. The shape itself stays in its container.
void DrawingReader::Forget(qro_write::ShapeNode& node, qro_write::Story* story) const {
    if (story)
        story->ClearShapeNode(node);
    Shape* shape = document_.GetDrawingGroupContainer().FindShape(node.GetShapeId());
    if (!shape)
        return;
    auto* bounds = static_cast<qro_write::WriteShapeBounds*>(shape->GetClientBounds());
    // The bounds may refer to the position of another node by now, and that link must stay. Only a
    // pointer into this node would dangle.
    if (bounds && bounds->GetShapePosition() == &node.GetShapePosition())
        bounds->SetShapePosition(nullptr);
    for (const auto& [id, textBox] : document_.GetStories()) {
        // The type must be tested before the cast below, since the root is known to be a
        // TextBoxNode only in such a story.
        if (textBox->GetType() != qro_text::NODE_TEXTBOX)
            continue;
        auto& root = static_cast<qro_text::TextBoxNode&>(*textBox->GetRootNode());
        if (root.GetShapeNode() == &node)
            root.SetShapeNode(nullptr);
    }
}

// Shapes.

// What stands in flattened text boxes joins the text around them. Only files made to cost time nest
// deeper than this.
bool DrawingReader::IsTooDeep() const {
    constexpr int GREATEST_DEPTH = 50;
    // Elements at a depth of 50 are still read, those at 51 are not.
    return text_.flattenedTextBoxes > GREATEST_DEPTH;
}

// A shape that begins here gets its place in the text.
void DrawingReader::StartDrawingML(std::u16string&, std::u16string& localName,
                                   XMLAttributes& attributes) {
    qro_drawing_filter::DrawingMLHandler* reader = context_.drawingMLHandler;
    if (!reader || IsTooDeep())
        return;
    // Many elements only describe the shape that is already open. Comparing the current shape
    // before and after finds those that begin another one.
    const Shape* previous = reader->GetCurrentShape();
    reader->StartElement(localName, attributes);
    if (reader->GetCurrentShape() != previous)
        SetClientBounds();
}

void DrawingReader::EndDrawingML(std::u16string&, std::u16string& localName) {
    // The same test as at the start, so that the handler gets no end for an element whose start
    // was kept from it.
    if (context_.drawingMLHandler && !IsTooDeep())
        context_.drawingMLHandler->EndElement(localName);
}

void DrawingReader::StartVML(std::u16string&, std::u16string& localName,
                             XMLAttributes& attributes) {
    if (!context_.vmlHandler || IsTooDeep())
        return;
    // The handler goes first, so that a shape that begins with this element can be there when its
    // width is looked at below.
    context_.vmlHandler->StartElement(localName, attributes);
    // A horizontal rule gives its width in thousandths of the column's.
    const std::u16string* isRule = FindValue(attributes, u"hr");
    if (!isRule || !ParseOnOffValue(*isRule) || drawings_.empty())
        return;
    constexpr int WHOLE_COLUMN = 1000;
    constexpr float USUAL_WIDTH = 9360;
    ShapeAnchor& anchor = drawings_.back()->anchor;
    // Often it has no width of its own. The layout stretches the one that it finds.
    if (Shape* shape = anchor.GetShape(); shape && shape->GetBounds().width <= 0)
        shape->SetSize(USUAL_WIDTH, shape->GetBounds().height);
    // An "hrpct" of 500 gives 0.5 of the column. A missing, zero or negative one gives the whole
    // column, and 1500 is cut to 1000, which is the whole as well.
    const int part = ReadNumber(attributes, u"hrpct");
    anchor.SetRelativeWidth(
        qro_write::AnchorValue::COLUMN,
        static_cast<float>(part > 0 ? std::min(part, WHOLE_COLUMN) : WHOLE_COLUMN) / WHOLE_COLUMN);
}

void DrawingReader::EndVML(std::u16string&, std::u16string& localName) {
    if (context_.vmlHandler && !IsTooDeep())
        context_.vmlHandler->EndElement(localName);
}

// Places.

void DrawingReader::StartDrawing(std::u16string&, std::u16string&, XMLAttributes&) {
    Open(XMLVocabulary::DRAWINGML);
}

void DrawingReader::EndDrawing(std::u16string&, std::u16string&) {
    // An end without its start, or one that comes while a VML drawing is innermost, must not close
    // an entry that isn't its own.
    if (!Find(XMLVocabulary::DRAWINGML))
        return;
    // The shape has to be appended first, because Close drops the anchor and puts the handler back
    // to the state of the outer drawing.
    AppendShape();
    Close();
}

void DrawingReader::StartInline(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // An inline drawing flows with the text like a character, so of its attributes only the
    // distances are read.
    if (ShapePosition* position = GetPosition())
        ReadDistances(attributes, *position);
}

void DrawingReader::StartAnchor(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    ShapePosition* position = GetPosition();
    if (!position)
        return;
    ReadDistances(attributes, *position);
    if (const std::u16string* value = FindValue(attributes, u"allowOverlap"))
        position->SetAllowOverlap(ParseOnOffValue(*value));
    if (const std::u16string* value = FindValue(attributes, u"layoutInCell"))
        position->SetLayoutInCell(ParseOnOffValue(*value));
    if (const std::u16string* value = FindValue(attributes, u"hidden"))
        position->SetHidden(ParseOnOffValue(*value));
    if (const std::u16string* value = FindValue(attributes, u"locked"))
        position->SetLocked(ParseOnOffValue(*value));
    // A wrap element inside the anchor comes later and replaces this type through ReadWrap. The
    // value set here lasts for drawings without such an element.
    if (const std::u16string* value = FindValue(attributes, u"behindDoc")) {
        position->SetWrapType(ParseOnOffValue(*value) ? ShapePositionValue::BEHIND_TEXT
                                                      : ShapePositionValue::IN_FRONT_OF_TEXT);
    }
    // Tested first, since ReadNumber would give 0 for a missing attribute and so change the order
    // of a drawing that states none.
    if (FindValue(attributes, u"relativeHeight")) {
        position->SetZOrder(ReadNumber(attributes, u"relativeHeight"));
        const qro_drawing_filter::DrawingMLHandler* reader = context_.drawingMLHandler;
        if (reader && reader->GetDrawingContainer())
            reader->GetDrawingContainer()->AdjustZIndex(position->GetZOrder());
    }
}

void DrawingReader::StartExtent(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (drawings_.empty())
        return;
    const std::u16string* width = FindValue(attributes, u"cx");
    const std::u16string* height = FindValue(attributes, u"cy");
    // A missing side counts as 0. The shape begins after this element, and SetClientBounds then
    // gives it the size from the anchor.
    drawings_.back()->anchor.SetSize(width ? ReadEmu(*width) : 0, height ? ReadEmu(*height) : 0);
}

void DrawingReader::StartDocPr(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    const std::u16string* hidden = FindValue(attributes, u"hidden");
    // A given value replaces the one that StartAnchor has read, and a missing one leaves it alone.
    if (ShapePosition* position = GetPosition(); position && hidden)
        position->SetHidden(ParseOnOffValue(*hidden));
    if (drawings_.empty())
        return;
    // The texts wait in the entry because the shape may not exist yet. AppendShape hands them over
    // at the end.
    if (const std::u16string* name = FindValue(attributes, u"name"))
        drawings_.back()->name = *name;
    if (const std::u16string* title = FindValue(attributes, u"title"))
        drawings_.back()->title = *title;
    if (const std::u16string* description = FindValue(attributes, u"descr"))
        drawings_.back()->description = *description;
}

void DrawingReader::StartPositionH(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    ShapePosition* position = GetPosition();
    if (!position)
        return;
    if (const std::u16string* value = GetValue(attributes, u"relativeFrom"))
        position->SetHorizontalRelativeFrom(
            Narrow<uint8_t>(context_.valueImporter.GetRelFrom(*value)));
    OpenPosition(true);
}

void DrawingReader::StartPositionV(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    ShapePosition* position = GetPosition();
    if (!position)
        return;
    if (const std::u16string* value = GetValue(attributes, u"relativeFrom"))
        position->SetVerticalRelativeFrom(
            Narrow<uint8_t>(context_.valueImporter.GetRelFrom(*value)));
    OpenPosition(false);
}

// Prepares for a value that stands as text in a child element. The end handlers of the children
// can't see the axis, so isHorizontal_ keeps it for them, and the collector leads the characters
// to positionText_.
void DrawingReader::OpenPosition(bool horizontal) {
    isHorizontal_ = horizontal;
    // Text left from an element before would otherwise run into the new value.
    positionText_.clear();
    text_.SetCollector(&positionText_);
}

void DrawingReader::EndPosition(std::u16string&, std::u16string&) {
    // Characters that follow belong to the story again, so the collector must not stay.
    text_.SetCollector(nullptr);
}

// Gives the collected text without the blanks around it. The member is left empty, so that a value
// can't be read twice. Text of blanks only gives an empty string.
std::u16string DrawingReader::TakePositionText() {
    constexpr std::u16string_view BLANKS = u" \t\r\n";
    const std::u16string taken = std::exchange(positionText_, {});
    const size_t start = taken.find_first_not_of(BLANKS);
    if (start == std::u16string::npos)
        return {};
    // In a text of a blank, 914400 and a line break, the start is 1 and the last digit is at 6,
    // which gives 6 - 1 + 1 = 6 characters.
    return taken.substr(start, taken.find_last_not_of(BLANKS) - start + 1);
}

void DrawingReader::EndPosOffset(std::u16string&, std::u16string&) {
    // Taken before the position is tested, so the text is used up even if no drawing is open.
    const float offset = ReadEmu(TakePositionText());
    ShapePosition* position = GetPosition();
    if (!position)
        return;
    if (isHorizontal_) {
        position->SetXOffset(offset);
        // The number and the flag belong together, as the same offset holds either a length or a
        // part of the whole.
        position->SetXOffsetIsPercentage(false);
    } else {
        position->SetYOffset(offset);
        position->SetYOffsetIsPercentage(false);
    }
}

void DrawingReader::EndPctPosHOffset(std::u16string&, std::u16string&) {
    const double offset = qro_base::atof_utf16(TakePositionText().c_str());
    if (ShapePosition* position = GetPosition()) {
        // A text of 25000 becomes 0.25, a quarter of the whole.
        position->SetXOffset(static_cast<float>(offset / WHOLE));
        position->SetXOffsetIsPercentage(true);
    }
}

void DrawingReader::EndPctPosVOffset(std::u16string&, std::u16string&) {
    const double offset = qro_base::atof_utf16(TakePositionText().c_str());
    if (ShapePosition* position = GetPosition()) {
        position->SetYOffset(static_cast<float>(offset / WHOLE));
        position->SetYOffsetIsPercentage(true);
    }
}

void DrawingReader::StartSizeRelH(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    OpenSize(attributes, true);
}

void DrawingReader::StartSizeRelV(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    OpenSize(attributes, false);
}

void DrawingReader::OpenSize(const XMLAttributes& attributes, bool horizontal) {
    const std::u16string* value = FindValue(attributes, u"relativeFrom");
    // A size without "relativeFrom" relates to the margins. The relation waits here until
    // EndPctSize knows the part.
    sizeRelation_ = value ? Narrow<uint8_t>(context_.valueImporter.GetRelFrom(*value))
                          : uint8_t{qro_write::AnchorValue::MARGIN};
    // Sizes use the same state as positions. Here isHorizontal_ tells the width from the height.
    OpenPosition(horizontal);
}

// Without a part the shape has its own size.
void DrawingReader::EndPctSize(std::u16string&, std::u16string&) {
    constexpr double GREATEST = 10;
    // A text of 50000 gives 0.5, and 2000000 would give 20 but is cut to 10.
    const double part =
        std::min(qro_base::atof_utf16(TakePositionText().c_str()) / WHOLE, GREATEST);
    // The negated comparison also turns away a result that is not a number, together with 0 and
    // negative parts.
    if (drawings_.empty() || !(part > 0))
        return;
    ShapeAnchor& anchor = drawings_.back()->anchor;
    if (isHorizontal_)
        anchor.SetRelativeWidth(sizeRelation_, static_cast<float>(part));
    else
        anchor.SetRelativeHeight(sizeRelation_, static_cast<float>(part));
}

void DrawingReader::EndAlign(std::u16string&, std::u16string&) {
    const std::u16string alignment = TakePositionText();
    const DocxValueImporter& words = context_.valueImporter;
    ShapePosition* position = GetPosition();
    if (!position)
        return;
    // Each axis has its own words, such as "left" for the horizontal and "top" for the vertical
    // one, hence the two lookups.
    if (isHorizontal_)
        position->SetXAlignment(Narrow<int8_t>(words.GetXAlign(alignment)));
    else
        position->SetYAlignment(Narrow<int8_t>(words.GetYAlign(alignment)));
}

void DrawingReader::StartWrapSquare(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    ReadWrap(attributes, context_.valueImporter, ShapePositionValue::SQUARE, GetPosition());
}

void DrawingReader::StartWrapTight(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    ReadWrap(attributes, context_.valueImporter, ShapePositionValue::TIGHT, GetPosition());
}

void DrawingReader::StartWrapThrough(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    ReadWrap(attributes, context_.valueImporter, ShapePositionValue::THROUGH, GetPosition());
}

void DrawingReader::StartWrapTopAndBottom(std::u16string&, std::u16string&,
                                          XMLAttributes& attributes) {
    ReadWrap(attributes, context_.valueImporter, ShapePositionValue::TOP_AND_BOTTOM, GetPosition());
}

void DrawingReader::StartWrapPolygon(std::u16string&, std::u16string&, XMLAttributes&) {
    // The path exists only while the element is open. StartStart and StartLineTo add points to it
    // and ignore their elements at other times.
    wrapPolygon_ = std::make_unique<qro_drawing::ShapePath>();
}

void DrawingReader::EndWrapPolygon(std::u16string&, std::u16string&) {
    if (ShapePosition* position = GetPosition(); position && wrapPolygon_)
        position->SetWrapPolygon(std::move(wrapPolygon_));
    // Drops the path if there was no position to take it, so that later points can't join an old
    // polygon. After a move it is already empty.
    wrapPolygon_.reset();
}

void DrawingReader::StartStart(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (wrapPolygon_)
        AddPoint<qro_drawing::MoveTo>(attributes, *wrapPolygon_);
}

void DrawingReader::StartLineTo(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (wrapPolygon_)
        AddPoint<qro_drawing::LineTo>(attributes, *wrapPolygon_);
}

// The drawing of a diagram fills the extent.
void DrawingReader::EndRelIds(std::u16string&, std::u16string&) {
    Shape* shape = GetCurrentShape();
    qro_drawing::GroupShape* group = shape ? shape->AsGroupShape() : nullptr;
    // Only an outermost group can fill the extent, because the extent describes the drawing as a
    // whole.
    if (drawings_.empty() || !group || group->GetGrouped())
        return;
    // "extent" must have been read by now, as the size of the anchor comes from there.
    const qro_graphics::Rect& bounds = drawings_.back()->anchor.bounds;
    group->SetDiagram(true);
    // Works on a copy and replaces only width and height, so the origin of the child bounds stays
    // where the diagram has put it.
    qro_drawing::ShapeBounds childBounds = group->GetChildBounds();
    childBounds.width = bounds.width;
    childBounds.height = bounds.height;
    group->SetChildBounds(childBounds);
}

}  // namespace qro_write_filter
