/*
 * Settles a table's alignment and direction, where a logical setting in any format outranks a
 * physical one, and merges its borders into the pool.
 */
#include "write/model/resolvers/TableFormatResolver.h"

namespace qro_write_filter {

qro_common::JCValue::TYPE TableFormatResolver::GetAlign(bool rightToLeft) const {
    using qro_common::JCValue;
    if (Exists(Format::LOGICAL_ALIGN))
        return GetLogicalAlign();
    const JCValue::TYPE align = GetPhysicalAlign();
    if (rightToLeft && align == JCValue::LEFT)
        return JCValue::RIGHT;
    if (rightToLeft && align == JCValue::RIGHT)
        return JCValue::LEFT;
    return align;
}

bool TableFormatResolver::IsBidi(bool invert) const {
    if (Exists(Format::LOGICAL_BIDI))
        return IsLogicalBidi();
    // An unset direction gives false whatever invert says. With invert true, a physical false
    // gives true and a physical true gives false.
    return Exists(Format::PHYSICAL_BIDI) && IsPhysicalBidi() != invert;
}

int TableFormatResolver::ResolveBorder(qro_common::Storage<qro_text::Border>& borders) const {
    return borders.Register(MergeBorders().value_or(qro_text::Border()));
}

}  // namespace qro_write_filter
