#pragma once

#include <cstdint>
#include <optional>
#include <span>

#include "text/formats/ParagraphFormat.h"
#include "write/filter/doc/read/DocNumbering.h"
#include "write/filter/doc/read/RowProperties.h"

namespace qro_base {
class SeekableInputStream;
}

namespace qro_write {
class Document;
}

namespace qro_write_filter {

struct PropertyStorage;

// What a list of paragraph properties says.
struct ParagraphProperties {
    // The formats that it refers to stand in the document's pools; it doesn't yet.
    qro_text::ParagraphFormat format;

    // The paragraph's style as its place in the style sheet.
    int istd = 0;

    DocNumbering numbering;

    bool inTable = false;
    int tableDepth = 1;
    // Its mark ends a row, or a cell or row of a table in a table.
    bool endsRow = false;
    bool endsInnerCell = false;
    bool endsInnerRow = false;
    // What the list says of a table, a row and its cells.
    std::optional<RowProperties> row;

    // Whether the list was read to its end. A property of another kind ends it before.
    bool complete = false;
};

// Decodes lists of paragraph and table properties.
class Papx {
public:
    enum KIND : int {
        // Of a paragraph in the text: the list begins with the istd.
        PARAGRAPH,
        // Of a paragraph style: the same, without the lock of a frame's anchor.
        PARAGRAPH_STYLE,
        // Of a list level or a table style.
        PROPERTIES_ONLY,
    };

    // The Data stream holds long lists; null when the file has none.
    Papx(qro_write::Document& document, qro_base::SeekableInputStream* dataStream,
         PropertyStorage& storage);

    // An empty list gives empty properties, which aren't complete.
    ParagraphProperties Decode(std::span<const uint8_t> grpprl, KIND kind) const;

private:
    qro_write::Document& document_;
    qro_base::SeekableInputStream* dataStream_;
    PropertyStorage& storage_;
};

}  // namespace qro_write_filter
