#include "write/filter/doc/write/StyleSheetWriter.h"

namespace qro_write_filter {

void StyleSheetWriter::SetStyleNumbers() {}

void StyleSheetWriter::Write() {}

}  // namespace qro_write_filter
