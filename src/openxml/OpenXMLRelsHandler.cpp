/*
 * Collects the entries of a relationships part while the base class parses it. Handle creates the
 * map and starts the parsing, which calls StartTag for the elements; that stores the target, the
 * kind and whether the target is an address, all under the same id. Afterwards the caller takes
 * the map and uses NamesPart to tell which targets it may resolve as parts.
 */
#include "openxml/OpenXMLRelsHandler.h"

namespace qro_filter_import_openxml {

using qro_xml::XMLAttribute;

namespace {

// Links are for the reader of the document, also where the package doesn't say that they lead out
// of it.
bool IsAddress(const std::u16string& target, const std::u16string& kind,
               const std::u16string* mode) {
    return (mode && *mode == u"External") || kind == u"hyperlink" ||
           target.find(u':') < target.find(u'/');
}

}  // namespace

OpenXMLRelsHandler::OpenXMLRelsHandler(qro_xml::XMLSource& source) : XMLSourceHandler(source) {}

void OpenXMLRelsHandler::StartTag(std::u16string&, std::u16string& localName,
                                  std::vector<XMLAttribute*>& attributes) {
    if (localName != TAG_RELATIONSHIP)
        return;
    const auto get = [&](std::u16string_view name) {
        const std::u16string* value = XMLAttribute::FindValue(attributes, name);
        return value ? *value : std::u16string();
    };
    const std::u16string id = get(u"Id");
    const std::u16string target = get(u"Target");
    const std::u16string type = get(u"Type");
    // Keeps what follows the last slash, so a type ending in "/relationships/header" gives
    // "header". Without a slash, npos + 1 wraps to 0 and the whole type is kept.
    const std::u16string kind = type.substr(type.rfind(u'/') + 1);
    (*relationships_)[id] = target;
    if (!kind.empty())
        kinds_[id] = kind;
    // When an id is repeated, the later target replaces the earlier one, so a mark left by the
    // earlier one has to go as well.
    if (IsAddress(target, kind, XMLAttribute::FindValue(attributes, u"TargetMode")))
        addresses_.insert(id);
    else
        addresses_.erase(id);
}

// The map has to exist before parsing starts, because StartTag writes to it without a check.
bool OpenXMLRelsHandler::Handle() {
    relationships_ = std::make_unique<RelationshipMap>();
    return XMLSourceHandler::Handle();
}

}  // namespace qro_filter_import_openxml
