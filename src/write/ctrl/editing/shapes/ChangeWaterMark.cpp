/*
 * Leaves both the removal and the result to a WaterMarkEditing made for this call.
 */
#include "write/ctrl/editing/shapes/ChangeWaterMark.h"

#include "write/ctrl/editing/shapes/WaterMarkEditing.h"

namespace qro_write_ctrl {

bool ChangeWaterMark::Edit(EditScope& scope) {
    return WaterMarkEditing(scope).RemoveAll();
}

}  // namespace qro_write_ctrl
