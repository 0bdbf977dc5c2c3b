#pragma once

#include <string>

#include "write/model/fields/FieldInstruction.h"

namespace qro_write {

// Where a link leads. What its instruction doesn't say is empty.
struct HyperlinkTarget {
    // Another document or a page of the web.
    std::u16string address;
    // A bookmark there, or in this document.
    std::u16string location;
    std::u16string screenTip;
    std::u16string targetFrame;

    HyperlinkTarget() = default;
    HyperlinkTarget(const FieldArguments& arguments, const FieldSwitches& switches);

    // What a browser would open: the address when it is one, else the location behind a "#".
    static std::u16string MakeFullUrl(const std::u16string& address,
                                      const std::u16string& location);
};

}  // namespace qro_write
