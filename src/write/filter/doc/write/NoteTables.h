#pragma once

#include <cstdint>

namespace qro_write_filter {

class DocExportContext;

// Collects the references of footnotes, or of endnotes, and the ends of their texts, and writes the
// tables that tie them together.
class NoteTables {
public:
    // At a position of the main text. Its own mark takes the place of a number.
    void AddReference(uint32_t position, bool hasOwnMark);
    // In the order of the references. The end counts from the start of the part with the notes.
    void AddText(uint32_t end);

    // The type is a Note::TYPE.
    void Write(DocExportContext& context, int noteType) const;
};

}  // namespace qro_write_filter
