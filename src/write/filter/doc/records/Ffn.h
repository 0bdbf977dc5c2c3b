#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>

#include "write/filter/doc/records/BitField.h"

namespace qro_base {
class ByteReader;
class ByteWriter;
}  // namespace qro_base

namespace qro_common {
class FontInfo;
}

namespace qro_write_filter {

// A font of the font table.
struct Ffn {
    // The fields of the flags.
    static constexpr BitField PRQ = {0, 2};  // the pitch
    static constexpr BitField TRUE_TYPE = {2, 1};
    static constexpr BitField FF = {4, 3};  // the family

    uint8_t flags = 0;
    uint16_t wWeight = 0;
    uint8_t chs = 0;
    std::array<uint8_t, 10> panose = {};
    std::array<uint32_t, 4> fsUsb = {};
    std::array<uint32_t, 2> fsCsb = {};
    std::u16string name;
    std::u16string alternativeName;

    // Leaves the reader behind the record; false when it has no name, which ends the table.
    bool Read(qro_base::ByteReader& in);
    // The size of a record is one byte: a longer name is cut, and an alternative name that no
    // longer fits is left out.
    void Write(qro_base::ByteWriter& out) const;

    // The name is UTF-8.
    static Ffn FromFontInfo(const qro_common::FontInfo& info, const std::string& name);
    std::unique_ptr<qro_common::FontInfo> MakeFontInfo() const;
};

}  // namespace qro_write_filter
