#include "write/filter/doc/write/TablePropertiesWriter.h"

namespace qro_write_filter {

void TablePropertiesWriter::Write(const TableRowFormats&, PrlWriter&) const {}

void TablePropertiesWriter::WriteStyle(const qro_write::TableFormat*, const qro_write::RowFormat*,
                                       const qro_write::CellFormat*, PrlWriter&) const {}

}  // namespace qro_write_filter
