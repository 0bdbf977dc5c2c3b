#pragma once

#include <algorithm>
#include <cstdint>
#include <iterator>

#include "common/shapes/LineValue.h"
#include "text/formats/TextDirectionValue.h"

// The codes of binary drawings that aren't those of the model, by their numbers in files.
namespace qro_drawing_filter::officeart_codes {

constexpr qro_common::LineValue::ArrowHead ARROW_HEADS[] = {
    qro_common::LineValue::ARROW_HEAD_NONE,    qro_common::LineValue::ARROW_HEAD_TRIANGLE,
    qro_common::LineValue::ARROW_HEAD_STEALTH, qro_common::LineValue::ARROW_HEAD_DIAMOND,
    qro_common::LineValue::ARROW_HEAD_OVAL,    qro_common::LineValue::ARROW_HEAD_ARROW,
};

constexpr qro_text::TextDirectionValue::DIRECTION TEXT_FLOWS[] = {
    qro_text::TextDirectionValue::LR_TB,   qro_text::TextDirectionValue::TB_RL_V,
    qro_text::TextDirectionValue::BT_LR,   qro_text::TextDirectionValue::TB_RL,
    qro_text::TextDirectionValue::LR_TB_V, qro_text::TextDirectionValue::TB_RL_V,
};

// What the name of a picture is, and whether the picture itself is in the file.
enum PictureFlag : int32_t { PATH = 1, ADDRESS = 2, NOT_SAVED = 4, LINKED = 8 };

// The first value of the table for a code that isn't in it.
template <typename Value, size_t COUNT>
constexpr Value GetValue(const Value (&table)[COUNT], int32_t code) {
    return code >= 0 && static_cast<size_t>(code) < COUNT ? table[code] : table[0];
}

// 0 for a value that files don't know.
template <typename Value, size_t COUNT>
constexpr int32_t GetCode(const Value (&table)[COUNT], Value value) {
    const auto* found = std::ranges::find(table, value);
    return found == std::end(table) ? 0 : static_cast<int32_t>(found - table);
}

}  // namespace qro_drawing_filter::officeart_codes
