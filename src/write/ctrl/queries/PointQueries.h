#pragma once

#include <optional>
#include <vector>

#include "common/graphics/Rect.h"
#include "write/ctrl/layout/query/ShapeInfo.h"
#include "write/ctrl/story/Range.h"

namespace qro_write_ctrl {

class WriteDocumentSession;

// What lies at a point of the view, in pixels, before it is selected. Nothing before the first
// layout. The caller holds the layout-tree mutex.

std::optional<Range> screenToModel(WriteDocumentSession& session, float x, float y);
// What a tap would select, as a WriteSelection::Type; a table where it would place the caret in
// one.
int checkSelectionType(WriteDocumentSession& session, float x, float y);
bool checkHyperlink(WriteDocumentSession& session, float x, float y);
// Where a caret would stand that is dropped there; the flag lets it enter the text of shapes.
std::optional<qro_graphics::Rect> getAdjustedCaretLocation(WriteDocumentSession& session, float x,
                                                           float y, bool enterTextBoxes);

// Shapes for the host to draw its handles on. Places and sizes are pixels of the view.

// The shape at a point. Its extent stays in twips.
std::optional<ShapeInfo> checkShape(WriteDocumentSession& session, float x, float y);
// The shape of the focus range, or whose text holds it.
std::optional<ShapeInfo> getSelectedShapeInfo(WriteDocumentSession& session);
// One of several selected shapes.
std::optional<ShapeInfo> findSelectedShapeInfo(WriteDocumentSession& session, int shapeId);
// All of them.
std::vector<ShapeInfo> getSelectedShapeInfos(WriteDocumentSession& session);

}  // namespace qro_write_ctrl
