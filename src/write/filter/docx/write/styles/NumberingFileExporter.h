#pragma once

#include <map>

#include "write/filter/docx/write/DocxFileExporter.h"

namespace qro_text {
class NumberingFormat;
}
namespace qro_write {
class NumberingDef;
class NumberingIns;
class NumberingManager;
}  // namespace qro_write
namespace qro_xml {
class XMLWriter;
}

namespace qro_write_filter {

class FormatFileExporter;
class StyleIds;

// Writes lists. Those that share a definition continue each other, in files as well.
class NumberingFileExporter final : public DocxFileExporter {
public:
    // From the indices of the lists to their ids.
    using ListIds = std::map<int, int>;

    NumberingFileExporter(const qro_write::NumberingManager& numbering, const ListIds& listIds,
                          const StyleIds& styleIds, FormatFileExporter& formats,
                          qro_xml::XMLWriter& xml);

    void InitNamespace() override;
    void ExportPart() override;
    void StartDocument() override;
    void EndDocument() override;

private:
    void ExportNumberingDef(const qro_write::NumberingDef& definition, int id);
    void ExportNumberingLevel(const qro_text::NumberingFormat& format, int level, int listType);
    void ExportNumberingIns(const qro_write::NumberingIns& list, int id, int definitionId);

    const qro_write::NumberingManager& numbering_;
    const ListIds& listIds_;
    const StyleIds& styleIds_;
    FormatFileExporter& formats_;
    qro_xml::XMLWriter& xml_;
};

}  // namespace qro_write_filter
