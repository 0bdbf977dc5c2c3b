#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

#include "write/filter/doc/records/BitField.h"

namespace qro_base {
class ByteReader;
class ByteWriter;
}  // namespace qro_base

namespace qro_write_filter {

// The part of the header that every style sheet has.
struct Stshif {
    static constexpr size_t SIZE = 18;
    // The size of a style's fixed part when it has a StdfPost2000.
    static constexpr uint16_t LONG_STDF = 18;

    uint16_t cstd = 0;  // how many styles follow
    uint16_t cbSTDBaseInFile = LONG_STDF;
    uint16_t flags = 1;  // fStdStylenamesWritten
    // Built-in styles up to this one have their names from us, not from the file.
    uint16_t stiMaxWhenSaved = 267;
    uint16_t istdMaxFixedWhenSaved = 15;
    uint16_t nVerBuiltInNamesWhenSaved = 7;
    // The default fonts, as places in the font table.
    uint16_t ftcAsci = 0;
    uint16_t ftcFE = 0;
    uint16_t ftcOther = 0;

    void Read(qro_base::ByteReader& in);
    void Write(qro_base::ByteWriter& out) const;
};

// How a built-in style is shown that the document doesn't have yet.
struct LSD {
    static constexpr BitField LOCKED = {0, 1};
    static constexpr BitField SEMI_HIDDEN = {1, 1};
    static constexpr BitField UNHIDE_WHEN_USED = {2, 1};
    static constexpr BitField QUICK_FORMAT = {3, 1};
    static constexpr BitField PRIORITY = {4, 12};

    uint16_t flags = 0;
};

// The header of a style sheet. A new one holds what we write; only its fixed part is written.
struct Stshi {
    Stshif stshif;
    uint16_t ftcBi = 0xFFFF;  // the default font of complex scripts
    std::vector<LSD> latentStyles;

    // The reader ends where the header ends.
    void Read(qro_base::ByteReader& in);
    void Write(qro_base::ByteWriter& out) const;
};

}  // namespace qro_write_filter
