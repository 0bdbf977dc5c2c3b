#pragma once

#include <optional>

#include "write/ctrl/layout/query/ShapeInfo.h"
#include "write/ctrl/story/Range.h"
#include "write/model/formats/ShapePosition.h"

namespace qro_write_ctrl {

class WriteDocumentSession;

// Where a shape goes that is dragged. The pages are asked before anything changes.
struct ShapeDrop {
    // What moves with the shape: its anchor, or all of the field that shows an embedded object.
    Range moved;
    // Counted without what moves; empty when the anchor stays.
    std::optional<Range> target;
    // As it is then.
    qro_write::ShapePosition position;
};

// A floating shape is anchored in the paragraph under it and kept on its page.
ShapeDrop findFloatingDrop(WriteDocumentSession& session, const Range& shape,
                           const ShapeInfo& before, const ShapeInfo& after);

// A shape in line with the text goes between the characters under the point. Empty when it can't
// stand there, or does so already.
std::optional<ShapeDrop> findInlineDrop(WriteDocumentSession& session, const Range& shape,
                                        const ShapeInfo& after);

}  // namespace qro_write_ctrl
