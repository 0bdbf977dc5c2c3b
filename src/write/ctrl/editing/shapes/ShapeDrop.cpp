/*
 * Works out what moves with a dragged shape, where its anchor goes and which position it then has,
 * while the document itself is only read. Both entry points first find the moved text, then ask
 * the layout for the anchor under the new place and turn that into an offset counted without the
 * moved text. The floating path also rewrites a copy of the position, so that its offsets fit
 * whichever anchor it ends up with. The inline path leaves the position as it is and gives up when
 * there is no new place in the text.
 */
#include "write/ctrl/editing/shapes/ShapeDrop.h"

#include <algorithm>
#include <array>

#include "common/graphics/AffineTransform.h"
#include "drawing/model/AutoShape.h"
#include "write/ctrl/layout/pages/HeaderFooterInstances.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/navigation/ShapeRanges.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/drawing/DrawingContainer.h"
#include "write/model/formats/AnchorValue.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

using qro_graphics::Point;
using qro_graphics::Rect;
using qro_write::AnchorValue;
using qro_write::ShapePosition;
using qro_write::ShapePositionValue;

namespace {

// What is seen of a shape that is turned.
Rect getTurnedBox(const ShapeInfo& shape) {
    // The corners are turned about the centre and the box is drawn around them. A shape of 100 by
    // 40 at (0, 0) turned by 90 degrees has its centre at (50, 20), so the box starts at (30, -30)
    // and is 40 wide and 100 high.
    const Rect& bounds = shape.bounds;
    if (shape.rotation == 0 && !shape.flippedVertically)
        return bounds;
    float angle = shape.rotation;
    if (shape.flippedVertically)
        angle = -((shape.flippedHorizontally ? -angle : angle) + 180);
    qro_graphics::AffineTransform turn;
    turn.SetToRotation(angle, bounds.x + bounds.width / 2, bounds.y + bounds.height / 2);
    const float right = bounds.x + bounds.width;
    const float bottom = bounds.y + bounds.height;
    std::array<Point, 4> corners{Point(bounds.x, bounds.y), Point(right, bounds.y),
                                 Point(bounds.x, bottom), Point(right, bottom)};
    for (Point& corner : corners)
        turn.Transform(corner);
    const auto [minX, maxX] = std::ranges::minmax(corners, {}, &Point::x);
    const auto [minY, maxY] = std::ranges::minmax(corners, {}, &Point::y);
    return {minX.x, minY.y, maxX.x - minX.x, maxY.y - minY.y};
}

// Moves a stretch into another one; what is too long begins with it.
float getShiftInto(float start, float length, float areaStart, float areaLength) {
    // In an area from 0 to 100, a stretch from 90 to 120 gets -20, and one that starts at -5 gets
    // 5. One from 10 to 160 would need -60 to end inside, but the start of the area limits that to
    // -10.
    const float atEnd = std::min(areaStart + areaLength - (start + length), 0.0f);
    return std::max(atEnd, areaStart - start);
}

// What text flows around stays within the width of its page and the height of all pages.
Point keepOnPage(WriteDocumentSession& session, const ShapeInfo& shape) {
    const Rect& bounds = shape.bounds;
    PageFlowLayout& pages = *session.GetDocumentView()->GetPageFlowLayout();
    const PageLayout* first = pages.GetPage(0);
    const PageLayout* last = pages.GetPage(pages.GetChildCount() - 1);
    if (!first || !last)
        return {bounds.x, bounds.y};
    // The last page that begins at or above the shape gives the width. A shape above all pages
    // falls back to the first one.
    const PageLayout* page = first;
    for (int index = 0; index < pages.GetChildCount(); ++index) {
        if (pages.GetY() + pages.GetPage(index)->GetY() <= bounds.y)
            page = pages.GetPage(index);
    }
    // The shift is measured on the box that is seen, but added to the corner of the unturned
    // bounds, because the result is compared with those bounds later.
    const Rect box = getTurnedBox(shape);
    const float top = pages.GetY() + first->GetY();
    const float bottom = pages.GetY() + last->GetY() + last->GetHeight();
    return {
        bounds.x + getShiftInto(box.x, box.width, pages.GetX() + page->GetX(), page->GetWidth()),
        bounds.y + getShiftInto(box.y, box.height, top, bottom - top)};
}

// Shapes in line, behind or in front of the text may hang over the edge of a page; the caller then
// takes their corner as it is.
bool isKeptOnPage(ShapePositionValue::WrapType type) {
    return type != ShapePositionValue::INLINE && type != ShapePositionValue::BEHIND_TEXT &&
           type != ShapePositionValue::IN_FRONT_OF_TEXT;
}

struct Anchor {
    Range range;
    Rect place;
};

// The page may show a copy of a header.
std::optional<Anchor> findAnchor(WriteDocumentSession& session, const AnchorRequest& request) {
    Anchor anchor;
    if (!GetAnchorLocation(session, request, anchor.range, anchor.place))
        return std::nullopt;
    const qro_write::Document& document = *session.GetDocument();
    const qro_write::Story* shown = document.GetStory(anchor.range.storyId);
    const qro_write::Story* story =
        document.GetStory(getOriginalStoryId(session, anchor.range.storyId));
    // The offset was found in the copy, so it is translated before the story id is replaced. The
    // place stays that of the copy, since that is where the shape was dropped.
    if (story != shown) {
        anchor.range.start = anchor.range.end =
            translateInstanceOffset(*shown, *story, anchor.range.GetLow());
    }
    anchor.range.storyId = story->GetId();
    return anchor;
}

// An embedded object is moved with the whole field around it, or the field would be torn apart.
// The end is one past the field's last character, as ranges exclude their end. Without a field
// only the shape's own range moves.
Range findMovedText(WriteDocumentSession& session, const Range& shape) {
    const qro_write::Document& document = *session.GetDocument();
    const bool isEmbedded =
        GetDrawingContainer(document, shape.storyId)->FindShape(shape.shapeId)->GetOleObject();
    const qro_write::Field* field =
        isEmbedded
            ? document.GetStory(shape.storyId)->GetFieldManager().FindInnerField(shape.GetLow())
            : nullptr;
    Range moved = shape;
    if (field) {
        moved.start = field->GetBeginPos();
        moved.end = field->GetEndPos() + 1;
    }
    return moved;
}

// The place in front of an offset, counted without the moved text. Empty when it stands there.
std::optional<Range> findTarget(const Range& moved, Range anchor) {
    const int length = moved.GetHigh() - moved.GetLow();
    int offset = anchor.GetLow();
    if (moved.storyId == anchor.storyId) {
        // Both edges count as the same place: for moved text from 10 to 12, the anchors 10, 11 and
        // 12 would change nothing.
        if (offset >= moved.GetLow() && offset <= moved.GetHigh())
            return std::nullopt;
        // What lies behind the moved text slips forward once it is taken out. With 10 to 12 moved,
        // anchor 20 becomes 18, while anchor 5 stays 5.
        if (offset > moved.GetLow())
            offset -= length;
    }
    anchor.start = anchor.end = offset;
    return anchor;
}

// The offsets mean something only together with what they count from, so both are set here.
// Alignments and percentages must be cleared by the caller.
void placeAt(ShapePosition& position, Point offset) {
    position.SetHorizontalRelativeFrom(AnchorValue::COLUMN);
    position.SetVerticalRelativeFrom(AnchorValue::PARAGRAPH);
    position.SetXOffset(offset.x);
    position.SetYOffset(offset.y);
}

bool isPlacedByOffsets(const ShapePosition& position) {
    return position.GetXAlignment() == AnchorValue::X_NONE &&
           position.GetYAlignment() == AnchorValue::Y_NONE && !position.GetXOffsetIsPercentage() &&
           !position.GetYOffsetIsPercentage();
}

}  // namespace

