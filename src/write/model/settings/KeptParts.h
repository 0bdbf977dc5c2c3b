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

    // A font that travels with the document, so that others see it as its author did.
    struct Font {
        std::string name;
        std::string element;  // tells which of its faces this is, such as "embedBold"
        std::u16string key;   // with which the content is disguised
        bool subsetted = false;
        std::string content;
    };
    std::vector<Font> fonts;

    // The document's building blocks, such as the prompts of its content controls, and all that
    // they refer to. The first part is the one that the document names.
    struct Block {
        std::string name;  // in the package
        std::string contentType;
        std::string content;
        std::string relationships;  // empty when there are none
    };
    std::vector<Block> blocks;

    std::string customProperties;  // those that the user named; empty when there are none
};

}  // namespace qro_write
