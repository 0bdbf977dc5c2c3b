#pragma once

#include <functional>

#include "write/filter/doc/Sprm.h"
#include "write/filter/doc/records/STD.h"
#include "write/filter/doc/write/ParagraphPropertiesWriter.h"
#include "write/filter/doc/write/RunPropertiesWriter.h"
#include "write/filter/doc/write/TablePropertiesWriter.h"

namespace qro_write_filter {

class DocExportContext;

// Writes the style sheet.
class StyleSheetWriter {
public:
    explicit StyleSheetWriter(DocExportContext& context);

    // Gives all styles that the file holds their numbers. Comes before anything refers to them.
    void SetStyleNumbers();
    void Write();

private:
    // Text in a character style that only repeats a built-in one gets the built-in one.
    void JoinDoubles();
    // Of the style and those that it is based on.
    void AddStyleNumbers(int index);
    void WriteHeader(qro_base::ByteWriter& out) const;
    STD MakeDefinition(int index) const;
    Stdf::References GetReferences(const qro_write::Style& style, int index) const;

    PrlWriter MakeRunList(const qro_write::Style& style, bool withDefaults) const;
    PrlWriter MakeParagraphList(const qro_write::Style& style, bool withDefaults) const;
    PrlWriter MakeTableList(const qro_write::Style& style) const;

    // Appends what a table style sets for single regions of a table.
    using WriteRegion = std::function<void(const qro_write::TableStyleOverride&, PrlWriter&)>;
    void AddRegions(const qro_write::Style& style, Sprm sprm, const WriteRegion& write,
                    PrlWriter& list) const;

    DocExportContext& context_;
    const RunPropertiesWriter runs_;
    const ParagraphPropertiesWriter paragraphs_;
    const TablePropertiesWriter tables_;
};

}  // namespace qro_write_filter