// Tries to move the anchor first. If it is locked, lies in another story, isn't found or wouldn't
// move, the target stays empty and only the position changes.
ShapeDrop findFloatingDrop(WriteDocumentSession& session, const Range& shape,
                           const ShapeInfo& before, const ShapeInfo& after) {
    const qro_write::Document& document = *session.GetDocument();
    ShapeDrop drop{findMovedText(session, shape), std::nullopt,
                   GetShapeNode(document, shape, false)->GetShapePosition()};
    ShapePosition& position = drop.position;
    // Must be read before the alignments and percentages are cleared below, after which every
    // position would look like one with plain offsets.
    const bool hadOffsets = isPlacedByOffsets(position);
    const Point corner = isKeptOnPage(position.GetWrapType())
                             ? keepOnPage(session, after)
                             : Point(after.bounds.x, after.bounds.y);
    position.SetXAlignment(AnchorValue::X_NONE);
    position.SetYAlignment(AnchorValue::Y_NONE);
    position.SetXOffsetIsPercentage(false);
    position.SetYOffsetIsPercentage(false);

    const std::optional<Anchor> anchor =
        findAnchor(session, {corner.x, corner.y, AnchorValue::COLUMN, AnchorValue::PARAGRAPH});
    if (anchor && !position.GetLocked() && anchor->range.storyId == shape.storyId) {
        drop.target = findTarget(drop.moved, anchor->range);
        if (drop.target) {
            placeAt(position, corner - Point(anchor->place.x, anchor->place.y));
            return drop;
        }
    }
    // The anchor stays, and the place counts from there.
    const std::optional<ShownShape> shown =
        hadOffsets ? std::nullopt : findShownShape(session, shape);
    // An aligned or percentage position has no offsets to add to, so the place is counted from the
    // column and paragraph that the layout shows for the shape.
    if (shown) {
        placeAt(position, corner - Point(shown->column.x, shown->paragraph.y));
    } else {
        // Old offsets keep what they count from and take over just the distance moved: an offset
        // of 20 with the shape going from 100 to 130 becomes 50. The corner already includes any
        // push back onto the page.
        position.SetXOffset(position.GetXOffset() + corner.x - before.bounds.x);
        position.SetYOffset(position.GetYOffset() + corner.y - before.bounds.y);
    }
    return drop;
}

// The target may be in another story, but only in one that shares the shape's drawing container,
// as the shape is looked up there by its id.
std::optional<ShapeDrop> findInlineDrop(WriteDocumentSession& session, const Range& range,
                                        const ShapeInfo& after) {
    const qro_write::Document& document = *session.GetDocument();
    const qro_drawing::AutoShape* shape =
        GetDrawingContainer(document, range.storyId)->FindShape(range.shapeId)->AsAutoShape();
    // Text in shapes takes no other shapes.
    const bool isPicture =
        shape && (shape->GetShapeType() == qro_drawing::ShapeValue::PICTURE_FRAME ||
                  shape->GetShapeType() == qro_drawing::ShapeValue::HOST_CONTROL);
    const std::optional<Anchor> anchor =
        findAnchor(session, {after.bounds.x, after.bounds.y, -1, -1, false, isPicture});
    if (!anchor || GetDrawingContainer(document, anchor->range.storyId) !=
                       GetDrawingContainer(document, range.storyId))
        return std::nullopt;
    ShapeDrop drop{findMovedText(session, range), std::nullopt,
                   GetShapeNode(document, range, false)->GetShapePosition()};
    drop.target = findTarget(drop.moved, anchor->range);
    return drop.target ? std::optional(drop) : std::nullopt;
}

}  // namespace qro_write_ctrl
