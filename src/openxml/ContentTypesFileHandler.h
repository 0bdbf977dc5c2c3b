#pragma once

#include <string>

#include "base/xml/XMLSourceHandler.h"

namespace qro_write_filter {

class ContentTypes;

// Reads the content types that a package gives to its parts.
class ContentTypesFileHandler final : public qro_xml::XMLSourceHandler {
public:
    ContentTypesFileHandler(qro_xml::XMLSource& source, ContentTypes& contentTypes);

    void StartTag(std::u16string& prefix, std::u16string& localName,
                  qro_xml::XMLAttributes& attributes) override;
    void EndTag(std::u16string&, std::u16string&) override {}
    void Text(std::u16string&) override {}

private:
    ContentTypes& contentTypes_;
};

}  // namespace qro_write_filter
