/*
 * Connects the action ids for placing shapes with their classes: bounds, rotation, position, text
 * wrapping, stacking order and groups. It is called as one part of the registration of shape
 * actions and adds to the handler that it is given.
 */
#include "write/ctrl/editing/shapes/ShapeArrangement.h"

#include "write/ctrl/actions/ActionIds.h"
#include "write/ctrl/actions/WriteActionHandler.h"
#include "write/ctrl/editing/shapes/ChangeShapeBounds.h"
#include "write/ctrl/editing/shapes/ChangeShapeGrouping.h"
#include "write/ctrl/editing/shapes/ChangeShapePosition.h"
#include "write/ctrl/editing/shapes/ChangeShapeRotation.h"
#include "write/ctrl/editing/shapes/ChangeShapeUngrouping.h"
#include "write/ctrl/editing/shapes/ChangeShapeWrapType.h"
#include "write/ctrl/editing/shapes/ChangeShapeZIndex.h"

namespace qro_write_ctrl {

// The handler is only borrowed for the call, and nothing is kept here.
void registerShapeArrangement(WriteActionHandler& handler) {
    handler.Register<ChangeShapeBounds>(ActionId::CHANGE_SHAPE_BOUNDS);
    handler.Register<ChangeShapeRotation>(ActionId::CHANGE_SHAPE_ROTATION);
    // Position together with wrapping has an id of its own, apart from the one for the wrap type
    // alone.
    handler.Register<PositionShapeWithTextWrapping>(ActionId::POSITION_SHAPE_WITH_TEXT_WRAPPING);
    handler.Register<AlignShape>(ActionId::ALIGN_SHAPE);
    handler.Register<DistributeShape>(ActionId::DISTRIBUTE_SHAPE);
    handler.Register<ChangeShapeWrapType>(ActionId::CHANGE_SHAPE_WRAP_TYPE);
    handler.Register<ChangeShapeZIndex>(ActionId::CHANGE_SHAPE_Z_INDEX);
    // Grouping and ungrouping are two actions with separate ids, not one action with a flag.
    handler.Register<ChangeShapeGrouping>(ActionId::CHANGE_SHAPE_GROUPING);
    handler.Register<ChangeShapeUngrouping>(ActionId::CHANGE_SHAPE_UNGROUPING);
}

}  // namespace qro_write_ctrl
