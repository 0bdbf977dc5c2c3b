/*
 * Places DrawingML drawings in the text of a story. The open drawings form a stack, because the
 * text box of one may hold another; the last entry has the anchor that the elements for extent,
 * position and wrapping fill in. The elements of shapes go to the DrawingML handler, and the
 * outermost shape then gets the size of the anchor. At its end a drawing becomes a shape node in
 * the current paragraph and leaves the stack. The VML layout handler writes to the same anchor, so
 * it is told of the change at each push and pop.
 */
#include "write/filter/docx/story/ContentFileHandler.h"

#include <utility>

#include "base/characters/NumberText.h"
#include "drawing/filter/drawingml/DrawingMLHandler.h"
#include "drawing/filter/vml/VMLHandler.h"
#include "drawing/model/GroupShape.h"
#include "drawing/model/IDrawingContainer.h"
#include "drawing/model/geometry/ShapePath.h"
#include "text/nodes/ParagraphNode.h"
#include "text/nodes/TextBoxNode.h"
#include "write/filter/docx/DocxFilterContext.h"
#include "write/filter/docx/story/WriteVMLLayoutHandler.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/drawing/WriteTextBox.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_filter {

using qro_drawing::Shape;
using qro_write::ShapePosition;
using qro_write::ShapePositionValue;

namespace {

// Percentages are counted in thousandths.
constexpr double WHOLE = 100000;

// What the node of a shape inside an equation is used for.
constexpr uint8_t MATH_USAGE = 3;

// A missing attribute leaves the distance as it is, so this can run on a position that already has
// values.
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

void ReadWrap(const XMLAttributes& attributes, const DocxValueImporter& words,
              ShapePositionValue::WrapType type, ShapePosition* position) {
    // The position is null when a wrap element stands outside a drawing.
    if (!position)
        return;
    // Replaces the type that StartAnchor took from behindDoc, since the wrap elements stand inside
    // the anchor.
    position->SetWrapType(type);
    if (const std::u16string* value = FindValue(attributes, u"wrapText")) {
        position->SetWrapText(static_cast<ShapePositionValue::WrapText>(words.GetWrapText(*value)));
    }
}

int ReadNumber(const XMLAttributes& attributes, const char16_t* name) {
    const std::u16string* value = FindValue(attributes, name);
    // A missing coordinate or height counts as 0.
    return value ? qro_base::atoi_utf16(value->c_str()) : 0;
}

// Adds a command that goes to the point of the element.
template <typename Command>
void AddPoint(const XMLAttributes& attributes, qro_drawing::ShapePath& path) {
    // The command, a MoveTo or a LineTo, is handed over to the path.
    auto* command = new Command;
    command->AddArgument(new qro_drawing::Value(ReadNumber(attributes, u"x")),
                         new qro_drawing::Value(ReadNumber(attributes, u"y")));
    path.AddSegment(command);
}

// The text that an element has collected, without the line breaks and blanks around it.
std::u16string TakeText(std::u16string& text) {
    constexpr std::u16string_view BLANKS = u" \t\r\n";
    // Empties the shared buffer in the same step, even if it holds nothing but blanks, so the next
    // element starts afresh. "\n 914400 " gives "914400".
    const std::u16string taken = std::exchange(text, {});
    const size_t start = taken.find_first_not_of(BLANKS);
    if (start == std::u16string::npos)
        return {};
    return taken.substr(start, taken.find_last_not_of(BLANKS) - start + 1);
}

}  // namespace

