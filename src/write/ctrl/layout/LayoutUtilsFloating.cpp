/*
 * Places floating objects by the innermost anchor record and lays out the shapes among them. A
 * position takes two steps: the setters for x and y pick the area that the anchor names, align the
 * object in it and keep it on the page, then AdjustFloatingLayoutPosition moves it away from those
 * already placed. LayoutFloatingShape runs the whole path for a shape: it finds or makes the
 * layout in the view's cache, wraps it, positions it and enters it in the container, the line
 * splitter's list and the line. The layout tree mutex guards the work on cached shape layouts.
 */
#include "write/ctrl/layout/LayoutUtils.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <mutex>
#include <optional>
#include <set>

#include "base/ScopedValue.h"
#include "drawing/ctrl/layout/AutoShapeLayout.h"
#include "drawing/ctrl/layout/GroupShapeLayout.h"
#include "drawing/ctrl/layout/LayoutContext.h"
#include "drawing/ctrl/layout/ShapeTextBoxLayout.h"
#include "drawing/model/GroupShape.h"
#include "drawing/model/TextValue.h"
#include "write/ctrl/layout/PagedSession.h"
#include "write/ctrl/layout/floating/AnchorInfo.h"
#include "write/ctrl/layout/floating/FloatingContainerLayout.h"
#include "write/ctrl/layout/floating/FloatingFrameLayout.h"
#include "write/ctrl/layout/floating/FloatingShapeLayout.h"
#include "write/ctrl/layout/floating/LineSplitter.h"
#include "write/ctrl/layout/table/CellLayout.h"
#include "write/ctrl/layout/table/RowLayout.h"
#include "write/ctrl/layout/table/TableLayout.h"
#include "write/ctrl/story/LinkedTextBoxes.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingContainer.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteShapeBounds.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/settings/CompatibilityProperties.h"

