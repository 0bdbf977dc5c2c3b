#pragma once

#include "base/xml/XMLSourceHandler.h"
#include "write/filter/docx/read/DocxElementTable.h"

namespace qro_write {
class Document;
}

namespace qro_write_filter {

class DocxFilterContext;

// Reads which comments answer which, and which are settled. The comments have been read before.
class CommentThreadHandler final : public qro_xml::XMLSourceHandler {
public:
    CommentThreadHandler(qro_xml::XMLSource& source, qro_write::Document& document,
                         DocxFilterContext& context);

    void StartTag(std::u16string& prefix, std::u16string& localName,
                  XMLAttributes& attributes) override;
    void EndTag(std::u16string&, std::u16string&) override {}
    void Text(std::u16string&) override {}

private:
    DocxFilterContext& context_;
};

}  // namespace qro_write_filter
