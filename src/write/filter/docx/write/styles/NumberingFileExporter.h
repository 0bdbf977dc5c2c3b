#pragma once

#include "write/filter/docx/write/DocxFileExporter.h"

namespace qro_drawing {
class Shape;
}
namespace qro_text {
class NumberingFormat;
}
namespace qro_write {
class Document;
class DrawingGroupContainer;
class NumberingDef;
class NumberingIns;
class NumberingManager;
}  // namespace qro_write
namespace qro_xml {
class XMLWriter;
}

namespace qro_write_filter {

class DocxExportContext;
class FormatFileExporter;
class StyleIds;

// Writes lists. Those that share a definition continue each other, in files as well.
class NumberingFileExporter final : public DocxFileExporter {
public:
    NumberingFileExporter(const qro_write::Document& document, const DocxExportContext& context,
                          const StyleIds& styleIds, FormatFileExporter& formats,
                          qro_xml::XMLWriter& xml);

    void InitNamespace() override;
    void ExportPart() override;
    void StartDocument() override;
    void EndDocument() override;

private:
    // The picture of a bullet; null when there is none.
    const qro_drawing::Shape* FindPicture(int bullet) const;
    void ExportPictureBullet(unsigned int id, const qro_drawing::Shape& picture);
    void ExportNumberingDef(const qro_write::NumberingDef& definition, int id);
    void ExportNumberingLevel(const qro_text::NumberingFormat& format, int level, int listType);
    void ExportNumberFormat(const qro_text::NumberingFormat& format);
    void ExportNumberingIns(const qro_write::NumberingIns& list, int id, int definitionId);

    const qro_write::NumberingManager& numbering_;
    const qro_write::DrawingGroupContainer& drawings_;
    const DocxExportContext& context_;
    const StyleIds& styleIds_;
    FormatFileExporter& formats_;
    qro_xml::XMLWriter& xml_;
};

}  // namespace qro_write_filter