namespace qro_write_ctrl {

using qro_drawing::Shape;
using qro_drawing_ctrl::ShapeLayout;
using qro_write::AnchorValue;

namespace {

// What an object is aligned in, or what its offset counts from, relative to the container.
struct Area {
    float start = 0;
    // Is 0 for anchors that are a point, such as a character or a line. Centering then puts the
    // object's middle on the point: 100 wide at 300 gives 300 + (0 - 100) / 2 = 250.
    float extent = 0;
};

// Alignments on both axes, once inside and outside have been told apart by the page.
enum Side { NONE, START, CENTER, END };

// Column and character places are stored in other coordinates than the margins, so the origin is
// taken off to make them relative to the container. The margin areas are strips along the page
// edges: a page 12240 wide with a right margin of 1440 has its right strip from 10800 on. A
// relation without a case gives an empty area at 0.
Area getHorizontalArea(const AnchorInfo& anchor, AnchorValue::TYPE relation, bool oddPage) {
    const Area leftMargin{0, anchor.leftMargin};
    const Area rightMargin{anchor.pageWidth - anchor.rightMargin, anchor.rightMargin};
    switch (relation) {
        case AnchorValue::COLUMN:
            return {anchor.columnX - anchor.originX, anchor.columnWidth};
        case AnchorValue::CHARACTER:
            return {anchor.characterX - anchor.originX, 0};
        case AnchorValue::MARGIN:
            return {anchor.leftMargin, anchor.textWidth};
        case AnchorValue::PAGE:
            return {0, anchor.pageWidth};
        case AnchorValue::INSIDE_MARGIN:
            return oddPage ? leftMargin : rightMargin;
        case AnchorValue::OUTSIDE_MARGIN:
            return oddPage ? rightMargin : leftMargin;
        case AnchorValue::LEFT_MARGIN:
        case AnchorValue::TOP_MARGIN:
            return leftMargin;
        case AnchorValue::RIGHT_MARGIN:
        case AnchorValue::BOTTOM_MARGIN:
            return rightMargin;
        default:
            return {};
    }
}

// Works like its horizontal counterpart, with the inside margin at the top of odd pages and at the
// bottom of even ones. Paragraph and line give points, since only their upper edge is known here.
Area getVerticalArea(const AnchorInfo& anchor, AnchorValue::TYPE relation, bool oddPage) {
    const Area topMargin{0, anchor.topMargin};
    // A cell has no lower edge while it is laid out.
    const Area bottomMargin =
        anchor.pageHeight < UNBOUNDED
            ? Area{anchor.pageHeight - anchor.bottomMargin, anchor.bottomMargin}
            : topMargin;
    switch (relation) {
        case AnchorValue::CHARACTER:
        case AnchorValue::LINE:
            return {anchor.lineY - anchor.originY, 0};
        case AnchorValue::MARGIN:
            return {anchor.topMargin, anchor.textHeight};
        case AnchorValue::PAGE:
            return {0, anchor.pageHeight};
        case AnchorValue::INSIDE_MARGIN:
        case AnchorValue::OUTSIDE_MARGIN:
            return oddPage ? topMargin : bottomMargin;
        case AnchorValue::LEFT_MARGIN:
        case AnchorValue::TOP_MARGIN:
            return topMargin;
        case AnchorValue::RIGHT_MARGIN:
        case AnchorValue::BOTTOM_MARGIN:
            return bottomMargin;
        case AnchorValue::PARAGRAPH:
            return {anchor.paragraphY - anchor.originY, 0};
        default:
            return {};
    }
}

// Resolving inside and outside here leaves the setters with three alignments and the offset. On an
// odd page inside is the start, on an even page the end.
Side getSide(FloatingLayoutValue::HAlign alignment, bool oddPage) {
    switch (alignment) {
        case FloatingLayoutValue::H_LEFT:
            return START;
        case FloatingLayoutValue::H_CENTER:
            return CENTER;
        case FloatingLayoutValue::H_RIGHT:
            return END;
        case FloatingLayoutValue::H_INSIDE:
            return oddPage ? START : END;
        case FloatingLayoutValue::H_OUTSIDE:
            return oddPage ? END : START;
        default:
            return NONE;
    }
}

Side getSide(FloatingLayoutValue::VAlign alignment, bool oddPage) {
    switch (alignment) {
        case FloatingLayoutValue::V_INLINE:
        case FloatingLayoutValue::V_TOP:
            return START;
        case FloatingLayoutValue::V_CENTER:
            return CENTER;
        case FloatingLayoutValue::V_BOTTOM:
            return END;
        case FloatingLayoutValue::V_INSIDE:
            return oddPage ? START : END;
        case FloatingLayoutValue::V_OUTSIDE:
            return oddPage ? END : START;
        default:
            return NONE;
    }
}

// Where objects that make way for others have to stay.
float getRightLimit(const AnchorInfo& anchor, AnchorValue::TYPE relation) {
    // None of these four areas depends on the parity of the page, so the fixed `true` makes no
    // difference.
    switch (relation) {
        case AnchorValue::COLUMN:
        case AnchorValue::CHARACTER:
        case AnchorValue::MARGIN:
        case AnchorValue::PAGE: {
            const Area area = getHorizontalArea(anchor, relation, true);
            return area.start + area.extent;
        }
        default:
            // With a limit of 0 there is no room to the right for an object on the page, so
            // AdjustFloatingLayoutPosition looks for a place further down instead.
            return 0;
    }
}

// Only the vertical anchor decides, even when the shape is then moved sideways.
bool isAnchoredToText(const FloatingLayout& layout) {
    return layout.GetType() == qro_ctrl::LayoutType::FLOATING_SHAPE &&
           (layout.GetVAnchor() == AnchorValue::PARAGRAPH ||
            layout.GetVAnchor() == AnchorValue::LINE);
}

bool isShape(const FloatingLayout& layout) {
    return layout.GetType() == qro_ctrl::LayoutType::FLOATING_SHAPE;
}

bool isDropCap(const FloatingLayout& layout) {
    // The type is tested first because the cast is valid for frames only.
    return layout.GetType() == qro_ctrl::LayoutType::FLOATING_FRAME &&
           static_cast<const FloatingFrameLayout&>(layout).IsDropCap();
}

// Tables and frames would cover each other's text.
bool mayOverlap(const FloatingLayout& layout, const FloatingLayout& other) {
    // Both have to allow it, and at least one has to be a shape. Two tables keep apart even if
    // both allow overlapping.
    return layout.AllowOverlap() && other.AllowOverlap() && (isShape(layout) || isShape(other));
}

// Whether the obstacle keeps the layout away wherever both would meet.
bool isObstacle(const FloatingLayout& layout, const FloatingLayout& obstacle) {
    // An object that is tied to a character and its line moves with the text, so others don't make
    // way for it.
    const bool isInline = obstacle.GetHAnchor() == AnchorValue::CHARACTER &&
                          obstacle.GetVAnchor() == AnchorValue::LINE;
    return &obstacle != &layout && !isInline && !mayOverlap(layout, obstacle);
}

// The first place from `top` on where the layout meets no obstacle, if the page has one.
std::optional<float> findFreeTop(const FloatingLayout& layout,
                                 const LineSplitter::FloatingLayoutList& obstacles, float top,
                                 float pageHeight) {
    const float right = layout.GetX() + layout.GetWidth();
    float y = top;
    // Each of them pushes it down once at most.
    bool moved = true;
    // One round isn't enough, because a push can lead into an obstacle that was passed over
    // earlier. Take a layout 200 high from 100 on and obstacles listed as 350 to 500 and 0 to 300:
    // round one skips the first and moves to 300, round two meets the first and moves to 500.
    // Since y only grows, the number of obstacles bounds the rounds.
    for (size_t round = 0; moved && round < obstacles.size(); ++round) {
        moved = false;
        for (const FloatingLayout* obstacle : obstacles) {
            const float lowerEdge = obstacle->GetY() + obstacle->GetHeight();
            // Edges that merely touch don't count as meeting, or a layout pushed right below an
            // obstacle would collide with it again.
            if (!isObstacle(layout, *obstacle) || obstacle->GetX() >= right ||
                obstacle->GetX() + obstacle->GetWidth() <= layout.GetX() ||
                obstacle->GetY() >= y + layout.GetHeight() || lowerEdge <= y)
                continue;
            // A negative space is ignored, as it would leave the layout inside the obstacle that
            // it has to clear.
            y = lowerEdge + std::max(layout.GetTopSpace(), 0.0f);
            moved = true;
        }
        // As y never shrinks, running over the lower edge once means that no later round can find
        // a place.
        if (y + layout.GetHeight() > pageHeight)
            return std::nullopt;
    }
    return y;
}

// Shapes may lie beside their page. Frames and tables hold text, which would vanish there.
float bringOntoPage(const FloatingLayout& layout, float position, float length, float pageLength) {
    // A part on the page is enough. A frame 500 long at 12500 on a page of 12000 is out of sight
    // and goes to 11500, while at 11900 it stays. The inner max keeps the bounds of clamp in order
    // when the object is longer than the page, which then begins at 0.
    const bool isVisible = position < pageLength && position + length > 0;
    return isVisible || isShape(layout)
               ? position
               : std::clamp(position, 0.0f, std::max(pageLength - length, 0.0f));
}

// The sizes that relative ones refer to.

float getReferenceWidth(const AnchorInfo& anchor, int relation) {
    // Relations without a case, such as a character, refer to the whole page.
    switch (relation) {
        case AnchorValue::COLUMN:
            return anchor.columnWidth;
        case AnchorValue::MARGIN:
            return anchor.textWidth;
        case AnchorValue::INSIDE_MARGIN:
        case AnchorValue::LEFT_MARGIN:
            return anchor.leftMargin;
        case AnchorValue::OUTSIDE_MARGIN:
        case AnchorValue::RIGHT_MARGIN:
            return anchor.rightMargin;
        default:
            return anchor.pageWidth;
    }
}

float getReferenceHeight(const AnchorInfo& anchor, int relation) {
    // Relations without a case, such as a paragraph or a line, refer to the page height, which is
    // UNBOUNDED in a cell that is being laid out. The overload below deals with that.
    switch (relation) {
        case AnchorValue::MARGIN:
            return anchor.textHeight;
        case AnchorValue::INSIDE_MARGIN:
        case AnchorValue::TOP_MARGIN:
            return anchor.topMargin;
        case AnchorValue::OUTSIDE_MARGIN:
        case AnchorValue::BOTTOM_MARGIN:
            return anchor.bottomMargin;
        default:
            return anchor.pageHeight;
    }
}

// That of the innermost container with a height: cells have none yet.
float getReferenceHeight(const LineContext& context, int relation) {
    // Goes from the innermost record outwards and tests the value that was asked for, not the kind
    // of container. A shape in a cell that is half as high as its page thus gets the height of the
    // page around the cell. The 0 at the end tells getSize that there is nothing to refer to.
    const auto& anchors = context.anchors.GetValues();
    for (auto anchor = anchors.rbegin(); anchor != anchors.rend(); ++anchor) {
        const float height = getReferenceHeight(**anchor, relation);
        if (height < UNBOUNDED)
            return height;
    }
    return 0;
}

// Without a size to refer to, the shape has the one that it had when the document was written. No
// paper is as long as the longest sides in damaged files: such a shape fills its page.
float getSize(float size, bool relative, float reference, float written, float page) {
    // An absolute size is in twips and changes only if it is longer than any paper and the page is
    // known, that is, greater than 0.
    if (!relative)
        return size > LONGEST_PAPER && page > 0 ? page : size;
    // A relative size is a fraction of the reference: 0.5 of a column 9000 wide gives 4500.
    return reference > 0 ? size * reference : written;
}

// The view's layouts, for the layout of shapes.
class ViewShapeLayouts final : public qro_drawing_ctrl::IShapeLayouts {
public:
    // Keeps only a reference, so the cache has to outlive this object.
    explicit ViewShapeLayouts(ShapeLayoutCache& cache) : cache_(cache) {}

