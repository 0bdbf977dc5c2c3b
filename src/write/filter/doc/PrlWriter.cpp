/*
 * Adders first build the operand in a writer of its own, then hand it to AddOperand, which checks
 * its size and puts the property and any length in front.
 */
#include "write/filter/doc/PrlWriter.h"

namespace qro_write_filter {

void PrlWriter::Add(Sprm sprm, int64_t value) {
    qro_base::ByteWriter operand;
    // The lowest byte goes first and higher ones are dropped: -2 in two bytes becomes FE FF.
    for (size_t i = 0; i < GetOperandSize(sprm); i++)
        operand.WriteUInt8(static_cast<uint8_t>(value >> (8 * i)));
    AddOperand(sprm, operand.GetBytes());
}

bool PrlWriter::AddConditional(Sprm sprm, uint16_t cnfc, const PrlWriter& list) {
    qro_base::ByteWriter operand;
    operand.WriteUInt16(cnfc);
    operand.WriteBytes(list.GetBytes());
    return AddOperand(sprm, operand.GetBytes());
}

bool PrlWriter::AddOperand(Sprm sprm, std::span<const uint8_t> operand) {
    const size_t fixedSize = GetOperandSize(sprm);
    // The stored length is one more than the size, so 65534 is the most that fits 16 bits.
    const size_t limit = sprm == sprmTDefTable ? UINT16_MAX - 1 : UINT8_MAX;
    if (fixedSize ? operand.size() != fixedSize : operand.size() > limit)
        return false;

    list_.WriteUInt16(sprm);
    // The length of a table definition counts one more than there is.
    if (sprm == sprmTDefTable)
        list_.WriteUInt16(static_cast<uint16_t>(operand.size() + 1));
    else if (!fixedSize)
        list_.WriteUInt8(static_cast<uint8_t>(operand.size()));
    list_.WriteBytes(operand);
    return true;
}

}  // namespace qro_write_filter
