#pragma once

#include <string>

namespace qro_common {

// What the host is told about a link, or about the place where one could be made.
struct HyperlinkInfo {
    enum Type : int {
        NONE = 0,
        ADDRESS = 1,
        LOCATION = 2,  // a bookmark of the document
        PAGE = 3,      // the same, when its page is known
        OBJECT = 4     // an embedded object, in a file
    };

    virtual ~HyperlinkInfo() = default;

    Type type = NONE;
    std::u16string data;     // where it leads
    std::u16string tooltip;  // the host makes its own
    std::u16string text;     // what the document shows; empty when that is an equation
    bool isSingle = true;    // among the selected ones
    bool inSelection = false;
    bool valid = false;          // it can be followed, or made here
    bool resultComplex = false;  // it shows more than text
};

}  // namespace qro_common
