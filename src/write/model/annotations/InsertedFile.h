#pragma once

#include <string>

namespace qro_write {

// A file whose text other programs show at a place of the document: a whole document or web page.
struct InsertedFile {
    // Where it lies; empty for one in the document itself.
    std::u16string address;

    std::string content;
    std::string contentType;
    std::string extension;  // without a dot
};

}  // namespace qro_write
