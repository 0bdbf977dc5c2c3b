#include "write/filter/doc/write/NoteTables.h"

namespace qro_write_filter {

void NoteTables::AddReference(uint32_t, bool) {}

void NoteTables::AddText(uint32_t) {}

void NoteTables::Write(DocExportContext&, int) const {}

}  // namespace qro_write_filter
