/*
 * Records elements as a flat list in document order, in which a depth takes the place of the tree.
 * Open starts a record at depth 0, and from then on Start and End answer true until the matching
 * end tag has come, which tells the caller to leave those tags to the keeper.
 */
#pragma once

#include <string>
#include <utility>

#include "base/characters/Utf8.h"
#include "base/xml/XMLVocabulary.h"
#include "write/filter/docx/read/DocxAttributes.h"
#include "write/model/KeptElement.h"

namespace qro_write_filter {

inline void KeepElement(int depth, const std::u16string& localName, const XMLAttributes& attributes,
                        qro_write::KeptElements& elements) {
    // Names become UTF-8, while values stay as they are.
    qro_write::KeptElement element{depth, qro_base::ToUtf8(localName), {}};
    for (const qro_xml::XMLAttribute* attribute : attributes)
        element.attributes.emplace_back(qro_base::ToUtf8(attribute->localName), attribute->value);
    elements.push_back(std::move(element));
}

// Keeps elements with all that is in them. While one is open, it takes what the part holds.
class ElementKeeper {
public:
    void Open(const std::u16string& localName, const XMLAttributes& attributes) {
        KeepElement(0, localName, attributes, elements_);
        depth_ = 1;
    }
    // False when no element is open.
    bool Start(qro_xml::XMLVocabulary vocabulary, const std::u16string& localName,
               const XMLAttributes& attributes) {
        if (depth_ == 0)
            return false;
        // Elements of other vocabularies aren't recorded, but they still count below, because
        // their end tags will come to End too.
        if (vocabulary == qro_xml::XMLVocabulary::WORDPROCESSINGML)
            KeepElement(depth_, localName, attributes, elements_);
        ++depth_;
        return true;
    }
    bool End() {
        if (depth_ == 0)
            return false;
        // With one child, depth_ goes 1, 2, 1, 0; the last step is the end tag of the opened
        // element itself.
        --depth_;
        return true;
    }
    const qro_write::KeptElements& GetElements() const { return elements_; }

private:
    qro_write::KeptElements elements_;
    int depth_ = 0;
};

}  // namespace qro_write_filter
