#pragma once

#include <string>

namespace qro_xml {

// One attribute of a start tag. The prefix stands as written and is empty when there is none.
class XMLAttribute {
public:
    virtual ~XMLAttribute() = default;

    std::u16string prefix;
    std::u16string localName;
    std::u16string value;
};

} // namespace qro_xml
