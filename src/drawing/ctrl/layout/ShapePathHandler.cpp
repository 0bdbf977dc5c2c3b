/*
 * Builds the paths with which a shape is filled and stroked. MakeContext gathers what the geometry
 * commands need to be worked out, and CreatePath then takes one of two ways: shape types in the
 * text range get warped letters scaled to the frame, others replay the commands of their geometry.
 * Those commands come in runs closed by an End, and a run goes into a path when its kind is among
 * the kinds asked for.
 */
#include "drawing/ctrl/layout/ShapePathHandler.h"

#include "common/graphics/AffineTransform.h"
#include "common/graphics/Path.h"
#include "common/graphics/PathFactory.h"
#include "drawing/ctrl/layout/GeoTextOutline.h"
#include "drawing/ctrl/layout/WordArtWarpConverter.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/geometry/GeometryProperties.h"

namespace qro_drawing_ctrl {

using qro_drawing::AutoShape;
using qro_drawing::GeometryContext;
using qro_drawing::GeometryProperties;
using qro_drawing::Segment;
using qro_drawing::ShapeValue;

GeometryContext ShapePathHandler::MakeContext(const AutoShape& shape,
                                              const qro_drawing::FormatManager& formats,
                                              const qro_graphics::Rect& frame) {
    GeometryContext context;
    if (const GeometryProperties* geometry = shape.GetGeometry()) {
        context.formulas = geometry->GetFormulas();
        // A geometry without paths keeps the default coordinate space, since there is no path 0 to
        // ask.
        if (geometry->GetShapePathCount() > 0)
            context.coordinateSpace = geometry->GetShapePath(0)->GetCoordinateSpace();
    }
    context.adjustValue = shape.GetAdjustValue();
    context.frame = frame;
    context.lineFormat = Find(formats.GetLineFormats(), shape.GetLineFormatIndex());
    context.fillFormat = Find(formats.GetFillFormats(), shape.GetFillFormatIndex());
    context.geoTextFormat = Find(formats.GetGeoTextFormats(), shape.GetGeoTextFormatIndex());
    return context;
}

// Both ends of the range count, so type 175 still draws text.
bool ShapePathHandler::DrawsText() const {
    constexpr int LAST_TEXT = 175;
    return shape_.GetShapeType() >= ShapeValue::TEXT_PLAIN_TEXT &&
           shape_.GetShapeType() <= LAST_TEXT;
}

std::unique_ptr<qro_graphics::Path> ShapePathHandler::CreatePath(PathType type) const {
    if (!DrawsText())
        return CreateAutoShapePath(type);
    // Fill and stroke of a text use the same path; it has none for OUTLINE_STROKE and
    // INTERIOR_STROKE.
    return type == FILL || type == STROKE ? CreateGeoTextPath() : nullptr;
}

std::unique_ptr<qro_graphics::Path> ShapePathHandler::CreateAutoShapePath(PathType type) const {
    if (!shape_.GetGeometry())
        return nullptr;
    switch (type) {
        case FILL:
            return CreatePathSegment(OUTLINE | FILLED);
        case STROKE: {
            // The outlines go in first and the unfilled runs after them, so one path strokes both.
            // FILLED runs are left out because they have no stroke.
            std::unique_ptr<Path> path = CreatePathSegment(OUTLINE);
            path->AddPath(*CreatePathSegment(INTERIOR));
            return path;
        }
        case OUTLINE_STROKE:
            return CreatePathSegment(OUTLINE);
        case INTERIOR_STROKE:
            return CreatePathSegment(INTERIOR);
    }
    return nullptr;
}

std::unique_ptr<qro_graphics::Path> ShapePathHandler::CreatePathSegment(int kinds) const {
    // Drawn shapes have holes where presets know which way an outline runs.
    const bool hasHoles = (kinds & FILLED) != 0 && shape_.GetShapeType() == ShapeValue::CUSTOM;
    // By the even-odd rule a point inside two nested rectangles stays empty, so a custom ring
    // keeps its hole. Strokes don't ask for FILLED and get an ordinary path.
    auto& paths = *qro_graphics::PathFactory::instance;
    std::unique_ptr<Path> path(hasHoles ? paths.CreateEvenOdd() : paths.Create());
    const GeometryProperties& geometry = *shape_.GetGeometry();
    for (int index = 0; index < geometry.GetShapePathCount(); ++index)
        AddSegments(*geometry.GetShapePath(index), kinds, *path);
    return path;
}

void ShapePathHandler::AddSegments(const qro_drawing::ShapePath& commands, int kinds,
                                   Path& path) const {
    // Formulas keep their results, which depend on the space.
    GeometryContext context = frame_;
    context.coordinateSpace = commands.GetCoordinateSpace();
    // A run counts as OUTLINE, both filled and stroked, until a command in it says otherwise. If
    // NO_FILL and NO_STROKE both occur, the later one decides.
    int kind = OUTLINE;
    int start = 0;
    for (int index = 0; index < commands.GetSegmentCount(); ++index) {
        switch (commands.GetSegment(index)->GetType()) {
            case Segment::NO_FILL:
                kind = INTERIOR;
                break;
            case Segment::NO_STROKE:
                kind = FILLED;
                break;
            case Segment::END:
                // Replays the run up to and including its End. For a fill, `kinds` is 0x0011: an
                // OUTLINE run (0x0010) matches, an INTERIOR run (0x0100) gives 0 and is skipped.
                for (; (kind & kinds) != 0 && start <= index; ++start)
                    commands.GetSegment(start)->GetResult(&path, &context);
                // Needed because a skipped run leaves `start` at its first command. Commands after
                // the last End are not drawn.
                start = index + 1;
                kind = OUTLINE;
                break;
            default:
                break;
        }
    }
}

std::unique_ptr<qro_graphics::Path> ShapePathHandler::CreateGeoTextPath() const {
    if (!frame_.geoTextFormat || !frame_.frame)
        return nullptr;
    const std::unique_ptr<Path> text = GeoTextOutline::Create(*frame_.geoTextFormat);
    std::unique_ptr<Path> warped(
        WordArtWarpConverter::CreateWarpPath(*text, shape_.GetShapeType()));
    const qro_graphics::Rect bounds = warped->GetBounds();
    // Without letters there is nothing to scale.
    if (!(bounds.width > 0 && bounds.height > 0))
        return warped;
    qro_graphics::AffineTransform place;
    // Each side has its own factor, so that the text fills the frame: letters 200 wide and 100
    // high in a frame of 3000 by 3000 grow by 15 and by 30.
    place.SetToScale(frame_.frame->width / bounds.width, frame_.frame->height / bounds.height);
    place.Translate(-bounds.x, -bounds.y);
    warped->TransForm(place);
    return warped;
}

}  // namespace qro_drawing_ctrl
