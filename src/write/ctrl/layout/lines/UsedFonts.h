#pragma once

#include <array>
#include <cstddef>

#include "base/characters/CharacterType.h"

namespace qro_renderer {
struct FontMetricsInt;
}
namespace qro_text_ctrl {
struct RunFontsMetrics;
}

namespace qro_write_ctrl {

// Which of the four fonts of a run show its text. Classes of characters tell them apart.
class UsedFonts {
public:
    void Add(int charType = qro_base::CharacterType::TYPE_BASIC) {
        used_[GetIndex(charType)] = true;
    }

    // That of the highest font used; where none is, that of the first.
    const qro_renderer::FontMetricsInt& GetTallest(
        const qro_text_ctrl::RunFontsMetrics& metrics) const;
    static const qro_renderer::FontMetricsInt& GetMetrics(
        const qro_text_ctrl::RunFontsMetrics& metrics, int charType);

private:
    static size_t GetIndex(int charType);

    std::array<bool, 4> used_ = {};  // in the order of RunFontsMetrics
};

}  // namespace qro_write_ctrl
