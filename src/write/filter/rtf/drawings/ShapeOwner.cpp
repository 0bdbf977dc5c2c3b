/*
 * Asks the nearest destination that is a ShapeOwner for its shape, or gives null.
 */
#include "write/filter/rtf/drawings/ShapeOwner.h"

#include "write/filter/rtf/RTFContext.h"

namespace qro_write_filter {

RTFShape* ShapeOwner::FindShape(const RTFContext& context) {
    ShapeOwner* const owner = context.FindDestination<ShapeOwner>();
    return owner ? owner->GetShape() : nullptr;
}

}  // namespace qro_write_filter
