#pragma once

#include <cstdint>
#include <vector>

#include "write/filter/doc/records/Stdf.h"
#include "write/filter/doc/records/Xst.h"

namespace qro_write_filter {

struct Stshif;

// A style of the style sheet, without the size in front of it.
struct STD {
    // A list of property modifiers as it stands in the file. That of paragraphs begins with the
    // style's own istd.
    using PropertyList = std::vector<uint8_t>;

    Stdf stdf;
    Xstz name;  // with the aliases
    // In the order of the style's kind: table, paragraph, character. A style that was changed with
    // revisions on has its former properties behind them.
    std::vector<PropertyList> properties;

    // The reader ends where the style ends.
    void Read(qro_base::ByteReader& in, const Stshif& header);
    void Write(qro_base::ByteWriter& out) const;

    // Sets everything but the formats: what the fixed part knows, and the names. Built-in styles
    // have theirs from us, whatever the language of the file.
    void ApplyTo(qro_write::Style& style, const Stshif& header) const;
};

}  // namespace qro_write_filter
