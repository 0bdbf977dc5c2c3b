#pragma once

#include <string_view>
#include <vector>

#include "write/filter/docx/read/DocxAttributes.h"

namespace qro_xml {
class XMLHandler;
}

namespace qro_write_filter {

// Of alternate contents the first choice that is understood is read, else the fallback.
class AlternateContent {
public:
    // False for an element that is to be skipped with all that is in it. The handler tells what the
    // prefixes stand for that a choice requires.
    bool Start(const qro_xml::XMLHandler& handler, std::u16string_view localName,
               const XMLAttributes& attributes);
    void End(std::u16string_view localName);

private:
    // One entry for each that is open: whether a choice has been read.
    std::vector<bool> hasRead_;
};

}  // namespace qro_write_filter