// Elements with a null start handler are read for their text, which is complete only at their end.
// The kinds of groups, canvases included, share one handler, as do the two names of a simple
// shape.
void ContentFileHandler::AddDrawingElements() {
    elements_.Add({
        {u"drawing", &ContentFileHandler::StartDrawing, &ContentFileHandler::EndDrawing},
        {u"inline", &ContentFileHandler::StartInline},
        {u"anchor", &ContentFileHandler::StartAnchor},
        {u"extent", &ContentFileHandler::StartExtent},
        {u"docPr", &ContentFileHandler::StartDocPr},
        {u"positionH", &ContentFileHandler::StartPositionH, &ContentFileHandler::EndPosition},
        {u"positionV", &ContentFileHandler::StartPositionV, &ContentFileHandler::EndPosition},
        {u"posOffset", nullptr, &ContentFileHandler::EndPosOffset},
        {u"pctPosHOffset", nullptr, &ContentFileHandler::EndPctPosHOffset},
        {u"pctPosVOffset", nullptr, &ContentFileHandler::EndPctPosVOffset},
        {u"align", nullptr, &ContentFileHandler::EndAlign},
        {u"wrapSquare", &ContentFileHandler::StartWrapSquare},
        {u"wrapTight", &ContentFileHandler::StartWrapTight},
        {u"wrapThrough", &ContentFileHandler::StartWrapThrough},
        {u"wrapTopAndBottom", &ContentFileHandler::StartWrapTopAndBottom},
        {u"wrapPolygon", &ContentFileHandler::StartWrapPolygon,
         &ContentFileHandler::EndWrapPolygon},
        {u"start", &ContentFileHandler::StartStart},
        {u"lineTo", &ContentFileHandler::StartLineTo},
        {u"sp", &ContentFileHandler::StartSp},
        {u"wsp", &ContentFileHandler::StartSp},
        {u"grpSp", &ContentFileHandler::StartGrpSp},
        {u"wgp", &ContentFileHandler::StartGrpSp},
        {u"wpc", &ContentFileHandler::StartGrpSp},
        {u"lockedCanvas", &ContentFileHandler::StartGrpSp},
        {u"pic", &ContentFileHandler::StartPic},
        {u"chart", &ContentFileHandler::StartChart},
        {u"relIds", &ContentFileHandler::StartRelIds, &ContentFileHandler::EndRelIds},
    });
}

void ContentFileHandler::PushDrawing(VOCABULARY vocabulary) {
    // The drawing lives on the heap, so its anchor keeps its address when the vector grows; the
    // layout handler holds on to a pointer to it. The story is remembered for AppendShape, which
    // compares it with the one being read at the end.
    drawings_.push_back(std::make_unique<OpenDrawing>(vocabulary, frames_.GetStory()));
    if (vmlLayoutHandler_)
        vmlLayoutHandler_->SetAnchor(&drawings_.back()->anchor);
}

void ContentFileHandler::PopDrawing() {
    // Needs an open drawing. This destroys its anchor, so the layout handler must be turned to the
    // one below, or to null, before it is used again.
    drawings_.pop_back();
    // A polygon that was never closed must not collect points for the next drawing.
    wrapPolygon_.reset();
    if (vmlLayoutHandler_)
        vmlLayoutHandler_->SetAnchor(drawings_.empty() ? nullptr : &drawings_.back()->anchor);
}

// Looks at the innermost drawing and no further: a DrawingML one below an open VML one isn't
// found.
ContentFileHandler::OpenDrawing* ContentFileHandler::FindDrawing(VOCABULARY vocabulary) const {
    return drawings_.empty() || drawings_.back()->vocabulary != vocabulary ? nullptr
                                                                           : drawings_.back().get();
}

// The position of the innermost drawing, in whichever vocabulary it is written, or null outside
// drawings.
ShapePosition* ContentFileHandler::GetShapePosition() const {
    return drawings_.empty() ? nullptr : &drawings_.back()->anchor.position;
}

Shape* ContentFileHandler::GetCurrentShape() const {
    // Each vocabulary has its own handler with its own open shapes, and either may not exist yet.
    if (IsInDrawingML())
        return drawingMLHandler_ ? drawingMLHandler_->GetCurrentShape() : nullptr;
    return vmlHandler_ ? vmlHandler_->GetCurrentShape() : nullptr;
}

// Gives the shape just opened the size from the extent, which must have been read by then. Members
// of a group are skipped, since the extent describes the group as a whole.
void ContentFileHandler::SetClientBounds() {
    Shape* shape = GetCurrentShape();
    if (drawings_.empty() || !shape || shape->GetGrouped())
        return;
    ShapeAnchor& anchor = drawings_.back()->anchor;
    anchor.Take(*shape);
    shape->SetSize(anchor.bounds.width, anchor.bounds.height);
}

// A text box that hasn't ended can't hold its own shape.
void ContentFileHandler::AppendShape() {
    // The callers make sure that a drawing is open.
    OpenDrawing& drawing = *drawings_.back();
    Shape* shape = GetCurrentShape();
    qro_text::ParagraphNode* paragraph = GetParagraph();
    if (!shape || shape->GetGrouped() || !paragraph || drawing.story != frames_.GetStory())
        return;
    // SetClientBounds has usually done this already; the test covers a shape that did not pass
    // through it.
    if (drawing.anchor.GetShape() != shape)
        drawing.anchor.Take(*shape);
    // The node takes the format of the run that holds the drawing, and gets its position from the
    // anchor.
    qro_write::ShapeNode* node = qro_write::NodeUtils::AppendShapeNode(
        *paragraph, nullptr, state_.runFormatIndex, shape->GetShapeId(), &drawing.anchor.position);
    if (GetCurrentMathMode())
        node->SetUsage(MATH_USAGE);
    // From here on the position in the node is the one that counts, so the node must have been
    // made first.
    drawing.anchor.Release(&node->GetShapePosition());
    drawing.story->AddShapeNode(*node, true);
    // Comes last, because the stories of the text boxes get a pointer to the finished node.
    LinkTextBoxStories(*shape, *node, *drawing.story);
}

