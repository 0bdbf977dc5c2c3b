#include "write/filter/doc/write/BookmarkTables.h"

namespace qro_write_filter {

void BookmarkTables::Write(DocExportContext&, const TextPositions&) {}

}  // namespace qro_write_filter
