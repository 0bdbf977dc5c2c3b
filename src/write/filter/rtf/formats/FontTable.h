#pragma once

#include <map>

namespace qro_write_filter {

// The fonts of the document, by their numbers in the file.
class FontTable {
public:
    struct Font {
        int index = -1;   // in the font manager
        int charset = 1;  // of \fcharset; TextDecoder::DEFAULT_CHARSET when it names none
    };

    // The last font of a number counts.
    void Add(int number, Font font) { fonts_.insert_or_assign(number, font); }

    // Null for an unknown number.
    const Font* Find(int number) const {
        const auto found = fonts_.find(number);
        return found != fonts_.end() ? &found->second : nullptr;
    }
    // -1 for an unknown number.
    int GetIndex(int number) const {
        const Font* font = Find(number);
        return font ? font->index : -1;
    }

private:
    std::map<int, Font> fonts_;
};

}  // namespace qro_write_filter
