#pragma once

#include <array>
#include <cstdint>

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"
#include "write/filter/doc/records/BitField.h"
#include "write/filter/doc/records/Tplc.h"

namespace qro_write_filter {

// The header of a list definition.
struct LSTF {
    static constexpr size_t SIZE = 28;
    static constexpr uint16_t NO_STYLE = 0xFFF;

    // The fields of the flags.
    static constexpr BitField SIMPLE_LIST = {0, 1};  // has one level instead of nine
    static constexpr BitField AUTO_NUM = {2, 1};
    static constexpr BitField HYBRID = {4, 1};

    int32_t lsid = 0;
    Tplc tplc;
    // The paragraph style that belongs to each level.
    std::array<uint16_t, 9> rgistdPara = {};
    uint8_t flags = 0;
    uint8_t grfhic = 0;

    size_t CountLevels() const { return SIMPLE_LIST.Get(flags) ? 1 : rgistdPara.size(); }

    void Read(qro_base::ByteReader& in) { in.Read(lsid, tplc, rgistdPara, flags, grfhic); }
    void Write(qro_base::ByteWriter& out) const {
        out.Write(lsid, tplc, rgistdPara, flags, grfhic);
    }
};

}  // namespace qro_write_filter
