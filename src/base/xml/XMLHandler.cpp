#include "base/xml/XMLHandler.h"

namespace qro_xml {

namespace {

// A namespace name ends at its first zero unit.
std::u16string UpToZero(const std::u16string& text) {
    return text.substr(0, text.find(u'\0'));
}

} // namespace

XMLHandler::XMLHandler() : attributeIds_(101) {}

XMLHandler::~XMLHandler() = default;

void XMLHandler::PutNamespace(const std::u16string& prefix, const std::u16string& uri) {
    namespaces_[prefix] = UpToZero(uri);
}

void XMLHandler::PutNamespace(const std::u16string& uri) {
    defaultNamespace_ = UpToZero(uri);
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
        result->append(unit == u'\\' ? 2 : 1, unit);
    }
    return result;
}

} // namespace qro_xml
