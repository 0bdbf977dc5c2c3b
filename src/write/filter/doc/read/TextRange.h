#pragma once

#include <cstddef>
#include <vector>

#include "write/filter/doc/FIB.h"

namespace qro_write_filter {

class DocReader;

// The text of a note, a comment, a header or the like, between two positions.
struct TextRange {
    int start = 0;
    int end = 0;

    bool Contains(int position) const { return position >= start && position < end; }

    // All text of a part of the file; empty where positions can't reach it.
    static TextRange GetPart(const FIB& fib, FIB::TEXT part);
    // The texts that a part of the file's text consists of, as a table tells them. They come one
    // after another and stay in the part, whatever the table says.
    static std::vector<TextRange> ReadAll(const DocReader& reader, FIB::PAIR table, FIB::TEXT part,
                                          size_t recordSize = 0);
};

}  // namespace qro_write_filter
