/*
 * Turns strokes drawn by hand, or a preset shape drawn with the pen, into one shape or group in
 * front of the text. CanEdit and Edit parse the same text through readDrawing, and Edit relies on
 * CanEdit having found a drawing in it. InkStyle gathers what the strokes share, InkShapes builds
 * the shapes from it, and Edit chooses the place, whose story decides which drawing the shapes
 * belong to. Afterwards Edit centers the paragraph if its equations would otherwise lose their
 * position.
 */
#include "write/ctrl/editing/shapes/InsertScribbleShape.h"

#include <algorithm>

#include "base/characters/Utf8.h"
#include "base/environment/Environment.h"
#include "common/JCValue.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/GroupShape.h"
#include "drawing/model/geometry/GeometryFactory.h"
#include "drawing/model/geometry/GeometryProperties.h"
#include "drawing/model/geometry/VMLPathReader.h"
#include "math/model/MathParaNode.h"
#include "text/formats/ParagraphFormat.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/editing/shapes/InkDrawing.h"
#include "write/ctrl/editing/shapes/ShapeInsertion.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingContainer.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/formats/FormatManager.h"

namespace qro_write_ctrl {

using qro_common::LineValue;
using qro_drawing::AutoShape;
using qro_drawing::Shape;
using qro_drawing::ShapeValue;

namespace {

// The host knows arrow heads by other numbers.
LineValue::ArrowHead getArrowHead(int kind) {
    // Kinds 1 and 5 are translated; other numbers count as values of the enumeration. Those below
    // its range end as ARROW_HEAD_NONE, those above as ARROW_HEAD_OVAL.
    if (kind == 1)
        return LineValue::ARROW_HEAD_TRIANGLE;
    if (kind == 5)
        return LineValue::ARROW_HEAD_ARROW;
    return static_cast<LineValue::ArrowHead>(
        std::clamp<int>(kind, LineValue::ARROW_HEAD_NONE, LineValue::ARROW_HEAD_OVAL));
}

// What all strokes of a drawing have in common.
struct InkStyle {
    // The defaults describe a freehand stroke. Edit replaces all but the cap only when the command
    // has a rotation.
    ShapeValue::ShapeType type = ShapeValue::CUSTOM;
    LineValue::CapStyle cap = LineValue::CAP_RND;
    float rotation = 0;
    bool isMirrored = false;
    LineValue::ArrowHead startArrow = LineValue::ARROW_HEAD_NONE;
    LineValue::ArrowHead endArrow = LineValue::ARROW_HEAD_NONE;
};

// Builds shapes and registers their formats, but doesn't put anything into the document. It keeps
// only references, so the style, the drawing and the formats must outlive it.
class InkShapes {
public:
    InkShapes(const InkStyle& style, qro_write::DrawingContainer& drawing,
              qro_drawing::FormatManager& formats)
        : style_(style), drawing_(drawing), formats_(formats) {}

    // A shape of its own, or a group.
    std::unique_ptr<Shape> Make(const InkDrawing& ink) const {
        // A lone stroke gets just a size here; where it goes is up to the position that Edit works
        // out.
        if (ink.strokes.size() == 1)
            return MakeStroke(ink.strokes.front());
        auto group = std::make_unique<qro_drawing::GroupShape>();
        // The group isn't made by the drawing's Create, so it has to take its id here.
        group->SetShapeId(drawing_.IncreaseLastShapeId());
        const qro_drawing::ShapeBounds bounds(0, 0, ink.box.width, ink.box.height);
        group->SetBounds(bounds);
        // The space of the children is as large as the group itself, so their lengths stay plain
        // twips and aren't scaled.
        group->SetChildBounds(bounds);
        for (const InkStroke& stroke : ink.strokes) {
            std::unique_ptr<AutoShape> shape = MakeStroke(stroke);
            // Boxes of strokes count from the corner of the view, children from the corner of the
            // group: with the drawing at 1440 and a stroke at 2160, the child is at 720.
            shape->SetBounds({stroke.box.x - ink.box.x, stroke.box.y - ink.box.y, stroke.box.width,
                              stroke.box.height});
            // From here on the group has the child, so the pointer must let go of it.
            group->AddChild(shape.release());
        }
        return group;
    }

private:
    std::unique_ptr<AutoShape> MakeStroke(const InkStroke& stroke) const {
        std::unique_ptr<AutoShape> shape(drawing_.Create(style_.type, true, false));
        shape->SetSize(stroke.box.width, stroke.box.height);
        shape->SetRotation(style_.rotation);
        shape->SetFlipHorizontal(style_.isMirrored);
        // Other types keep the outline that Create gave them; their strokes have no path.
        if (style_.type == ShapeValue::CUSTOM)
            SetOutline(*shape, stroke.path);
        // Without a color no format is registered, and the shape keeps what it got from Create.
        // The same goes for the line below.
        if (stroke.fill) {
            qro_common::FillFormat fill;
            SetColor(fill, *stroke.fill);
            shape->SetFillFormatIndex(formats_.GetFillFormats().Register(fill));
        }
        if (stroke.line)
            shape->SetLineFormatIndex(formats_.GetLineFormats().Register(MakeLine(stroke)));
        return shape;
    }

