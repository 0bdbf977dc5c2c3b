#pragma once

#include <cstdint>

#include "write/filter/doc/FIB.h"
#include "write/model/Forward.h"

namespace qro_write_filter {

class DocExportContext;

// Collects the marks of fields while the text is written, and writes a table for each part of it.
class FieldTables {
public:
    // The marks of a part come in their order. The position counts from the start of the part, and
    // the mark is one of Fld. The field must live until the tables are written.
    void AddMark(FIB::TEXT part, uint32_t position, uint8_t mark, const qro_write::Field& field);

    void Write(DocExportContext& context) const;
};

}  // namespace qro_write_filter
