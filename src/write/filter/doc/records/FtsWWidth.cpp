/*
 * Converts a stored width to the model's TableWidth and back, with WIDTH_TYPES translating the
 * unit in both directions.
 */
#include "write/filter/doc/records/FtsWWidth.h"

#include "base/Saturate.h"
#include "write/filter/doc/DocValues.h"

namespace qro_write_filter {

using doc_values::WIDTH_TYPES;
using qro_write::TableWidth;

TableWidth FtsWWidth::GetTableWidth() const {
    return {WIDTH_TYPES.GetValue(ftsWidth), static_cast<float>(wWidth)};
}

FtsWWidth FtsWWidth::FromTableWidth(const TableWidth& width) {
    // A width of type NIL is stored as 0, whatever number it carries.
    const float value = width.GetType() == TableWidth::NIL ? 0 : width.GetValue();
    return {static_cast<uint8_t>(WIDTH_TYPES.GetCode(width.GetType())),
            qro_base::SaturateCast<int16_t>(value)};
}

}  // namespace qro_write_filter
