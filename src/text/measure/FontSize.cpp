/*
 * Passes the size through WithoutNaN, since a NaN would break the ordering of records.
 */
#include "text/measure/FontSize.h"

#include "common/FormatProperty.h"

namespace qro_renderer {

FontSize::FontSize(int fontIndex, float size, bool bold, bool italic)
    : fontIndex_(fontIndex), size_(qro_common::WithoutNaN(size)), bold_(bold), italic_(italic) {}

}  // namespace qro_renderer
