/*
 * The paths of a shape's geometry are split at their END commands into figures, each with its own
 * path and its own fill and stroke flags. All figures are gathered in one outline and share its
 * space, which the first path determines. Formulas and adjust values are handed to the drawing
 * commands through a context made anew for each path.
 */
#include "drawing/filter/DrawnOutline.h"

#include "common/graphics/PathFactory.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/geometry/GeometryContext.h"
#include "drawing/model/geometry/GeometryProperties.h"

namespace qro_drawing_filter {

using qro_drawing::AutoShape;
using qro_drawing::Segment;
using qro_drawing::ShapePath;

namespace {

void DrawFigures(const AutoShape& shape, const ShapePath& path, DrawnOutline& outline) {
    qro_drawing::GeometryContext context;
    context.formulas = shape.GetGeometry()->GetFormulas();
    context.adjustValue = shape.GetAdjustValue();
    context.coordinateSpace = path.GetCoordinateSpace();
    // The frame starts at 0, wherever the space itself lies, and is the same for all paths, while
    // the coordinate space is each path's own.
    context.frame = qro_graphics::Rect(0, 0, outline.space.width, outline.space.height);
    const auto drawFigure = [&](int begin, int end) {
        DrawnFigure figure;
        figure.path.reset(qro_graphics::PathFactory::instance->Create());
        for (int index = begin; index < end; ++index) {
            // NO_FILL and NO_STROKE draw nothing. They hold for the whole figure, wherever they
            // stand in it, and the next figure starts filled and stroked again.
            const Segment& command = *path.GetSegment(index);
            if (command.GetType() == Segment::NO_FILL)
                figure.isFilled = false;
            else if (command.GetType() == Segment::NO_STROKE)
                figure.isStroked = false;
            else
                command.GetResult(figure.path.get(), &context);
        }
        outline.figures.push_back(std::move(figure));
    };
    int begin = 0;
    // The loop goes one step past the last command, so that a figure without an END is drawn too.
    // Five commands with an END at index 2 give the figures 0 to 1 and 3 to 4.
    for (int index = 0; index <= path.GetSegmentCount(); ++index) {
        if (index < path.GetSegmentCount() && path.GetSegment(index)->GetType() != Segment::END)
            continue;
        // Two ENDs in a row, or one at the close of the path, leave no empty figure.
        if (index > begin)
            drawFigure(begin, index);
        begin = index + 1;
    }
}

}  // namespace

std::optional<DrawnOutline> DrawOutline(const AutoShape& shape) {
    const qro_drawing::GeometryProperties* geometry = shape.GetGeometry();
    if (!geometry || geometry->GetShapePathCount() == 0)
        return std::nullopt;
    const qro_drawing::CoordinateSpace* own = geometry->GetShapePath(0)->GetCoordinateSpace();
    DrawnOutline outline;
    // Without a coordinate space the figures count in the bounds of the shape.
    outline.space = own ? own->GetRect() : shape.GetBounds();
    for (int index = 0; index < geometry->GetShapePathCount(); ++index)
        DrawFigures(shape, *geometry->GetShapePath(index), outline);
    return outline;
}

}  // namespace qro_drawing_filter
