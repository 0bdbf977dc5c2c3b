/*
 * Keeps what a reader needs between events: the namespace declarations, the current element's
 * vocabulary and the ids of attribute names. Declarations must come before EnterElement, which
 * opens their level and then looks up the element's own prefix.
 */
#include "base/xml/XMLHandler.h"

namespace qro_xml {

XMLHandler::XMLHandler() : attributeIds_(101) {}

XMLHandler::~XMLHandler() = default;

// A namespace ends at its first zero unit.
void XMLHandler::PutNamespace(const std::u16string& prefix, const std::u16string& uri) {
    namespaces_.Declare(prefix, uri.c_str());
}

void XMLHandler::PutNamespace(const std::u16string& uri) {
    // Goes through the virtual overload, so an override sees default declarations too.
    PutNamespace(std::u16string(), uri);
}

void XMLHandler::EnterElement(std::u16string_view prefix) {
    namespaces_.Enter();
    ReturnToElement(prefix);
}

int XMLHandler::GetAttrId(const std::u16string& name) const {
    return attributeIds_.GetValue(name);
}

bool XMLHandler::PutAttrId(const std::u16string& name, int id) {
    attributeIds_.Insert(name, id);
    return true;
}

std::u16string* convertDirectorySeparators(const std::u16string& text) {
    if (text.find(u'\\') == std::u16string::npos) {
        return nullptr;
    }
    auto* result = new std::u16string;
    for (char16_t unit : text) {
        // Three units a\b become the four units a\\b.
        result->append(unit == u'\\' ? 2 : 1, unit);
    }
    return result;
}

} // namespace qro_xml
