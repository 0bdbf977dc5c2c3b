#pragma once

#include <memory>

#include "drawing/model/geometry/GeometryContext.h"

namespace qro_graphics {
class Path;
}

namespace qro_drawing {
class AutoShape;
class FormatManager;
class ShapePath;
}  // namespace qro_drawing

namespace qro_drawing_ctrl {

// Turns the geometry of a shape into paths that can be drawn, in twips from the corner of its
// frame.
class ShapePathHandler {
public:
    using Path = qro_graphics::Path;

    enum PathType : int { FILL = 1, STROKE = 2, OUTLINE_STROKE = 3, INTERIOR_STROKE = 4 };

    // Both must outlive the handler.
    ShapePathHandler(const qro_drawing::AutoShape& shape, const qro_drawing::GeometryContext& frame)
        : shape_(shape), frame_(frame) {}

    // For a shape that is as large as the frame, which starts at (0, 0). Counts in the space of the
    // first path, as the text rectangle does.
    static qro_drawing::GeometryContext MakeContext(const qro_drawing::AutoShape& shape,
                                                    const qro_drawing::FormatManager& formats,
                                                    const qro_graphics::Rect& frame);

    // Whether a text stands in for the outline of the shape.
    bool DrawsText() const;
    // Null when the shape has no such path.
    std::unique_ptr<Path> CreatePath(PathType type) const;

private:
    // What is drawn of the commands up to an End.
    enum SegmentKind : short { FILLED = 0x0001, OUTLINE = 0x0010, INTERIOR = 0x0100 };

    std::unique_ptr<Path> CreateAutoShapePath(PathType type) const;
    std::unique_ptr<Path> CreatePathSegment(int kinds) const;
    void AddSegments(const qro_drawing::ShapePath& commands, int kinds, Path& path) const;
    // The outline of the text that stands in for the shape's own.
    std::unique_ptr<Path> CreateGeoTextPath() const;

    const qro_drawing::AutoShape& shape_;
    const qro_drawing::GeometryContext& frame_;
};

}  // namespace qro_drawing_ctrl