    ShapeLayout* FindShapeLayout(const Shape& shape) const override {
        return static_cast<ShapeLayout*>(cache_.Find(&shape));
    }
    // Members of a group get entries of their own, because the code for linked text boxes looks up
    // the box itself and not the group around it.
    void AddMemberLayout(const Shape& shape, ShapeLayout& layout) override {
        cache_.PutReference(&shape, &layout);
    }

private:
    ShapeLayoutCache& cache_;
};

// What a shape is laid out at, and the sizes that its text and members refer to.
struct ShapeExtent {
    float width;
    float height;
    // Not the same as the width above: a shape that is half as wide as the column still passes on
    // the full column width here.
    float referenceWidth;
    float referenceHeight;
};

bool isAsHighAsText(const LineContext& context, const Shape& shape) {
    const auto& texts =
        context.GetDocument().GetDrawingGroupContainer().GetFormatManager().GetTextFormats();
    // The index has to be checked before it is used to fetch the format.
    return shape.HasTextFormatIndex() && texts.Get(shape.GetTextFormatIndex())->GetFitShapeToText();
}

ShapeExtent findShapeExtent(const LineContext& context, const Shape& shape,
                            const qro_write::WriteShapeBounds& bounds) {
    // May be null. The width then has no reference, so a relative one falls back to the written
    // width and an absolute one isn't limited.
    const AnchorInfo* anchor = context.anchors.Top();
    const float referenceWidth = anchor ? getReferenceWidth(*anchor, bounds.GetWidthRelation()) : 0;
    const float referenceHeight = getReferenceHeight(context, bounds.GetHeightRelation());
    const float width = getSize(bounds.GetWidth(), bounds.GetWidthRelative(), referenceWidth,
                                shape.GetBounds().width, anchor ? anchor->pageWidth : 0);
    // Where the text decides, the page doesn't.
    const float height =
        getSize(bounds.GetHeight(), bounds.GetHeightRelative(),
                isAsHighAsText(context, shape) ? 0 : referenceHeight, shape.GetBounds().height,
                getReferenceHeight(context, AnchorValue::PAGE));
    // A missing reference is replaced by the shape's own size, so that text and members don't take
    // fractions of 0.
    return {width, height, referenceWidth > 0 ? referenceWidth : width,
            referenceHeight > 0 ? referenceHeight : height};
}

// Whether what the shape's size refers to has another size now.
bool hasOtherExtent(const LineContext& context, const Shape& shape, const ShapeLayout& layout) {
    const auto* bounds = static_cast<const qro_write::WriteShapeBounds*>(shape.GetClientBounds());
    // A fixed size of normal length can't change with its surroundings, so most of the work is
    // skipped for it. Otherwise a shape of half the column width, laid out at 4500 in a column of
    // 9000, no longer fits when it moves to one of 4000, where it needs 2000.
    if (!bounds || !(bounds->GetWidthRelative() || bounds->GetHeightRelative() ||
                     bounds->GetWidth() > LONGEST_PAPER || bounds->GetHeight() > LONGEST_PAPER))
        return false;
    const ShapeExtent extent = findShapeExtent(context, shape, *bounds);
    return !layout.IsLaidOutAt(extent.width, extent.height);
}

// Lays out the text of the boxes behind a shape again, as far as they have been laid out before.
void UpdateTxbxLayoutOfNextLinkedShapes(StoryContext& context, const Shape& shape) {
    const qro_write::DrawingContainer* drawing = context.GetDrawingContainer();
    if (!drawing || shape.GetNextLinkedTextBox() < 0)
        return;
    // Holds the starting shape too, so that a chain that leads back to itself ends instead of
    // looping forever.
    std::set<const Shape*> visited{&shape};
    const Shape* next = drawing->FindShape(shape.GetNextLinkedTextBox());
    while (next && visited.insert(next).second) {
        qro_ctrl::AbstractLayout* layout = context.GetDocumentView().GetShapeLayouts().Find(next);
        // The first box without a layout ends the walk. Boxes behind it get their text when they
        // are laid out themselves, through makeShapeLayoutInTurn.
        if (!layout || layout->GetType() != qro_ctrl::LayoutType::AUTO_SHAPE)
            return;
        static_cast<qro_drawing_ctrl::AutoShapeLayout*>(layout)->MakeLinkedTextboxLayout(
            context.GetShapeLayoutContext());
        next = drawing->FindShape(next->GetNextLinkedTextBox());
    }
}

// Lays out a shape that has no layout yet.
ShapeLayout* makeShapeLayout(LineContext& context, Shape& shape) {
    const auto* bounds = static_cast<const qro_write::WriteShapeBounds*>(shape.GetClientBounds());
    // Without these bounds there is no size to lay out at, so the caller gets null and the cache
    // stays as it was.
    if (!bounds)
        return nullptr;
    std::unique_ptr<ShapeLayout> layout;
    if (shape.AsGroupShape())
        layout = std::make_unique<qro_drawing_ctrl::GroupShapeLayout>(shape);
    else
        layout = std::make_unique<qro_drawing_ctrl::AutoShapeLayout>(shape);

    qro_drawing_ctrl::LayoutContext& shapeContext = context.GetShapeLayoutContext();
    const ShapeExtent extent = findShapeExtent(context, shape, *bounds);
    // The shape context is shared by all shapes of the pass, so both references have to be set
    // again before each Layout call.
    shapeContext.referenceWidth = extent.referenceWidth;
    shapeContext.referenceHeight = extent.referenceHeight;
    layout->Layout(shapeContext, extent.width, extent.height);
    // The text of a pass that was told to stop isn't complete.
    if (context.forceStopped)
        layout->Invalidate();
    // Taken before release() empties the smart pointer. It is valid only as long as the cache
    // keeps the layout.
    ShapeLayout* const result = layout.get();
    context.GetDocumentView().GetShapeLayouts().Put(&shape, layout.release());

    if (shape.AsGroupShape()) {
        // The links belong to the boxes and not to the group, so the update starts from members.
        // One group can hold the beginnings of several chains.
        std::vector<Shape*> first;
        GetFirstLinkedShapesInGroupShape(shape, first);
        for (const Shape* member : first)
            UpdateTxbxLayoutOfNextLinkedShapes(context, *member);
    } else {
        UpdateTxbxLayoutOfNextLinkedShapes(context, shape);
    }
    return result;
}

void removeShapeLayout(LineContext& context, Shape& shape) {
    // The entries of linked members go together with that of the group. Otherwise a later lookup
    // for such a box would still find the layout made with the old group.
    ShapeLayoutCache& layouts = context.GetDocumentView().GetShapeLayouts();
    std::vector<Shape*> members;
    if (shape.AsGroupShape())
        GetLinkedShapesInGroupShape(shape, members);
    for (const Shape* member : members)
        layouts.Remove(member);
    layouts.Remove(&shape);
}

// Members are laid out as part of their group, so a box inside nested groups can only be laid out
// by starting from the outermost one. A shape without a parent is its own.
Shape& getOutermost(Shape& shape) {
    Shape* outermost = &shape;
    while (outermost->GetParent())
        outermost = outermost->GetParent();
    return *outermost;
}

// A box shows what the one before it has left of the text, so that one is laid out first. False
// when the document has lost it.
bool layoutPreviousTextBoxes(LineContext& context, Shape& shape) {
    const qro_write::DrawingContainer* drawing = context.GetDrawingContainer();
    const ShapeLayoutCache& layouts = context.GetDocumentView().GetShapeLayouts();
    const auto findPrevious = [&](const Shape& box) {
        return drawing ? drawing->FindShape(box.GetPreviousLinkedTextBox()) : nullptr;
    };
    Shape* box = findPrevious(shape);
    if (!box)
        return false;

    std::vector<Shape*> waiting;  // the nearest first
    std::set<const Shape*> visited{&shape};
    // Walks back until a box already has its text laid out, as everything before that one is
    // settled. With boxes A, B and C before the shape and text only in A, C and B are collected. A
    // box that has a layout without text is passed over, and the walk goes on.
    while (box && visited.insert(box).second) {
        const qro_ctrl::AbstractLayout* layout = layouts.Find(box);
        if (!layout)
            waiting.push_back(box);
        else if (static_cast<const ShapeLayout*>(layout)->HasChildLayout())
            break;
        box = findPrevious(*box);
    }
    // Backwards through the list is forwards through the text: B before C, so that each box finds
    // what the one before it has left.
    for (auto next = waiting.rbegin(); next != waiting.rend(); ++next) {
        Shape& outermost = getOutermost(**next);
        // Asked again for each box, because two waiting boxes can stand in one group, which the
        // first of them has just laid out.
        if (!layouts.Find(&outermost))
            makeShapeLayout(context, outermost);
    }
    return true;
}

// Removes a layout that shows the shape as it was.
ShapeLayout* findUsableLayout(LineContext& context, Shape& shape) {
    auto* layout =
        static_cast<ShapeLayout*>(context.GetDocumentView().GetShapeLayouts().Find(&shape));
    // Null leaves here as well, so the lines below run only for a layout that is invalid or has
    // the wrong size. After them the caller has to make a new one and must not use the old
    // pointer.
    if (!layout || (!layout->IsInvalid() && !hasOtherExtent(context, shape, *layout)))
        return layout;
    removeShapeLayout(context, shape);
    return nullptr;
}

// Lays out a shape behind those whose text it continues.
ShapeLayout* makeShapeLayoutInTurn(LineContext& context, Shape& shape) {
    // Declared before `known`, so that it is still alive when that is destroyed.
    ViewShapeLayouts viewLayouts(context.GetDocumentView().GetShapeLayouts());
    qro_drawing_ctrl::LayoutContext& shapeContext = context.GetShapeLayoutContext();
    shapeContext.drawingContainer = context.GetDrawingContainer();
    const qro_base::ScopedValue<qro_drawing_ctrl::IShapeLayouts*> known(shapeContext.shapeLayouts,
                                                                        &viewLayouts);
    // A negative number means that no box comes before this one. If there is a number but no such
    // box, the shape gets no layout, as it isn't known where its text begins.
    if (shape.GetPreviousLinkedTextBox() >= 0 && !layoutPreviousTextBoxes(context, shape))
        return nullptr;
    return makeShapeLayout(context, shape);
}

}  // namespace

void LayoutUtils::SetFloatingLayoutXY(const LineContext& context,
                                      const FloatingContainerLayout& container,
                                      FloatingLayout& layout) {
    // Both halves need the size of the layout and at least one anchor record, whose top they use
    // without a check.
    SetFloatingLayoutX(context, container, layout);
    SetFloatingLayoutY(context, container, layout);
}

void LayoutUtils::SetFloatingLayoutX(const LineContext& context,
                                     const FloatingContainerLayout& container,
                                     FloatingLayout& layout) {
    const AnchorInfo& anchor = *context.anchors.Top();
    const bool oddPage = context.isOddPage;
    const float width = layout.GetWidth();
    Area area = getHorizontalArea(anchor, layout.GetHAnchor(), oddPage);
    // An initial begins where its text does, beside other objects.
    if (isDropCap(layout) && layout.GetHAnchor() == AnchorValue::COLUMN)
        area.start += anchor.columnIndent;
    // Initials and tables that are aligned with the page stand in its margin, beside the text.
    const bool inMargin =
        layout.GetHAnchor() == AnchorValue::PAGE &&
        (isDropCap(layout) || layout.GetType() == qro_ctrl::LayoutType::FLOATING_TABLE);
    float x = 0;
    switch (getSide(layout.GetHAlign(), oddPage)) {
        case START:
            // Ends where the text begins: with a left margin of 1440 and a width of 1000, x is
            // 440. An object wider than the margin begins at the page edge and reaches into the
            // text.
            x = inMargin ? std::max(anchor.leftMargin - width, 0.0f) : area.start;
            break;
        case CENTER:
            x = area.start + (area.extent - width) / 2;
            break;
        case END:
            x = area.start + area.extent - width;
            if (inMargin)
                x = std::min(anchor.pageWidth - anchor.rightMargin, x);
            break;
        case NONE:
            // A fraction is taken of the area: 0.25 of 10000 gives 2500. Anything else is a
            // distance in twips.
            x = layout.GetHPosType() == FloatingLayoutValue::POS_FRACTION
                    ? area.extent * layout.GetHPos()
                    : layout.GetHPos();
            // The rendering extent is taken off for offsets only. Alignments go by the plain
            // width.
            x += area.start - layout.GetRenderingExtentLeft();
            break;
    }
    // The right limit has to come before the left one. An object 13000 wide on a page of 12240
    // gets -760 here, and the left limit then brings it back to 0, so that its beginning stays
    // visible.
    if (x >= 0 && x > anchor.pageWidth - width && container.IsRightLimit(layout))
        x = anchor.pageWidth - width;
    if (x < 0 && container.IsLeftLimit(layout))
        x = 0;
    // NaN passes both limits unchanged, because every comparison with it is false. It has to be
    // caught before clamp sees it.
    layout.SetX(std::isfinite(x) ? bringOntoPage(layout, x, width, anchor.pageWidth) : 0);
}

void LayoutUtils::SetFloatingLayoutY(const LineContext& context,
                                     const FloatingContainerLayout& container,
                                     FloatingLayout& layout) {
    const AnchorInfo& anchor = *context.anchors.Top();
    const bool oddPage = context.isOddPage;
    const float height = layout.GetHeight();
    const Area area = getVerticalArea(anchor, layout.GetVAnchor(), oddPage);
    // A paragraph's height isn't known yet, and a cell's neither.
    const bool isBounded = layout.GetVAnchor() != AnchorValue::PARAGRAPH && area.extent < UNBOUNDED;
    float y = area.start;
    switch (getSide(layout.GetVAlign(), oddPage)) {
        case START:
            break;
        case CENTER:
            if (isBounded)
                y += (area.extent - height) / 2;
            break;
        case END:
            if (isBounded)
                y += area.extent - height;
            break;
        case NONE:
            y += isBounded && layout.GetVPosType() == FloatingLayoutValue::POS_FRACTION
                     ? area.extent * layout.GetVPos()
                     : layout.GetVPos();
            y -= layout.GetRenderingExtentTop();
            break;
    }
    // In a cell whose height is still UNBOUNDED, no ordinary position gets past this test, so the
    // object stays where its anchor puts it.
    if (y >= 0 && y > anchor.pageHeight - height && container.IsBottomLimit(layout))
        y = std::max(anchor.pageHeight - height, 0.0f);  // a higher one shows its beginning
    layout.SetY(std::isfinite(y) ? bringOntoPage(layout, y, height, anchor.pageHeight) : 0);
}

bool LayoutUtils::AdjustFloatingLayoutPosition(const LineContext& context,
                                               const FloatingContainerLayout& container,
                                               FloatingLayout& layout) {
    LineSplitter::FloatingLayoutList obstacles;
    const auto* placed =
        context.lineSplitter ? context.lineSplitter->TopFloatingLayoutList() : nullptr;
    // The two layers don't make way for each other: an object outside the content layer is
    // compared only with others outside it.
    if (!layout.IsContentLayer()) {
        container.FillNonContentFloatingShapeLayoutList(obstacles);
    } else if (placed) {
        // A copy, since sorting must not change the order in the splitter's own list. The loop
        // below relies on ascending left edges, both to move step by step to the right and to stop
        // early.
        obstacles = *placed;
        std::stable_sort(obstacles.begin(), obstacles.end(), IsFurtherLeft);
    } else {
        container.FillContentFloatingLayoutList(obstacles);
    }

    const float width = layout.GetWidth();
    const float left = layout.GetX();
    const float top = layout.GetY();
    const float bottom = top + layout.GetHeight();
    // Two answers are collected in one pass: how far right the layout has to go to stand beside
    // the obstacles, and how far down to stand below those that cover its present place.
    float movedLeft = left;  // beside the obstacles so far
    float lowestBottom = 0;  // below them
    for (const FloatingLayout* obstacle : obstacles) {
        if (!isObstacle(layout, *obstacle))
            continue;
        const float start = obstacle->GetX();
        const float end = start + obstacle->GetWidth();
        const float lowerEdge = obstacle->GetY() + obstacle->GetHeight();
        // Unlike in findFreeTop, objects whose upper and lower edges just touch still count as
        // side by side.
        if (bottom < obstacle->GetY() || lowerEdge < top)
            continue;
        // In order of their left edges, all further obstacles begin even later, so none can reach
        // the layout any more.
        if (start > movedLeft + width)
            break;
        // The right edge is left out, so a layout moved to the end of an obstacle is clear of it
        // even without any space between them.
        const auto covers = [&](float x) { return start <= x + width && x < end; };
        // Moves can add up. A layout 100 wide at 0 with obstacles from 0 to 200 and from 220 to
        // 400 first goes to 200, where the gap is too narrow, and then to 400. Only the first
        // obstacle covers its old place and counts for lowestBottom.
        if (covers(movedLeft))
            movedLeft = end + layout.GetLeftSpace();
        if (covers(left))
            lowestBottom = std::max(lowestBottom, lowerEdge + layout.GetTopSpace());
    }
    // No obstacle covers the place, so the position from the setters stands.
    if (movedLeft == left)
        return true;
    const AnchorInfo& anchor = *context.anchors.Top();
    if (movedLeft + width < getRightLimit(anchor, layout.GetHAnchor())) {
        // The space at the left was needed to test the room. It is taken off again, so x is the
        // end of the last obstacle in the way.
        layout.SetX(movedLeft - layout.GetLeftSpace());
        return true;
    }
    if (!isShape(layout) && lowestBottom + layout.GetHeight() > anchor.pageHeight)
        return false;  // text rather lies over text than outside the page
    // The search goes straight down from the old x, not from the place beside the obstacles, which
    // had no room.
    const auto freeTop = findFreeTop(layout, obstacles, lowestBottom, anchor.pageHeight);
    // Without a free place, it rather lies over others than outside the page.
    const float lastTop = lowestBottom < anchor.pageHeight
                              ? lowestBottom
                              : std::max(anchor.pageHeight - layout.GetHeight(), top);
    layout.SetY(freeTop.value_or(lastTop));
    // A shape counts as placed even if it covers others. For frames and tables false tells the
    // caller that this page has no free place, although y has been set.
    return freeTop || isShape(layout);
}

void LayoutUtils::ApplyFloatingTableAlignedX(FloatingLayout& layout, const TableLayout& table) {
    // A table without a visible row or without a first cell keeps its x.
    const RowLayout* row = table.GetFirstVisibleRow();
    const CellLayout* cell = row ? row->GetCell(0) : nullptr;
    if (!cell)
        return;
    // The text of the table is aligned, not its border.
    const float left = table.GetTextInset();
    const float right = cell->rightMargin + row->cellSpacing;
    // Corrects an x that has been set for the border, so it has to run after SetFloatingLayoutX
    // and only once. With an inset of 100 at the left and 60 at the right, a centered table moves
    // by (60 - 100) / 2 = -20, which puts the middle of its text where that of its border was.
    switch (layout.GetHAlign()) {
        case FloatingLayoutValue::H_CENTER:
            layout.SetX(layout.GetX() + (right - left) / 2);
            break;
        case FloatingLayoutValue::H_RIGHT:
            layout.SetX(layout.GetX() + right);
            break;
        // Covers offsets as well as the remaining alignments: the text begins at x, and the border
        // lies to the left of it.
        default:
            layout.SetX(layout.GetX() - left);
            break;
    }
}

bool LayoutUtils::LayoutFloatingShape(LineContext& context, FloatingContainerLayout* container,
                                      qro_write::ShapeNode& node, Shape& shape) {
    bool cached = false;
    ShapeLayout* shapeLayout = GetShapeLayout(context, shape, cached, true);
    // The result is false here too, so it doesn't tell a shape that can't be laid out from one
    // that was laid out just now.
    if (!shapeLayout)
        return false;
    // A repeated layout meets the same node again. The lists of the pass hold plain pointers, so
    // they have to let go of the old layout before the container removes it.
    if (const FloatingLayout* previous = container->GetFloatingShapeLayout(node)) {
        ForgetFloatingLayout(context, *previous);
        container->RemoveFloatingShapeLayout(node);
    }

    FloatingShapeLayout* layout = nullptr;
    {
        // It places the shape, which may be drawn for others already.
        const std::lock_guard lock(context.GetSession().GetLayoutTreeMutex());
        layout = new FloatingShapeLayout(
            node, shapeLayout, context.GetDocumentView().GetShapeLayouts().Share(&shape));
    }
    // These margins change sides between odd and even pages, so a story with such a shape is
    // marked as one that depends on parity. The mark is not taken back here.
    const auto dependsOnPage = [](AnchorValue::TYPE relation) {
        return relation == AnchorValue::INSIDE_MARGIN || relation == AnchorValue::OUTSIDE_MARGIN;
    };
    if (dependsOnPage(layout->GetHAnchor()) || dependsOnPage(layout->GetVAnchor())) {
        if (qro_write::Story* story = context.GetStory())
            story->SetDependsOnPageParity(true);
    }
    layout->SetTextPlace(context.anchors.Top()->GetTextPlace(), 0);
    // The order matters: moving away from obstacles starts from the position set here. Its result
    // can be ignored, because it is true for every shape.
    SetFloatingLayoutXY(context, *container, *layout);
    AdjustFloatingLayoutPosition(context, *container, *layout);
    container->AddFloatingShapeLayout(node, layout);
    // Entered only after its own position is final, so that objects placed later see it where it
    // really is. Those outside the content layer stay out of this list and don't split lines.
    if (layout->IsContentLayer() && CheckLineSplitSupport(context))
        context.lineSplitter->TopFloatingLayoutList()->push_back(layout);
    // The line takes note of the shape in any layer, whether or not it splits lines.
    ++context.line.metCount;
    context.line.floatingLayouts.push_back(layout);
    return cached;
}

ShapeLayout* LayoutUtils::GetShapeLayout(LineContext& context, Shape& shape, bool& cached,
                                         bool validateCache) {
    ShapeLayout* layout = nullptr;
    {
        // A save measures shapes that a page is just being made with.
        const std::lock_guard lock(context.GetSession().GetLayoutTreeMutex());
        // Finding and making happen under one lock, so no other thread that takes it can remove
        // the layout or make a second one in between.
        layout = findUsableLayout(context, shape);
        cached = layout;
        if (!layout) {
            // The mutex is held while the shape is laid out, so a pause in here would keep
            // everyone who needs it waiting.
            const auto withoutPauses = context.ForbidPauses();
            layout = makeShapeLayoutInTurn(context, shape);
        }
    }
    // Runs once the mutex has been released, and for layouts from the cache as well as for new
    // ones.
    if (layout && validateCache)
        context.GetSession().ValidateBitmaps(shape);
    return layout;
}

void LayoutUtils::AdjustTextboxVerticalAlignment(const LineContext& context,
                                                 qro_drawing_ctrl::ShapeTextBoxLayout& textBox,
                                                 int anchor) {
    using qro_drawing::TextValue;
    // Documents without these settings are treated as if the option were off.
    const qro_write::CompatibilityProperties* settings = context.GetCompatSettings();
    if ((settings && settings->GetDoNotVertAlignInTxbx()) ||
        (anchor != TextValue::ANCHOR_MIDDLE && anchor != TextValue::ANCHOR_BOTTOM))
        return;
    const qro_graphics::Insets& insets = textBox.GetInsets();
    const bool upright = qro_text::TextDirectionValue::IsVertical(textBox.GetTextDirection());
    // Upright lines are stacked sideways, so for them the free room is in the width. A box 2000
    // high with insets of 100 at both ends and content of 1200 has 600 left: the middle anchor
    // moves the text by 300, the bottom one by 600.
    const float free =
        upright ? textBox.GetWidth() - insets.left - insets.right - textBox.GetContentWidth()
                : textBox.GetHeight() - insets.top - insets.bottom - textBox.GetContentHeight();
    // Text that fills its box or runs over stays at the start, so that its beginning isn't pushed
    // out.
    if (free <= 0)
        return;
    const float shift = anchor == TextValue::ANCHOR_MIDDLE ? free / 2 : free;
    // Children move from where they stand, so another call for the same layout would move them
    // again.
    for (int index = 0; index < textBox.GetChildCount(); ++index) {
        qro_ctrl::AbstractLayout& child = *textBox.GetChild(index);
        if (!upright)
            child.SetY(child.GetY() + shift);
        else if (IsRightToLeftStack(textBox.GetTextDirection()))
            child.SetX(child.GetX() - shift);
        else
            child.SetX(child.GetX() + shift);
    }
}

void LayoutUtils::MoveRightFloatingShapeLayout(const std::vector<FloatingLayout*>& layouts,
                                               float amount) {
    for (FloatingLayout* layout : layouts) {
        // Frames, tables and shapes that are anchored to the page or a margin keep their place
        // when text moves.
        if (isAnchoredToText(*layout))
            layout->SetX(layout->GetX() + amount);
    }
}

void LayoutUtils::MoveDownFloatingShapeLayout(const std::vector<FloatingLayout*>& layouts,
                                              float amount) {
    for (FloatingLayout* layout : layouts) {
        // The same choice as for moving right. The amount is added to the present place, so a
        // negative one moves the shapes up.
        if (isAnchoredToText(*layout))
            layout->SetY(layout->GetY() + amount);
    }
}

bool LayoutUtils::CheckLineSplitSupport(const LineContext& context) {
    // True also guarantees that the splitter and its top list exist, so callers may use both
    // without further checks. The list can still be empty.
    return context.lineSplitter && context.lineSplitter->splitEnabled &&
           context.lineSplitter->TopFloatingLayoutList();
}

bool LayoutUtils::IsLineSplittable(const LineContext& context) {
    // Asks in addition for at least one object. An empty list means that lines keep their full
    // width for now, though a shape may still be added.
    return CheckLineSplitSupport(context) &&
           !context.lineSplitter->TopFloatingLayoutList()->empty();
}

}  // namespace qro_write_ctrl
