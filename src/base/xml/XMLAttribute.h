#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace qro_xml {

// One attribute of a start tag. The prefix stands as written and is empty when there is none.
class XMLAttribute {
public:
    virtual ~XMLAttribute() = default;

    // The value of the attribute of this local name; null when there is none.
    static const std::u16string* FindValue(const std::vector<XMLAttribute*>& attributes,
                                           std::u16string_view name) {
        for (const XMLAttribute* attribute : attributes) {
            if (attribute->localName == name)
                return &attribute->value;
        }
        return nullptr;
    }

    std::u16string prefix;
    std::u16string localName;
    std::u16string value;
};

// The attributes of an element, in document order. The parser owns them.
using XMLAttributes = std::vector<XMLAttribute*>;

} // namespace qro_xml
