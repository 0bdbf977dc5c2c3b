#pragma once

#include <cstdint>

#include "write/model/Forward.h"

namespace qro_write_filter {

class DocExportContext;
class TextPositions;

// Collects the comments whose marks are written, and writes their tables.
class CommentTables {
public:
    // The mark at a position of the main text.
    void AddReference(uint32_t position, const qro_write::Comment& comment);
    // In the order of the references. The end counts from the start of the part with the comments.
    void AddText(uint32_t end);

    // The positions tell where the commented text is.
    void Write(DocExportContext& context, const TextPositions& positions) const;
};

}  // namespace qro_write_filter
