#include "write/filter/doc/PrlReader.h"

#include <algorithm>

namespace qro_write_filter {

namespace {

// Tab changes may be longer than their length can say. Then it is 255, and the numbers of tabs
// count: deleted ones have four bytes each, added ones three.
size_t MeasureTabChanges(qro_base::ByteReader operand) {
    const size_t deleted = operand.ReadUInt8();
    operand.Skip(deleted * 4);
    const size_t added = operand.ReadUInt8();
    return 1 + deleted * 4 + 1 + added * 3;
}

}  // namespace

std::optional<Prl> PrlReader::ReadNext() {
    const Sprm sprm{list_.ReadUInt16()};
    const size_t size = ReadOperandSize(sprm);
    if (!list_.IsIntact())
        return std::nullopt;
    if (GetOperandSize(sprm) > list_.GetLeft())
        return std::nullopt;
    return Prl{sprm, list_.ReadPart(size)};
}

size_t PrlReader::ReadOperandSize(Sprm sprm) {
    if (const size_t size = GetOperandSize(sprm))
        return size;
    // This one is too long for a byte, and its length counts one more than there is.
    if (sprm == sprmTDefTable)
        return std::max<size_t>(list_.ReadUInt16(), 1) - 1;
    const size_t size = list_.ReadUInt8();
    return sprm == sprmPChgTabs && size == 255 ? MeasureTabChanges(list_) : size;
}

}  // namespace qro_write_filter
