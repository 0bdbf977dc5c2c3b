#pragma once

#include <string>
#include <vector>

namespace qro_xml {

// One attribute of a start tag. The prefix stands as written and is empty when there is none.
class XMLAttribute {
public:
    virtual ~XMLAttribute() = default;

    std::u16string prefix;
    std::u16string localName;
    std::u16string value;
};

// The attributes of an element, in document order. The parser owns them.
using XMLAttributes = std::vector<XMLAttribute*>;

} // namespace qro_xml
