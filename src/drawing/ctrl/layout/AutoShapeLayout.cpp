/*
 * Lays out a shape with its text, its paths and its property layouts, and tells whether a point
 * touches it. MakeLayout settles the size with the text first, as the paths and the property
 * layouts are made for that size. A box linked to a previous one takes its start from that one's
 * layout, which must exist by then. IsContains and MakeLinkedTextboxLayout work from what
 * MakeLayout has stored, and the latter makes only the text again.
 */
#include "drawing/ctrl/layout/AutoShapeLayout.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "base/environment/Environment.h"
#include "common/graphics/GraphicsUtil.h"
#include "common/graphics/TransformUtil.h"
#include "drawing/ctrl/format/FormatResolveHandler.h"
#include "drawing/ctrl/layout/LayoutContext.h"
#include "drawing/ctrl/layout/ShapePathHandler.h"
#include "drawing/ctrl/layout/ShapeTextBoxLayout.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/IDrawingContainer.h"
#include "text/nodes/Node.h"

namespace qro_drawing_ctrl {

using qro_drawing::Shape;
using qro_graphics::Point;
using qro_graphics::Rect;

namespace {

// The first shape of a chain of text boxes, which keeps their text.
const Shape* findFirst(const qro_drawing::IDrawingContainer& drawing, const Shape* shape) {
    // Links that run in a circle would keep the loop going for ever, so meeting a shape twice
    // answers null. A link to a shape that isn't found ends in null, too.
    std::set<const Shape*> visited;
    while (shape && shape->GetPreviousLinkedTextBox() >= 0) {
        if (!visited.insert(shape).second)
            return nullptr;
        shape = drawing.FindShape(shape->GetPreviousLinkedTextBox());
    }
    return shape;
}

Rect Unite(const Rect& a, const Rect& b) {
    const float left = std::min(a.x, b.x);
    const float top = std::min(a.y, b.y);
    return {left, top, std::max(a.x + a.width, b.x + b.width) - left,
            std::max(a.y + a.height, b.y + b.height) - top};
}

}  // namespace

void AutoShapeLayout::MakeLayout(LayoutContext& context, Point scale, const Placement& placement) {
    ApplyShapeBounds(scale);
    FormatResolveHandler* const formats = context.GetFormatResolveHandler();
    if (!formats)
        return;
    // Keeps the shape's formats on the stack until the method returns, as the property layouts and
    // GetLine() below ask for them.
    const FormatResolveHandler::ShapeScope shape(*formats, GetShape());
    const Placement own = GetOwnPlacement(placement);
    Rect frame(0, 0, GetWidth(), GetHeight());
    AddText(context, own, frame);
    // The size that AddText leaves in frame has to be set before MakePaths, which fits the
    // geometry to it. GetDrawnRect in turn needs the flattened path made there.
    SetWidth(frame.width);
    SetHeight(frame.height);
    MakePaths(*formats);

    ShapePropertyLayouts layouts(GetShape(), own);
    layouts.Make(*formats, GetDrawnRect(), {GetWidth() / 2, GetHeight() / 2});
    SetPropertyLayouts(layouts);
    ApplyRenderingExtent(layouts.GetTotalBounds());
    ApplyLayoutExtent(formats->GetLine());
}

AutoShapeLayout::TextSource AutoShapeLayout::FindText(const LayoutContext& context) const {
    if (GetShape().GetPreviousLinkedTextBox() < 0)
        return {GetShape().GetClientTextbox(), 0};
    if (!context.drawingContainer || !context.shapeLayouts)
        return {};
    const Shape* previous =
        context.drawingContainer->FindShape(GetShape().GetPreviousLinkedTextBox());
    const ShapeLayout* layout =
        previous ? context.shapeLayouts->FindShapeLayout(*previous) : nullptr;
    const qro_ctrl::AbstractLayout* text = layout ? layout->GetChild(0) : nullptr;
    if (!text || text->GetType() != qro_ctrl::LayoutType::SHAPE_TEXT_BOX || !text->GetNode())
        return {};
    // The text goes on where the previous box ended: with a position of 120 and a size of 80, this
    // box starts at 200. If the node's size is 200 or less, nothing is left and the source stays
    // empty.
    const int start = text->GetPos() + text->GetSize();
    const Shape* first = findFirst(*context.drawingContainer, previous);
    if (!first || start >= static_cast<int>(text->GetNode()->GetSize()))
        return {};
    return {first->GetClientTextbox(), start};
}

void AutoShapeLayout::AddText(LayoutContext& context, const Placement& placement, Rect& frame) {
    // The old text goes first, so that the shape ends up with one child or, without text, with
    // none. MakeTextboxLayout counts on that.
    RemoveAll();
    textBox_.reset();
    const qro_drawing::AutoShape* shape = GetShape().AsAutoShape();
    const TextSource source = FindText(context);
    if (!shape || !source.textBox)
        return;
    TextBoxLayout textBox;
    std::unique_ptr<ShapeTextBoxLayout> text = textBox.MakeLayout(
        context,
        {*shape, *source.textBox, source.start, shape->GetNextLinkedTextBox() >= 0, placement},
        frame);
    if (!text)
        return;
    textBox_ = textBox;
    AddChild(text.release());
}

const ShapeTextBoxLayout* AutoShapeLayout::GetText() const {
    return static_cast<const ShapeTextBoxLayout*>(GetChild(0));
}

void AutoShapeLayout::MakePaths(const FormatResolveHandler& formats) {
    const qro_drawing::AutoShape* shape = GetShape().AsAutoShape();
    if (!shape || !shape->GetGeometry())
        return;
    const qro_drawing::GeometryContext frame = ShapePathHandler::MakeContext(
        *shape, formats.GetFormatManager(), {0, 0, GetWidth(), GetHeight()});
    const ShapePathHandler handler(*shape, frame);
    fillPath_ = handler.CreatePath(ShapePathHandler::FILL);
    // One path then serves as fill, outline and hit area, and nothing is flattened.
    if (handler.DrawsText()) {
        strokePath_ = flattenedFillPath_ = fillPath_;
        return;
    }
    strokePath_ = handler.CreatePath(ShapePathHandler::STROKE);
    flattenedFillPath_.reset(
        fillPath_ ? qro_graphics::GraphicsUtil::CreateFlattenPath(fillPath_.get()) : nullptr);
}

Rect AutoShapeLayout::GetDrawnRect() const {
    const Rect frame(0, 0, GetWidth(), GetHeight());
    if (!flattenedFillPath_ || flattenedFillPath_->IsEmpty())
        return frame;
    const Rect drawn = Unite(frame, flattenedFillPath_->GetBounds());
    // The furthest that the drawing sticks out on any side. For a frame 100 wide and a path from
    // -10 to 130, the left gives 10 and the right -10 + 140 - 100 = 30, so 30 is compared. Beyond
    // MAX_REACH the plain frame is used.
    const float reach = std::max({-drawn.x, -drawn.y, drawn.x + drawn.width - frame.width,
                                  drawn.y + drawn.height - frame.height});
    return reach <= ShapePropertyLayout::MAX_REACH ? drawn : frame;
}

bool AutoShapeLayout::MakeTextboxLayout(LayoutContext& context) {
    // Only a text child that has become invalid is made again; a shape laid out without text
    // doesn't get one here.
    if (!GetShape().GetClientTextbox() || GetChildCount() != 1 || !GetChild(0)->IsInvalid())
        return false;
    MakeLinkedTextboxLayout(context);
    return GetChildCount() == 1;
}

void AutoShapeLayout::MakeLinkedTextboxLayout(LayoutContext& context) {
    FormatResolveHandler* const formats = context.GetFormatResolveHandler();
    const ShapePropertyLayouts* places = GetPropertyLayouts();
    if (!formats || !places)
        return;
    const FormatResolveHandler::ShapeScope shape(*formats, GetShape());
    const ShapeLayoutInfo& info = places->transform.info;
    // The shape keeps its size.
    Rect frame(0, 0, GetWidth(), GetHeight());
    // The shape's own rotation is taken off the stored one: 75 with an own rotation of 30 gives
    // 45.
    AddText(context,
            {info.rotation - GetShape().GetRotation(), info.flipHorizontal, info.flipVertical},
            frame);
}

bool AutoShapeLayout::IsContains(const Point& point, float zoom) const {
    const ShapePropertyLayouts* places = GetPropertyLayouts();
    if (!places || !flattenedFillPath_)
        return false;
    // The point is turned back about the centre, as the paths are made for the unturned frame.
    Point inFrame = point;
    qro_graphics::TransformUtil::Rotate(&inFrame, &point, -places->transform.info.rotation, 1,
                                        GetWidth() / 2, GetHeight() / 2);
    if (GetShape().IsFillOK() && flattenedFillPath_->IsVisible(inFrame))
        return true;
    if (!GetShape().IsStrokeOK() || !strokePath_)
        return false;
    // A shape without an outline is touched by its frame.
    if (strokePath_->GetSegments().size() < 2) {
        return inFrame.x >= 0 && inFrame.x < GetWidth() && inFrame.y >= 0 &&
               inFrame.y < GetHeight();
    }
    constexpr float FINGER = 113.4f;  // 2 mm
    constexpr float PLAIN_RESOLUTION = 96;
    const float resolution = qro_base::Environment::GetInstance()->GetScreenResolution();
    // At zoom 2 and a resolution of 192 this is 113.4 / 2 / 2 = 28.35, plus half the line's width.
    // Below 96 the divisor stays 1, so a coarse screen doesn't widen the reach. The zoom must be
    // above 0.
    const float reach = FINGER / zoom / std::max(resolution / PLAIN_RESOLUTION, 1.0f) +
                        places->transform.halfLineWidth;
    // Lines have nothing to fill.
    return strokePath_->Intersects(Rect(inFrame.x - reach, inFrame.y - reach, 2 * reach, 2 * reach),
                                   false);
}

}  // namespace qro_drawing_ctrl
