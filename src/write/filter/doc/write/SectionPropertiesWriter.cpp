#include "write/filter/doc/write/SectionPropertiesWriter.h"

namespace qro_write_filter {

void SectionPropertiesWriter::Write(const qro_write::SectionProperties&, PrlWriter&) const {}

}  // namespace qro_write_filter
