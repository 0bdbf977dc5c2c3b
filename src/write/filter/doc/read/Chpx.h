#pragma once

#include <cstdint>
#include <optional>
#include <span>

#include "text/formats/RunFormat.h"

namespace qro_write {
class Document;
}

namespace qro_write_filter {

struct PropertyStorage;

// What a list of character properties says.
struct CharacterProperties {
    struct Symbol {
        int runFontsIndex = -1;
        char16_t character = 0;
    };

    // The formats that it refers to stand in the document's pools; it doesn't yet.
    qro_text::RunFormat format;

    // The text was deleted with revisions on. Nothing behind that was read.
    bool deleted = false;
    // The characters are marks of something else: a picture, a note, a field.
    bool special = false;
    std::optional<Symbol> symbol;
    // Where in the Data stream the picture stands, or the data of a form field.
    std::optional<uint32_t> pictureLocation;
    bool ole2 = false;
    bool object = false;
    bool data = false;
    // Of a line break: a code of LineBreakNode.
    int breakClear = 0;
    // The picture that a list has for bullets, as a place among the file's bullet pictures.
    std::optional<uint32_t> bulletPicture;
    uint16_t bulletPictureFlags = 0;
};

// Decodes lists of character properties.
class Chpx {
public:
    // Some properties say "as in the style": those of the document's style with this index, -1 for
    // none.
    Chpx(qro_write::Document& document, PropertyStorage& storage, int styleIndex);

    // An empty list gives empty properties.
    CharacterProperties Decode(std::span<const uint8_t> grpprl) const;

private:
    qro_write::Document& document_;
    PropertyStorage& storage_;
    qro_text::RunFormat styleFormat_;
};

}  // namespace qro_write_filter
