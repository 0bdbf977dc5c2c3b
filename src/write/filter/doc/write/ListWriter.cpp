#include "write/filter/doc/write/ListWriter.h"

namespace qro_write_filter {

void ListWriter::Write() {}

}  // namespace qro_write_filter
