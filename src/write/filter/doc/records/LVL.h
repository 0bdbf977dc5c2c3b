#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "write/filter/doc/records/BitField.h"
#include "write/filter/doc/records/Xst.h"

namespace qro_base {
class ByteReader;
class ByteWriter;
}  // namespace qro_base

namespace qro_write_filter {

// A level of a list.
struct LVL {
    // The size of its fixed part.
    static constexpr size_t LVLF_SIZE = 28;
    // The most that the file has room for in a list of property modifiers.
    static constexpr size_t MAX_PROPERTIES = UINT8_MAX;

    // The fields of the flags.
    static constexpr BitField JC = {0, 2};
    static constexpr BitField LEGAL = {2, 1};
    static constexpr BitField NO_RESTART = {3, 1};
    static constexpr BitField INDENT_SAV = {4, 1};
    static constexpr BitField CONVERTED = {5, 1};
    static constexpr BitField TENTATIVE = {7, 1};

    int32_t iStartAt = 0;
    uint8_t nfc = 0;
    uint8_t flags = 0;
    // Where the placeholders stand in the text, counted from 1; 0 ends them.
    std::array<uint8_t, 9> rgbxchNums = {};
    uint8_t ixchFollow = 0;  // behind the number: 0 tab, 1 space, 2 nothing
    int32_t dxaIndentSav = 0;
    uint8_t ilvlRestartLim = 0;
    uint8_t grfhic = 0;
    // Property modifiers as they stand in the file. Writing leaves out a list that is too long.
    std::vector<uint8_t> grpprlPapx;
    std::vector<uint8_t> grpprlChpx;
    // A character from 0 to 8 stands for the number of that level.
    Xst xst;

    // The text with %1 to %9 for the numbers. One that begins with a full stop gets the number of
    // its own level in front.
    std::u16string GetLevelText(int level) const;

    void Read(qro_base::ByteReader& in);
    void Write(qro_base::ByteWriter& out) const;
};

}  // namespace qro_write_filter
