#pragma once

#include <cstdint>

#include "write/filter/doc/write/PlcWriter.h"
#include "write/filter/doc/write/StoryTable.h"

namespace qro_write_filter {

class DocExportContext;

// Collects the references of footnotes, or of endnotes, and the ends of their texts, and writes the
// tables that tie them together.
class NoteTables {
public:
    // At a position of the main text. Its own mark takes the place of a number.
    void AddReference(uint32_t position, bool hasOwnMark);
    // In the order of the references. The end counts from the start of the part with the notes.
    void AddText(uint32_t end) { texts_.Add(end); }

    // The type is a Note::TYPE.
    void Write(DocExportContext& context, int noteType) const;

private:
    // 1 for a note with a number.
    using Frd = std::array<uint16_t, 1>;

    PlcWriter<Frd> references_;
    uint32_t lastReference_ = 0;
    StoryTable texts_;
};

}  // namespace qro_write_filter