    static void SetOutline(AutoShape& shape, const std::u16string& text) {
        constexpr int SPACE = 21600;
        auto path = std::make_unique<qro_drawing::ShapePath>();
        qro_drawing::VMLPathReader::ParseVmlPath(text, *path);
        // The numbers of the path mean nothing without this space, which is stretched over the box
        // of the shape: 10800 is the middle, so 1440 twips from the left in a box 2880 wide.
        path->SetCoordinateSpace(new qro_drawing::CoordinateSpace(0, 0, SPACE, SPACE));
        shape.GetGeometry()->SetShapePath(path.release());
    }

    static void SetColor(qro_common::FillFormat& fill, qro_common::ColorValue::ARgb color) {
        fill.SetFillType(qro_common::FillFormat::SOLID);
        fill.SetColor(color);
    }

    // Needs a stroke with a line color, which MakeStroke checks before the call.
    qro_common::LineFormat MakeLine(const InkStroke& stroke) const {
        qro_common::LineFormat line;
        SetColor(line.GetFillFormat(), *stroke.line);
        line.SetWidth(stroke.lineWidth);
        line.SetCapStyle(style_.cap);
        if (style_.startArrow != LineValue::ARROW_HEAD_NONE)
            line.SetStartArrowHead(style_.startArrow);
        if (style_.endArrow != LineValue::ARROW_HEAD_NONE)
            line.SetEndArrowHead(style_.endArrow);
        return line;
    }

