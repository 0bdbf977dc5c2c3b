#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "base/xml/XMLHandler.h"
#include "write/filter/doc/PropertySetWriter.h"

namespace qro_write_filter {

// Takes the properties that people named from the part of a DOCX file that has them. Those of kinds
// that a DOC file can't have are left out.
class NamedPropertiesReader final : public qro_xml::XMLHandler {
public:
    explicit NamedPropertiesReader(PropertySetWriter& set) : set_(set) {}

    // False when there are none.
    bool Read(std::string_view part);

    void StartDocument() override {}
    void EndDocument() override {}
    void StartTag(std::u16string& prefix, std::u16string& localName,
                  std::vector<qro_xml::XMLAttribute*>& attributes) override;
    void EndTag(std::u16string& prefix, std::u16string& localName) override;
    void Text(std::u16string& text) override { text_ += text; }

private:
    // False for a value of another kind.
    bool AddValue(uint32_t id, std::u16string_view kind);

    PropertySetWriter& set_;
    std::u16string name_;  // of the open property; empty outside, and when it has its value
    std::u16string text_;
    std::vector<std::pair<uint32_t, std::string>> names_;
};

}  // namespace qro_write_filter
