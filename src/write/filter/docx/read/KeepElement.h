#pragma once

#include "base/characters/Utf8.h"
#include "write/filter/docx/read/DocxAttributes.h"
#include "write/model/KeptElement.h"

namespace qro_write_filter {

inline void KeepElement(int depth, const std::u16string& localName, const XMLAttributes& attributes,
                        qro_write::KeptElements& elements) {
    qro_write::KeptElement element{depth, qro_base::ToUtf8(localName), {}};
    for (const qro_xml::XMLAttribute* attribute : attributes)
        element.attributes.emplace_back(qro_base::ToUtf8(attribute->localName), attribute->value);
    elements.push_back(std::move(element));
}

}  // namespace qro_write_filter
