#pragma once

#include <string>
#include <vector>

namespace qro_write {

// Parts of a DOCX package that say nothing to this engine, as bytes. They are saved as they were
// read, because other programs and templates rely on them.
struct KeptParts {
    // XML data that belongs to the document, such as the sources of its citations.
    struct Data {
        std::string content;
        std::string properties;  // empty when there are none
    };
    std::vector<Data> data;
    std::string customProperties;  // those that the user named; empty when there are none
};

}  // namespace qro_write
