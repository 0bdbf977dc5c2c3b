#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <vector>

#include "write/filter/doc/FIB.h"
#include "write/filter/doc/records/Fld.h"
#include "write/filter/doc/write/PlcWriter.h"
#include "write/model/Forward.h"

namespace qro_write_filter {

class DocExportContext;

// Collects the marks of fields while the text is written, and writes a table for each part of it.
class FieldTables {
public:
    // The bookmarks that conditions may ask for, null without any.
    explicit FieldTables(const qro_write::BookmarkManager* bookmarks) : bookmarks_(bookmarks) {}

    // The marks of a part come in their order. The position counts from the start of the part, and
    // the mark is one of Fld.
    void AddMark(FIB::TEXT part, uint32_t position, uint8_t mark, const qro_write::Field& field);

    void Write(DocExportContext& context) const;

private:
    struct OpenField {
        const qro_write::Field* field;
        size_t begin;  // its mark
        bool hasSeparator = false;
        bool hasInnerInstruction = false;
    };
    struct Part {
        PlcWriter<Fld> marks;
        uint32_t lastPosition = 0;
        std::vector<OpenField> openFields;  // the innermost one last
    };

    static void BeginInnerField(Part& part);

    const qro_write::BookmarkManager* const bookmarks_;
    std::array<Part, FIB::TEXT_COUNT> parts_;
};

}  // namespace qro_write_filter
