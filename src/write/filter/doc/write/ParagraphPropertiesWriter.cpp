#include "write/filter/doc/write/ParagraphPropertiesWriter.h"

namespace qro_write_filter {

uint16_t ParagraphPropertiesWriter::GetStyle(const qro_text::ParagraphFormat&) const {
    return 0;
}

void ParagraphPropertiesWriter::Write(const qro_text::ParagraphFormat&, PrlWriter&) const {}

}  // namespace qro_write_filter