void ContentFileHandler::LinkTextBoxStories(const Shape& shape, qro_write::ShapeNode& node,
                                            qro_write::Story& story) {
    // The members of a group have no node of their own: a text box nested at any depth is linked
    // to the node of the outermost group.
    if (const qro_drawing::GroupShape* group = shape.AsGroupShape()) {
        for (int index = 0; index < group->GetChildCount(); ++index)
            LinkTextBoxStories(*group->GetChild(index), node, story);
        return;
    }
    // The cast relies on text boxes in this model being of the type used for documents. A shape
    // without one ends here with a null story.
    const auto* textBox = static_cast<const qro_write::WriteTextBox*>(shape.GetClientTextbox());
    qro_write::Story* text = textBox ? document_.GetStory(textBox->GetStoryId()) : nullptr;
    // The type of the story is what makes the cast of its root node below valid.
    if (!text || text->GetType() != qro_text::NODE_TEXTBOX)
        return;
    text->SetOwnerStory(&story);
    static_cast<qro_text::TextBoxNode*>(text->GetRootNode())->SetShapeNode(&node);
}

// The drawing may stand in the text of another one, whose shapes are then still open.
void ContentFileHandler::StartDrawing(std::u16string&, std::u16string&, XMLAttributes&) {
    // Sets aside the shapes of the outer drawing. EndDrawing brings them back, so Save and Restore
    // must stay paired.
    if (drawingMLHandler_)
        drawingMLHandler_->Save();
    PushDrawing(DRAWINGML);
}

void ContentFileHandler::EndDrawing(std::u16string&, std::u16string&) {
    // An end without a matching start, or with a drawing of the other vocabulary on top, must not
    // pop anything.
    if (!FindDrawing(DRAWINGML))
        return;
    // The order matters: the node needs the anchor, which PopDrawing destroys, and the current
    // shape, which Restore replaces with that of the outer drawing.
    AppendShape();
    PopDrawing();
    if (drawingMLHandler_)
        drawingMLHandler_->Restore();
}

void ContentFileHandler::StartInline(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // A drawing in the line takes just its distances from here; its wrap type isn't touched.
    if (ShapePosition* position = GetShapePosition())
        ReadDistances(attributes, *position);
}

void ContentFileHandler::StartAnchor(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    ShapePosition* position = GetShapePosition();
    if (!position)
        return;
    // Each attribute is applied only if present, so the position otherwise keeps the value it had.
    ReadDistances(attributes, *position);
    if (const std::u16string* value = FindValue(attributes, u"allowOverlap"))
        position->SetAllowOverlap(ParseOnOffValue(*value));
    if (const std::u16string* value = FindValue(attributes, u"layoutInCell"))
        position->SetLayoutInCell(ParseOnOffValue(*value));
    if (const std::u16string* value = FindValue(attributes, u"hidden"))
        position->SetHidden(ParseOnOffValue(*value));
    if (const std::u16string* value = FindValue(attributes, u"locked"))
        position->SetLocked(ParseOnOffValue(*value));
    // A first choice between behind and in front of the text. It holds if no wrap element read by
    // ReadWrap follows.
    if (const std::u16string* value = FindValue(attributes, u"behindDoc")) {
        position->SetWrapType(ParseOnOffValue(*value) ? ShapePositionValue::BEHIND_TEXT
                                                      : ShapePositionValue::IN_FRONT_OF_TEXT);
    }
    if (FindValue(attributes, u"relativeHeight")) {
        position->SetZOrder(ReadNumber(attributes, u"relativeHeight"));
        // The container is told of the order as well, if the handler has one at this point.
        if (drawingMLHandler_ && drawingMLHandler_->GetDrawingContainer())
            drawingMLHandler_->GetDrawingContainer()->AdjustZIndex(position->GetZOrder());
    }
}

void ContentFileHandler::StartExtent(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (drawings_.empty())
        return;
    const std::u16string* width = FindValue(attributes, u"cx");
    const std::u16string* height = FindValue(attributes, u"cy");
    // Comes before the shapes inside the drawing are opened, because SetClientBounds copies this
    // size to them. A missing side counts as 0.
    drawings_.back()->anchor.SetSize(width ? ReadEmu(*width) : 0, height ? ReadEmu(*height) : 0);
}

