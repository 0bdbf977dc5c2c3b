#pragma once

#include <optional>

#include "common/graphics/Point.h"
#include "common/graphics/Rect.h"
#include "write/ctrl/layout/query/ShapeInfo.h"

namespace qro_write_ctrl {

class Range;
class WriteDocumentSession;
class WriteSelection;

// The range that a selection has for a shape; false when the shape isn't selected.
bool findShapeRange(const WriteSelection& selection, int shapeId, Range& range);
bool containsShape(const WriteSelection& selection, int shapeId);

// A shape as it appears on its page. Places are twips of the page flow.
struct ShownShape {
    ShapeInfo info;
    // From where the place of its anchor counts.
    qro_graphics::Point column;
    qro_graphics::Point paragraph;
    int pageIndex;
};

// The shape that a range selects, or in whose text it lies. Empty while no page shows it.
std::optional<ShownShape> findShownShape(WriteDocumentSession& session, const Range& range);

// A shape that is dropped at a point of the page flow, in twips, and what it shall stand relative
// to: an AnchorValue::TYPE for each axis, or -1.
struct AnchorRequest {
    float x;
    float y;
    int horizontalRelativeFrom;
    int verticalRelativeFrom;
    // What else may be hit than text: another shape, or the text in it.
    bool selectShapes = false;
    bool enterTextBoxes = false;
};

// Finds the position where the shape is anchored, and the rectangle from whose corner its place
// counts: that of the column, page or paragraph, else the caret's. False when nothing lies there.
bool GetAnchorLocation(WriteDocumentSession& session, const AnchorRequest& request, Range& anchor,
                       qro_graphics::Rect& place);

}  // namespace qro_write_ctrl
