#include "write/filter/doc/write/RunPropertiesWriter.h"

namespace qro_write_filter {

void RunPropertiesWriter::Write(const qro_text::RunFormat&, PrlWriter&) const {}

}  // namespace qro_write_filter