    const InkStyle& style_;
    qro_write::DrawingContainer& drawing_;
    qro_drawing::FormatManager& formats_;
};

// Whether the paragraph shows nothing but equations in the middle of the page. They would move to
// its edge, since beside a shape they are text.
bool showsCenteredEquations(const qro_text::ParagraphNode& paragraph) {
    // Stays false for a paragraph that is empty or has only shapes, so such a one isn't centered.
    bool hasEquations = false;
    for (int index = 0; index < paragraph.GetChildCount(); ++index) {
        const qro_text::Node& node = *paragraph.GetChildNode(index);
        if (node.GetNodeType() == qro_text::NODE_PARAGRAPH_BREAK)
            break;
        // Shapes that are already anchored here don't count as content. Anything else that isn't a
        // centered equation, even a plain run of text, ends the search with false.
        if (node.GetNodeType() == qro_text::NODE_SHAPE)
            continue;
        if (node.GetNodeType() != qro_text::NODE_RUN_MATH_OMATH_PARA ||
            static_cast<const qro_math::MathParaNode&>(node).GetJustification() !=
                qro_math::MathValue::JUSTIFY_CENTER_GROUP)
            return false;
        hasEquations = true;
    }
    return hasEquations;
}

void center(EditScope& scope, qro_text::ParagraphNode& paragraph) {
    auto& formats = scope.GetSession().GetDocument()->GetFormatManager().GetParagraphFormats();
    qro_text::ParagraphFormat format;
    // Works on a copy, or on a default format if the paragraph has none, and registers the result,
    // so other paragraphs with the old index keep their alignment.
    if (paragraph.GetFormatIndex() >= 0)
        format = *formats.Get(paragraph.GetFormatIndex());
    format.SetLogicalAlign(qro_common::JCValue::CENTER);
    ApplyNewFormat(scope.GetSession(), paragraph, formats.Register(format), &scope.GetEdit());
}

std::optional<InkDrawing> readDrawing(const WriteDocumentSession& session, const std::string& text,
                                      int type) {
    // The cast is needed because the view is reached through a session that isn't const; only the
    // zoom is read. The lengths of the drawing depend on it, so the text has to be read at the
    // zoom at which it was drawn.
    const float zoom = const_cast<WriteDocumentSession&>(session).GetDocumentView()->GetZoom();
    return readInkDrawing(qro_base::ToUtf16(text), type,
                          {zoom, qro_base::Environment::GetInstance()->GetScreenResolution()});
}

}  // namespace

bool InsertScribbleShape::CanEdit(const WriteDocumentSession& session, float /*x*/, float /*y*/,
                                  const std::string& text, int /*capStyle*/, const int* typeOrFlag,
                                  std::optional<float> rotation, std::optional<bool> /*isMirrored*/,
                                  std::optional<bool> /*startArrow*/,
                                  std::optional<bool> /*endArrow*/,
                                  std::optional<int> /*arrowKind*/) {
    // The pointer holds a type only if a rotation comes with it. Without one it isn't read, and
    // the drawing is freehand.
    const int type = rotation ? *typeOrFlag : ShapeValue::CUSTOM;
    const bool isKnown =
        type == ShapeValue::CUSTOM ||
        qro_drawing::GeometryFactory::FindPreset(static_cast<ShapeValue::ShapeType>(type), false);
    return isKnown && readDrawing(session, text, type);
}

bool InsertScribbleShape::Edit(EditScope& scope, float x, float y, const std::string& text,
                               int capStyle, const int* typeOrFlag, std::optional<float> rotation,
                               std::optional<bool> isMirrored, std::optional<bool> startArrow,
                               std::optional<bool> endArrow, std::optional<int> arrowKind) {
    WriteDocumentSession& session = scope.GetSession();
    InkStyle style;
    style.cap = static_cast<LineValue::CapStyle>(
        std::clamp<int>(capStyle, LineValue::CAP_RND, LineValue::CAP_FLAT));
    if (rotation) {
        style.type = static_cast<ShapeValue::ShapeType>(*typeOrFlag);
        style.rotation = *rotation;
        style.isMirrored = isMirrored.value_or(false);
        // Both ends share one kind of head, and each flag decides only whether its end shows it.
        const LineValue::ArrowHead arrow = getArrowHead(arrowKind.value_or(0));
        style.startArrow = startArrow.value_or(false) ? arrow : LineValue::ARROW_HEAD_NONE;
        style.endArrow = endArrow.value_or(false) ? arrow : LineValue::ARROW_HEAD_NONE;
    }
    std::optional<InkDrawing> ink = readDrawing(session, text, style.type);
    // A lone stroke isn't put in a group, so its own box has to give the offset. With the drawing
    // at 1440 and the stroke at 1500, the shape belongs at 1500.
    if (ink->strokes.size() == 1)
        ink->box = ink->strokes.front().box;

    qro_write::ShapePosition position;
    position.SetWrapType(qro_write::ShapePositionValue::IN_FRONT_OF_TEXT);
    position.SetXOffset(ink->box.x);
    position.SetYOffset(ink->box.y);
    ShapePlace place = findPlaceAtPoint(session, x, y, position);

    // The selection may be in a header, whose shapes have other ids.
    auto& drawings = session.GetDocument()->GetDrawingGroupContainer();
    auto* drawing = GetDrawingContainer(*session.GetDocument(), place.storyId);
    std::unique_ptr<Shape> shape =
        InkShapes(style, *drawing, drawings.GetFormatManager()).Make(*ink);
    // Set on the place and not on the position above, since the place is what insertNewShape
    // receives. It can't be done earlier, because the drawing is known only once the place is.
    place.position.SetZOrder(drawing->IncreaseLastZIndex());

    qro_text::ParagraphNode* paragraph =
        GetParagraphNode(*session.GetDocument()->GetStory(place.storyId), place.offset);
    // Asked before the insertion, while the equations still stand alone in their paragraph.
    const bool isCentered = paragraph && showsCenteredEquations(*paragraph);
    if (!insertNewShape(scope, std::move(shape), place))
        return false;
    // The paragraph is looked up again by its offset, as the story has changed since the first
    // lookup.
    if (isCentered)
        center(scope,
               *GetParagraphNode(*session.GetDocument()->GetStory(place.storyId), place.offset));
    // The drawing goes to a point on the page and not to the selection, so the caret stays where
    // it is.
    scope.GetOptions().moveCaret = false;
    return true;
}

}  // namespace qro_write_ctrl
