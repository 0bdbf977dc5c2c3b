#pragma once

#include <cstdint>
#include <map>

#include "write/filter/doc/read/DocNumbering.h"
#include "write/model/styles/TableStyleOverride.h"

namespace qro_write_filter {

// What the readers of one file share: which records of the document stand for the file's numbers,
// and what one reader leaves for another.
struct PropertyStorage {
    // Styles of the document by their place in the style sheet (istd).
    std::map<int, int> styles;
    // Fonts of the document by their place in the font table (ftc).
    std::map<int, int> fonts;
    // The style of the table that a paragraph stands in, by the table's depth.
    std::map<int, int> tableStyles;
    // The formats for the regions of the table style that is being read, by
    // TableStyleOverride::TYPE.
    std::map<int, qro_write::TableStyleOverride> tableStyleOverrides;
    // What the paragraph style that is being read says of its numbering.
    DocNumbering pendingNumbering;

    // -1 for one that the file doesn't have.
    int FindStyle(int istd) const { return Find(styles, istd); }
    int FindFont(int ftc) const { return Find(fonts, ftc); }

private:
    static int Find(const std::map<int, int>& map, int key) {
        const auto found = map.find(key);
        return found != map.end() ? found->second : -1;
    }
};

}  // namespace qro_write_filter
