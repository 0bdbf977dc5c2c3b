#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace qro_write_filter {

// Reads the tables of the file that hold names.
class StringTable {
public:
    struct Entry {
        std::u16string text;
        // What the table has behind the text; it belongs to the table.
        std::span<const uint8_t> data;
    };

    // As many as are really there; none when the table isn't of this kind.
    static std::vector<Entry> Read(std::span<const uint8_t> table);
};

}  // namespace qro_write_filter