void ContentFileHandler::StartDocPr(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    const std::u16string* hidden = FindValue(attributes, u"hidden");
    // Read after the attributes of the anchor, so a value given here wins over the one there;
    // without one, the flag stays.
    if (ShapePosition* position = GetShapePosition(); position && hidden)
        position->SetHidden(ParseOnOffValue(*hidden));
}

void ContentFileHandler::StartPositionH(std::u16string&, std::u16string&,
                                        XMLAttributes& attributes) {
    ShapePosition* position = GetShapePosition();
    if (!position)
        return;
    if (const std::u16string* value = GetValue(attributes, u"relativeFrom"))
        position->SetHorizontalRelativeFrom(
            Narrow<uint8_t>(context_.valueImporter.GetRelFrom(*value)));
    // The mode tells EndPosOffset and EndAlign which axis their text belongs to, as both elements
    // occur under either parent.
    state_.textMode = HORIZONTAL_POSITION_TEXT;
}

void ContentFileHandler::StartPositionV(std::u16string&, std::u16string&,
                                        XMLAttributes& attributes) {
    ShapePosition* position = GetShapePosition();
    if (!position)
        return;
    if (const std::u16string* value = GetValue(attributes, u"relativeFrom"))
        position->SetVerticalRelativeFrom(
            Narrow<uint8_t>(context_.valueImporter.GetRelFrom(*value)));
    state_.textMode = VERTICAL_POSITION_TEXT;
}

void ContentFileHandler::EndPosition(std::u16string&, std::u16string&) {
    // Ends the collecting of text and drops what is left in the buffer, such as line breaks
    // between the elements, so it can't get into the next text.
    state_.textMode = NO_TEXT;
    elementText_.clear();
}

void ContentFileHandler::EndPosOffset(std::u16string&, std::u16string&) {
    // Taken before the test for a position, so the buffer is emptied even if there is nowhere to
    // put the number.
    const float offset = ReadEmu(TakeText(elementText_));
    ShapePosition* position = GetShapePosition();
    if (!position)
        return;
    // Any mode other than the horizontal one counts as vertical.
    if (state_.textMode == HORIZONTAL_POSITION_TEXT) {
        position->SetXOffset(offset);
        // Lengths and shares use the same offset, and this flag says which it is. It has to be set
        // along with the number.
        position->SetXOffsetIsPercentage(false);
    } else {
        position->SetYOffset(offset);
        position->SetYOffsetIsPercentage(false);
    }
}

void ContentFileHandler::EndPctPosHOffset(std::u16string&, std::u16string&) {
    const double offset = qro_base::atof_utf16(TakeText(elementText_).c_str());
    if (ShapePosition* position = GetShapePosition()) {
        // Stored as a fraction of the whole: 50000 becomes 0.5. The name of the element gives the
        // axis, so the text mode isn't needed.
        position->SetXOffset(static_cast<float>(offset / WHOLE));
        position->SetXOffsetIsPercentage(true);
    }
}

void ContentFileHandler::EndPctPosVOffset(std::u16string&, std::u16string&) {
    const double offset = qro_base::atof_utf16(TakeText(elementText_).c_str());
    if (ShapePosition* position = GetShapePosition()) {
        // The same for the vertical axis: 25000 becomes 0.25.
        position->SetYOffset(static_cast<float>(offset / WHOLE));
        position->SetYOffsetIsPercentage(true);
    }
}

void ContentFileHandler::EndAlign(std::u16string&, std::u16string&) {
    // As with the offsets, the buffer is emptied first, whether or not a drawing is open.
    const std::u16string alignment = TakeText(elementText_);
    const DocxValueImporter& words = context_.valueImporter;
    ShapePosition* position = GetShapePosition();
    if (!position)
        return;
    if (state_.textMode == HORIZONTAL_POSITION_TEXT)
        position->SetXAlignment(Narrow<int8_t>(words.GetXAlign(alignment)));
    else
        position->SetYAlignment(Narrow<int8_t>(words.GetYAlign(alignment)));
}

void ContentFileHandler::StartWrapSquare(std::u16string&, std::u16string&,
                                         XMLAttributes& attributes) {
    ReadWrap(attributes, context_.valueImporter, ShapePositionValue::SQUARE, GetShapePosition());
}

void ContentFileHandler::StartWrapTight(std::u16string&, std::u16string&,
                                        XMLAttributes& attributes) {
    ReadWrap(attributes, context_.valueImporter, ShapePositionValue::TIGHT, GetShapePosition());
}

