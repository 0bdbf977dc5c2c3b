#include "write/filter/doc/write/FieldTables.h"

namespace qro_write_filter {

void FieldTables::AddMark(FIB::TEXT, uint32_t, uint8_t, const qro_write::Field&) {}

void FieldTables::Write(DocExportContext&) const {}

}  // namespace qro_write_filter
