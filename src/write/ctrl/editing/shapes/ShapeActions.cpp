/*
 * Connects action ids with the classes that carry them out, for inserting, selecting and removing
 * shapes and for text in shapes. Arrangement, formats and charts are registered by functions of
 * their own, which get the same handler, so one call covers them all.
 */
#include "write/ctrl/editing/shapes/ShapeActions.h"

#include "write/ctrl/actions/ActionIds.h"
#include "write/ctrl/actions/WriteActionHandler.h"
#include "write/ctrl/editing/shapes/ChartActions.h"
#include "write/ctrl/editing/shapes/InsertAutoShape.h"
#include "write/ctrl/editing/shapes/InsertChartShape.h"
#include "write/ctrl/editing/shapes/InsertPicture.h"
#include "write/ctrl/editing/shapes/InsertScribbleShape.h"
#include "write/ctrl/editing/shapes/RemoveShape.h"
#include "write/ctrl/editing/shapes/SelectShape.h"
#include "write/ctrl/editing/shapes/ShapeArrangement.h"
#include "write/ctrl/editing/shapes/ShapeFormatActions.h"
#include "write/ctrl/editing/shapes/TextInShape.h"

namespace qro_write_ctrl {

// An id and its class are paired only here; the action classes don't name their ids themselves.
void registerShapeActions(WriteActionHandler& handler) {
    handler.Register<InsertAutoShape>(ActionId::INSERT_AUTO_SHAPE);
    handler.Register<InsertChartShape>(ActionId::INSERT_CHART_SHAPE);
    handler.Register<InsertPicture>(ActionId::INSERT_PICTURE);
    handler.Register<InsertScribbleShape>(ActionId::INSERT_SCRIBBLE_SHAPE);
    handler.Register<SelectShape>(ActionId::SELECT_SHAPE);
    handler.Register<SelectIntersectedShapes>(ActionId::SELECT_INTERSECTED_SHAPES);
    // Both removals run the same edit, but the second looks for the shape in all stories, so the
    // ids are not interchangeable.
    handler.Register<RemoveShape>(ActionId::REMOVE_SHAPE);
    handler.Register<RemoveScribbleShape>(ActionId::REMOVE_SCRIBBLE_SHAPE);
    handler.Register<AddTextInShape>(ActionId::ADD_TEXT_IN_SHAPE);
    handler.Register<EditTextInShape>(ActionId::EDIT_TEXT_IN_SHAPE);
    // These add further ids to the handler, so an id used above shouldn't be registered again in
    // them.
    registerShapeArrangement(handler);
    registerShapeFormatActions(handler);
    registerChartActions(handler);
}

}  // namespace qro_write_ctrl
