#pragma once

#include "write/filter/docx/write/DocxFileExporter.h"

namespace qro_write {
class CommentManager;
}
namespace qro_xml {
class XMLWriter;
}

namespace qro_write_filter {

// Writes which comments answer which, and which are settled.
class CommentThreadFileExporter final : public DocxFileExporter {
public:
    CommentThreadFileExporter(const qro_write::CommentManager& comments, qro_xml::XMLWriter& xml)
        : comments_(comments), xml_(xml) {}

    // Whether the document has such comments.
    static bool IsNeeded(const qro_write::CommentManager& comments);

    void InitNamespace() override;
    void StartDocument() override;
    void ExportPart() override;
    void EndDocument() override;

private:
    const qro_write::CommentManager& comments_;
    qro_xml::XMLWriter& xml_;
};

}  // namespace qro_write_filter