void ContentFileHandler::StartWrapThrough(std::u16string&, std::u16string&,
                                          XMLAttributes& attributes) {
    ReadWrap(attributes, context_.valueImporter, ShapePositionValue::THROUGH, GetShapePosition());
}

void ContentFileHandler::StartWrapTopAndBottom(std::u16string&, std::u16string&,
                                               XMLAttributes& attributes) {
    ReadWrap(attributes, context_.valueImporter, ShapePositionValue::TOP_AND_BOTTOM,
             GetShapePosition());
}

void ContentFileHandler::StartWrapPolygon(std::u16string&, std::u16string&, XMLAttributes&) {
    // That this path exists is also the sign for StartStart and StartLineTo that the points they
    // meet belong to a polygon.
    wrapPolygon_ = std::make_unique<qro_drawing::ShapePath>();
}

void ContentFileHandler::EndWrapPolygon(std::u16string&, std::u16string&) {
    // The position takes over the finished polygon. Outside a drawing it is discarded below.
    if (ShapePosition* position = GetShapePosition(); position && wrapPolygon_)
        position->SetWrapPolygon(std::move(wrapPolygon_));
    // Must be null after the element, or a later border or margin named "start" would be taken for
    // a point.
    wrapPolygon_.reset();
}

// The first point of a polygon. Borders and margins of tables have an element of this name too.
void ContentFileHandler::StartStart(std::u16string& prefix, std::u16string& localName,
                                    XMLAttributes& attributes) {
    if (wrapPolygon_)
        AddPoint<qro_drawing::MoveTo>(attributes, *wrapPolygon_);
    else
        StartLeft(prefix, localName, attributes);
}

void ContentFileHandler::StartLineTo(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // Outside a wrap polygon the element has no meaning here and is skipped.
    if (wrapPolygon_)
        AddPoint<qro_drawing::LineTo>(attributes, *wrapPolygon_);
}

void ContentFileHandler::StartSp(std::u16string& prefix, std::u16string& localName,
                                 XMLAttributes& attributes) {
    // The handler has to open the shape first, because SetClientBounds asks it for the current
    // one. The other shape elements below follow the same order.
    if (drawingMLHandler_)
        drawingMLHandler_->StartSp(prefix, localName, attributes);
    SetClientBounds();
}

void ContentFileHandler::StartGrpSp(std::u16string& prefix, std::u16string& localName,
                                    XMLAttributes& attributes) {
    if (drawingMLHandler_)
        drawingMLHandler_->StartGrpSp(prefix, localName, attributes);
    // For a group inside another one this changes nothing, as SetClientBounds leaves grouped
    // shapes alone.
    SetClientBounds();
}

void ContentFileHandler::StartPic(std::u16string& prefix, std::u16string& localName,
                                  XMLAttributes& attributes) {
    if (drawingMLHandler_)
        drawingMLHandler_->StartPic(prefix, localName, attributes);
    SetClientBounds();
}

void ContentFileHandler::StartChart(std::u16string& prefix, std::u16string& localName,
                                    XMLAttributes& attributes) {
    if (drawingMLHandler_)
        drawingMLHandler_->StartChart(prefix, localName, attributes);
    SetClientBounds();
}

void ContentFileHandler::StartRelIds(std::u16string& prefix, std::u16string& localName,
                                     XMLAttributes& attributes) {
    // Opens the shape of the diagram; its inner bounds are set in EndRelIds.
    if (drawingMLHandler_)
        drawingMLHandler_->StartRelIds(prefix, localName, attributes);
    SetClientBounds();
}

// The drawing of a diagram fills the extent.
void ContentFileHandler::EndRelIds(std::u16string&, std::u16string&) {
    Shape* shape = GetCurrentShape();
    qro_drawing::GroupShape* group = shape ? shape->AsGroupShape() : nullptr;
    // A diagram that sits in a group is left alone, since its bounds don't come from the extent.
    if (drawings_.empty() || !group || group->GetGrouped())
        return;
    const qro_graphics::Rect& bounds = drawings_.back()->anchor.bounds;
    group->SetDiagram(true);
    // Making the inner space as large as the extent, which SetClientBounds has given to the group
    // itself, keeps the scale at 1: a member 200 wide is drawn 200 wide. The origin of the inner
    // space is kept.
    qro_drawing::ShapeBounds childBounds = group->GetChildBounds();
    childBounds.width = bounds.width;
    childBounds.height = bounds.height;
    group->SetChildBounds(childBounds);
}

}  // namespace qro_write_filter
