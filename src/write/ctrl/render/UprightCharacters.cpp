#include "write/ctrl/render/UprightCharacters.h"

#include <algorithm>
#include <iterator>

namespace qro_write_ctrl {

namespace {

struct Turned {
    uint32_t first;
    uint32_t last;
};

// Unicode's property Vertical_Orientation, R and Tr.
// clang-format off
constexpr Turned TURNED[] = {
    {0x00C0, 0x10FF},  // letters of other scripts
    {0x2010, 0x2015},  // dashes
    {0x2017, 0x201F},  // quotation marks
    {0x2022, 0x202F},  // dots
    {0x2032, 0x203A},  // primes
    {0x3008, 0x3011},  // brackets
    {0x3014, 0x301F},
    {0x3030, 0x3030},  // wavy dash
    {0x30A0, 0x30A0},  // double hyphen
    {0x30FC, 0x30FC},  // the sign of long vowels
    {0xFE49, 0xFE4F},  // lines
    {0xFE58, 0xFE5E},  // small brackets
    {0xFE63, 0xFE66},
    {0xFF08, 0xFF09},  // full-width punctuation
    {0xFF0D, 0xFF0D},
    {0xFF1A, 0xFF1E},
    {0xFF3B, 0xFF3B},
    {0xFF3D, 0xFF3D},
    {0xFF3F, 0xFF3F},
    {0xFF5B, 0xFFDC},  // and half-width letters
    {0xFFE3, 0xFFE3},
    {0xFFE8, 0xFFEE},
};
// clang-format on

}  // namespace

bool standsUpright(uint32_t character) {
    const Turned* range = std::ranges::lower_bound(TURNED, character, {}, &Turned::last);
    return range == std::end(TURNED) || character < range->first;
}

}  // namespace qro_write_ctrl
