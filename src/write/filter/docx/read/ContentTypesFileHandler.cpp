/*
 * Fills the map of content types to part names while the XML source is parsed, one Override
 * element at a time.
 */
#include "write/filter/docx/read/ContentTypesFileHandler.h"

#include "write/filter/docx/read/ContentTypes.h"

namespace qro_write_filter {

ContentTypesFileHandler::ContentTypesFileHandler(qro_xml::XMLSource& source,
                                                 ContentTypes& contentTypes)
    : XMLSourceHandler(source), contentTypes_(contentTypes) {}

void ContentTypesFileHandler::StartTag(std::u16string&, std::u16string& localName,
                                       XMLAttributes& attributes) {
    if (localName != u"Override")
        return;
    const std::u16string* partName = FindValue(attributes, u"PartName");
    const std::u16string* contentType = FindValue(attributes, u"ContentType");
    // An entry needs both attributes; the map is keyed by type, so parts that share one are listed
    // together.
    if (partName && contentType)
        contentTypes_.AddPartName(*contentType, *partName);
}

}  // namespace qro_write_filter
