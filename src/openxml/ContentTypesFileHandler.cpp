/*
 * Passes the declarations in a content types stream on to a ContentTypes, tag by tag, with no
 * state between tags.
 */
#include "openxml/ContentTypesFileHandler.h"

#include "openxml/ContentTypes.h"

namespace qro_write_filter {

using qro_xml::XMLAttribute;

// Only a reference is kept, so the ContentTypes has to outlive the handler.
ContentTypesFileHandler::ContentTypesFileHandler(qro_xml::XMLSource& source,
                                                 ContentTypes& contentTypes)
    : XMLSourceHandler(source), contentTypes_(contentTypes) {}

void ContentTypesFileHandler::StartTag(std::u16string&, std::u16string& localName,
                                       qro_xml::XMLAttributes& attributes) {
    const std::u16string* contentType = XMLAttribute::FindValue(attributes, u"ContentType");
    const std::u16string* partName = XMLAttribute::FindValue(attributes, u"PartName");
    const std::u16string* extension = XMLAttribute::FindValue(attributes, u"Extension");
    // Tags without a type, or without the name or extension that belongs to them, are passed over
    // without an error.
    if (!contentType)
        return;
    if (localName == u"Override" && partName)
        contentTypes_.AddPartName(*contentType, *partName);
    else if (localName == u"Default" && extension)
        contentTypes_.AddExtension(*contentType, *extension);
}

}  // namespace qro_write_filter
