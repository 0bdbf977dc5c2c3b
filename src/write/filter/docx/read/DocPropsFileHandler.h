#pragma once

#include <string>

#include "base/xml/XMLSourceHandler.h"
#include "write/filter/docx/read/DocxElementTable.h"

namespace qro_write {
class Document;
class DocumentSummaryProperties;
}  // namespace qro_write

namespace qro_write_filter {

class DocxFilterContext;

// Reads what a document says about itself: its title, authors, dates and the like. They stand in
// two parts, and no name in both.
class DocPropsFileHandler final : public qro_xml::XMLSourceHandler {
public:
    DocPropsFileHandler(qro_xml::XMLSource& source, qro_write::Document& document,
                        DocxFilterContext& context);

    void StartTag(std::u16string& prefix, std::u16string& localName,
                  XMLAttributes& attributes) override;
    void EndTag(std::u16string& prefix, std::u16string& localName) override;
    void Text(std::u16string& text) override;

protected:
    QRO_DOCX_END(Title);
    QRO_DOCX_END(Subject);
    QRO_DOCX_END(Creator);
    QRO_DOCX_END(Keywords);
    QRO_DOCX_END(Description);
    QRO_DOCX_END(LastModifiedBy);
    QRO_DOCX_END(Created);
    QRO_DOCX_END(Modified);
    QRO_DOCX_END(LastPrinted);
    QRO_DOCX_END(Category);
    QRO_DOCX_END(Revision);
    QRO_DOCX_END(TotalTime);
    QRO_DOCX_END(Company);
    QRO_DOCX_END(Manager);
    QRO_DOCX_END(HyperlinkBase);
    template <auto Set>
    void EndText(std::u16string& prefix, std::u16string& localName);

private:
    DocxElementTable<DocPropsFileHandler> elements_;
    qro_write::DocumentSummaryProperties& properties_;
    std::u16string text_;  // of the element being read
};

}  // namespace qro_write_filter
