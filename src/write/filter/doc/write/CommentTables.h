#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "write/filter/doc/write/StoryTable.h"
#include "write/model/Forward.h"

namespace qro_write_filter {

class DocExportContext;
class TextPositions;

// Collects the comments whose marks are written, and writes their tables.
class CommentTables {
public:
    // The mark at a position of the main text.
    void AddReference(uint32_t position, const qro_write::Comment& comment) {
        references_.emplace_back(position, &comment);
    }
    // In the order of the references. The end counts from the start of the part with the comments.
    void AddText(uint32_t end) { texts_.Add(end); }

    // The positions tell where the commented text is.
    void Write(DocExportContext& context, const TextPositions& positions) const;

private:
    // The tags of the commented ranges by the places of the references; -1 where there is none.
    std::vector<int32_t> WriteRanges(DocExportContext& context,
                                     const TextPositions& positions) const;
    void WriteReferences(DocExportContext& context, const std::vector<int32_t>& tags) const;
    void WriteDates(DocExportContext& context) const;

    std::vector<std::pair<uint32_t, const qro_write::Comment*>> references_;
    StoryTable texts_;
};

}  // namespace qro_write_filter
