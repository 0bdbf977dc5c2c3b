#pragma once

#include <optional>
#include <string>

#include "write/model/fields/FieldInstruction.h"

namespace qro_write {

// What the instruction of a link says. The rest is empty.
struct HyperlinkTarget {
    // Another document or a page of the web.
    std::u16string address = {};
    // A bookmark there, or in this document.
    std::u16string location = {};
    // Without one, readers see where the link leads; an empty one is wanted that way.
    std::optional<std::u16string> screenTip = {};
    std::u16string targetFrame = {};
    FieldSwitches others = {};

    static HyperlinkTarget Read(const FieldArguments& arguments, const FieldSwitches& switches);
    std::u16string MakeInstruction() const;

    bool IsEmpty() const { return address.empty() && location.empty(); }
    // The address, or the location in this document.
    const std::u16string& GetName() const { return address.empty() ? location : address; }

    // What a browser would open: the address when it is one, else the location behind a "#".
    static std::u16string MakeFullUrl(const std::u16string& address,
                                      const std::u16string& location);
};

}  // namespace qro_write
