#pragma once

#include <memory>
#include <set>
#include <string>
#include <utility>

#include "base/xml/XMLSourceHandler.h"
#include "openxml/RelationshipMap.h"

namespace qro_filter_import_openxml {

// Reads the relationships part of one part of a package.
class OpenXMLRelsHandler final : public qro_xml::XMLSourceHandler {
public:
    static constexpr const char16_t* TAG_RELATIONSHIP = u"Relationship";

    explicit OpenXMLRelsHandler(qro_xml::XMLSource& source);

    void StartTag(std::u16string& prefix, std::u16string& localName,
                  std::vector<qro_xml::XMLAttribute*>& attributes) override;
    void EndTag(std::u16string&, std::u16string&) override {}
    void Text(std::u16string&) override {}
    bool Handle() override;

    // What Handle has read; null before it.
    std::unique_ptr<RelationshipMap> TakeRelationships() { return std::move(relationships_); }
    const RelationshipKinds& GetKinds() const { return kinds_; }
    // Whether the target names a part of the package, and not an address outside of it.
    bool NamesPart(const std::u16string& id) const { return !addresses_.contains(id); }

private:
    std::unique_ptr<RelationshipMap> relationships_;
    RelationshipKinds kinds_;
    std::set<std::u16string> addresses_;  // their ids
};

}  // namespace qro_filter_import_openxml
