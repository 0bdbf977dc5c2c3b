#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "write/filter/html/names/CssNames.h"

namespace qro_write_filter {

struct CssDeclaration {
    CssProperty property;
    std::u16string value;  // without blanks around it
};

using CssDeclarations = std::vector<CssDeclaration>;

// The element and the class that a rule is for. Either may be empty.
struct CssSelector {
    std::u16string element;  // in lower case
    std::u16string className;

    bool operator==(const CssSelector&) const = default;
};

struct CssRule {
    // Those that mean more than an element and a class are left out.
    std::vector<CssSelector> selectors;
    CssDeclarations declarations;
};

// Splits style sheets and the texts of "style" attributes. What it doesn't understand is skipped,
// as CSS wants it, and so are comments and at-rules.
class CssReader {
public:
    static std::vector<CssRule> ReadStyleSheet(std::u16string_view text);
    // Only the properties that mean something here.
    static CssDeclarations ReadDeclarations(std::u16string_view text);
    // The name as it stands in a "class" attribute, where blanks would end it.
    static std::u16string ReadClassName(std::u16string_view attribute);
};

}  // namespace qro_write_filter
