#pragma once

#include <cstddef>
#include <cstdint>

#include "write/filter/doc/records/BitField.h"

namespace qro_base {
class ByteReader;
class ByteWriter;
}  // namespace qro_base

namespace qro_write {
class Style;
}

namespace qro_write_filter {

// The flags of a style.
struct GRFSTD {
    uint16_t flags = 0;

    void ApplyTo(qro_write::Style& style) const;
    static GRFSTD FromStyle(const qro_write::Style& style);

    void Read(qro_base::ByteReader& in);
    void Write(qro_base::ByteWriter& out) const;
};

// What every style begins with. An istd is the place of a style in the style sheet.
struct StdfBase {
    static constexpr size_t SIZE = 10;
    static constexpr uint32_t NO_STYLE = 0xFFF;

    // The kinds of styles.
    static constexpr uint32_t STK_PARAGRAPH = 1;
    static constexpr uint32_t STK_CHARACTER = 2;
    static constexpr uint32_t STK_TABLE = 3;
    static constexpr uint32_t STK_LIST = 4;

    // Of the first word: which built-in style it is.
    static constexpr BitField STI = {0, 12};
    // Of the second.
    static constexpr BitField STK = {0, 4};
    static constexpr BitField ISTD_BASE = {4, 12};
    // Of the third: the number of property lists, and the style of the next paragraph.
    static constexpr BitField CUPX = {0, 4};
    static constexpr BitField ISTD_NEXT = {4, 12};

    uint16_t sti = 0;
    uint16_t stkAndBase = 0;
    uint16_t cupxAndNext = 0;
    uint16_t bchUpe = 0;  // the size of the style
    GRFSTD grfstd;

    uint32_t GetSti() const { return STI.Get(sti); }
    uint32_t GetStk() const { return STK.Get(stkAndBase); }
    uint32_t GetIstdBase() const { return ISTD_BASE.Get(stkAndBase); }
    uint32_t GetIstdNext() const { return ISTD_NEXT.Get(cupxAndNext); }

    void Read(qro_base::ByteReader& in);
    void Write(qro_base::ByteWriter& out) const;
};

// What Word 2000 added.
struct StdfPost2000 {
    static constexpr size_t SIZE = 8;

    // Of the first word: the style linked with this one, and whether the style was changed with
    // revisions on and its former properties follow.
    static constexpr BitField ISTD_LINK = {0, 12};
    static constexpr BitField HAS_ORIGINAL_STYLE = {12, 1};
    // Of the last.
    static constexpr BitField IFTC_HTML = {0, 3};
    static constexpr BitField PRIORITY = {4, 12};

    uint16_t link = 0;
    uint32_t rsid = 0;
    uint16_t priority = 0;

    void Read(qro_base::ByteReader& in);
    void Write(qro_base::ByteWriter& out) const;
};

// The fixed part of a style.
struct Stdf {
    StdfBase base;
    StdfPost2000 post2000;
    bool hasPost2000 = true;

    // Sets what the fixed part knows. The style's references hold places in the style sheet (-1
    // for no base style) until the whole sheet is read.
    void ApplyTo(qro_write::Style& style) const;

    // The places in the style sheet of the styles that a style refers to.
    struct References {
        uint32_t base = StdfBase::NO_STYLE;
        uint32_t next = StdfBase::NO_STYLE;
        uint32_t link = 0;
    };
    static Stdf FromStyle(const qro_write::Style& style, const References& references);

    void Read(qro_base::ByteReader& in, bool hasPost2000);
    void Write(qro_base::ByteWriter& out) const;
};

}  // namespace qro_write_filter
