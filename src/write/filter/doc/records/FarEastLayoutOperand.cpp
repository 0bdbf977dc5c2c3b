/*
 * Translates between the packed flags of the operand and the model's layout of Asian text. Both
 * directions pair the same fields, and the id passes through unchanged.
 */
#include "write/filter/doc/records/FarEastLayoutOperand.h"

namespace qro_write_filter {

using qro_write::AsianLayout;

AsianLayout FarEastLayoutOperand::GetAsianLayout() const {
    const auto get = [&](BitField field) { return static_cast<uint8_t>(field.Get(ufel)); };
    return {lFELayoutID, get(WARICHU), get(WARICHU_BRACKET), get(TNY), get(TNY_COMPRESS)};
}

FarEastLayoutOperand FarEastLayoutOperand::FromAsianLayout(const AsianLayout& layout) {
    // Starts with all flags 0, so bits outside the four fields stay 0.
    FarEastLayoutOperand operand;
    operand.lFELayoutID = layout.GetId();
    WARICHU.Set(operand.ufel, layout.GetCombine());
    WARICHU_BRACKET.Set(operand.ufel, layout.GetCombineBrackets());
    TNY.Set(operand.ufel, layout.GetVertical());
    TNY_COMPRESS.Set(operand.ufel, layout.GetVerticalCompress());
    return operand;
}

}  // namespace qro_write_filter
