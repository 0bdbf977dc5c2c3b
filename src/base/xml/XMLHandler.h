#pragma once

#include "base/AKHashMap.h"
#include "base/NonCopyable.h"
#include "base/xml/XMLAttribute.h"
#include "base/xml/XMLNamespaces.h"

#include <string>
#include <string_view>
#include <vector>

namespace qro_xml {

// Receives the events of the XML parser, and turns attribute names into ids for the reader that
// derives from it.
class XMLHandler : public qro_base::NonCopyable {
public:
    XMLHandler();
    ~XMLHandler() override;

    virtual void StartDocument() = 0;
    virtual void EndDocument() = 0;

    // The prefix stands as written. The parser deletes the attributes after the call: a handler
    // that keeps one leaves a null pointer in its place.
    virtual void StartTag(std::u16string& prefix, std::u16string& localName,
                          std::vector<XMLAttribute*>& attributes) = 0;
    virtual void EndTag(std::u16string& prefix, std::u16string& localName) = 0;
    virtual void Text(std::u16string& text) = 0;

    // What the element belongs to whose tag is being reported.
    XMLVocabulary GetVocabulary() const { return vocabulary_; }
    // What a prefix stands for in that element.
    XMLVocabulary FindVocabulary(std::u16string_view prefix) const {
        return namespaces_.Find(prefix);
    }
    // The namespace that it is declared for there, empty without a declaration.
    std::u16string_view FindNamespace(std::u16string_view prefix) const {
        return namespaces_.FindUri(prefix);
    }

    // For the parser: the declarations of the element that comes next, with a prefix or without.
    virtual void PutNamespace(const std::u16string& prefix, const std::u16string& uri);
    void PutNamespace(const std::u16string& uri);
    // Before its start tag, before its end tag, and behind that.
    void EnterElement(std::u16string_view prefix);
    void ReturnToElement(std::u16string_view prefix) { vocabulary_ = namespaces_.Find(prefix); }
    void LeaveElement() { namespaces_.Leave(); }

    // The id registered for an attribute's local name; 0 for an unknown name, so number from 1.
    int GetAttrId(const std::u16string& name) const;
    bool PutAttrId(const std::u16string& name, int id);

private:
    qro_base::AKHashMap<char16_t, int> attributeIds_;
    XMLNamespaces namespaces_;
    XMLVocabulary vocabulary_ = XMLVocabulary::UNKNOWN;
};

// The text with every backslash doubled, owned by the caller; null when it holds none.
std::u16string* convertDirectorySeparators(const std::u16string& text);

} // namespace qro_xml
