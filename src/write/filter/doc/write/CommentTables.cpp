#include "write/filter/doc/write/CommentTables.h"

namespace qro_write_filter {

void CommentTables::AddReference(uint32_t, const qro_write::Comment&) {}

void CommentTables::AddText(uint32_t) {}

void CommentTables::Write(DocExportContext&, const TextPositions&) const {}

}  // namespace qro_write_filter
