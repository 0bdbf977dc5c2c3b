#pragma once

#include <set>
#include <string>
#include <utility>
#include <vector>

#include "base/xml/XMLSourceHandler.h"

namespace qro_xml {
class XMLWriter;
}

namespace qro_host {

// Copies a chart part for another package. Of the parts that it refers to only the workbook comes
// along: elements that need others, such as pictures, are left out.
class ChartPartCopier final : public qro_xml::XMLSourceHandler {
public:
    // The workbook gets a new relationship id; with an empty one it is left out as well.
    ChartPartCopier(qro_xml::XMLSource& source, std::string workbookId, qro_xml::XMLWriter& xml)
        : XMLSourceHandler(source), workbookId_(std::move(workbookId)), xml_(xml) {}

    void PutNamespace(const std::u16string& prefix, const std::u16string& uri) override;
    void StartDocument() override;
    void EndDocument() override;
    void StartTag(std::u16string& prefix, std::u16string& localName,
                  qro_xml::XMLAttributes& attributes) override;
    void EndTag(std::u16string& prefix, std::u16string& localName) override;
    void Text(std::u16string& text) override;

private:
    const std::string workbookId_;
    qro_xml::XMLWriter& xml_;
    std::vector<std::pair<std::u16string, std::u16string>> declarations_;  // of the next element
    std::set<std::u16string> relationshipPrefixes_;
    int skipDepth_ = 0;
};

}  // namespace qro_host
