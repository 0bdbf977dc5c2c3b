/*
 * Gathers the references and text ends of one kind of note, then writes both tables, or neither
 * without references.
 */
#include "write/filter/doc/write/NoteTables.h"

#include "write/model/annotations/Note.h"

namespace qro_write_filter {

void NoteTables::AddReference(uint32_t position, bool hasOwnMark) {
    references_.Add(position, {static_cast<uint16_t>(!hasOwnMark)});
    lastReference_ = position;
}

void NoteTables::Write(DocExportContext& context, int noteType) const {
    if (references_.IsEmpty())
        return;
    const bool isFootnote = noteType == qro_write::Note::FOOTNOTE;
    qro_base::ByteWriter table;
    // References at 5 and 12 close with 13. The end follows the latest call, so references must
    // arrive in ascending order.
    references_.Write(table, lastReference_ + 1);
    context.AddTable(isFootnote ? FIB::PLCFFND_REF : FIB::PLCFEND_REF, table.GetBytes());
    texts_.Write(context, isFootnote ? FIB::PLCFFND_TXT : FIB::PLCFEND_TXT);
}

}  // namespace qro_write_filter
