/*
 * Describes a run's fonts at one size and style and maps a character type to one of four font-size
 * indices. Two records are compared by the constructor's values alone, so indices set later don't
 * disturb a lookup.
 */
#include "text/measure/RunFontsSize.h"

#include <tuple>

#include "base/characters/CharacterType.h"
#include "common/FormatProperty.h"

namespace qro_text_ctrl {

// A NaN would be unequal to itself and would break the order that operator< has to give.
RunFontsSize::RunFontsSize(int runFontsIndex, float size, bool bold, bool italic)
    : runFontsIndex_(runFontsIndex),
      size_(qro_common::WithoutNaN(size)),
      bold_(bold),
      italic_(italic) {}

void RunFontsSize::SetFontSizes(int ascii, int hAnsi, int eastAsia, int cs) {
    asciiSize_ = ascii;
    hAnsiSize_ = hAnsi;
    eastAsiaSize_ = eastAsia;
    csSize_ = cs;
}

int RunFontsSize::GetFontSizeIndex(int charType) const {
    switch (charType) {
        case qro_base::CharacterType::TYPE_BASIC:
            return asciiSize_;
        case qro_base::CharacterType::TYPE_EAST_ASIAN:
            return eastAsiaSize_;
        case qro_base::CharacterType::TYPE_COMPLEX:
            return csSize_;
        default:
            return hAnsiSize_;
    }
}

auto RunFontsSize::Key() const {
    return std::tie(runFontsIndex_, size_, bold_, italic_);
}

bool RunFontsSize::operator==(const RunFontsSize& other) const {
    return Key() == other.Key();
}

bool RunFontsSize::operator<(const RunFontsSize& other) const {
    return Key() < other.Key();
}

}  // namespace qro_text_ctrl
