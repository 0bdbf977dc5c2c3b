#pragma once

#include "write/filter/docx/read/story/ContentFileHandler.h"

namespace qro_write_filter {

// Reads one header or footer into a story of its own.
class HeaderFooterFileHandler final : public ContentFileHandler {
public:
    HeaderFooterFileHandler(qro_base::ZipFile& package, qro_xml::XMLSource& source,
                            RelationshipMap* relationships, qro_write::Document& document,
                            DocxFilterContext& context);

    // -1 when the part has neither a paragraph nor a table.
    int getStoryId() const { return storyId_; }

protected:
    QRO_DOCX_START(Hdr);
    QRO_DOCX_END(Hdr);
    QRO_DOCX_START(Ftr);
    QRO_DOCX_END(Ftr);

private:
    void StartPart(int storyType);
    void EndPart(int storyType);

    int storyId_ = -1;
};

}  // namespace qro_write_filter
