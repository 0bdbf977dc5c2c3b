/*
 * Translates between signed font indexes, where a negative one means no font, and the optional
 * values that fontIndexes_ holds. Write puts the type byte before the values, while Read expects
 * it to be consumed already.
 */
#include "fonts/SingleDefaultFontRange.h"

#include "base/io/OutputStream.h"

namespace qro_common {

void SingleDefaultFontRange::Set(unsigned int codePoint, short fontIndex) {
    if (fontIndex >= 0)
        fontIndexes_.Set(codePoint, static_cast<unsigned short>(fontIndex));
}

short SingleDefaultFontRange::Get(unsigned int codePoint) const {
    return static_cast<short>(fontIndexes_.Get(codePoint).value_or(-1));
}

void SingleDefaultFontRange::ReplaceFontIndexes(const std::vector<int>& replacements) {
    for (int offset = 0; offset < fontIndexes_.GetSize(); ++offset) {
        // An empty place gets an index just past the replacements and so fails the test below.
        // With replacements {4, 0}, index 0 becomes 4, 1 becomes 0 and 2 stays.
        const size_t fontIndex = fontIndexes_.GetAt(offset).value_or(replacements.size());
        if (fontIndex < replacements.size())
            fontIndexes_.Set(fontIndexes_.GetFirst() + offset,
                             static_cast<unsigned short>(replacements[fontIndex]));
    }
}

bool SingleDefaultFontRange::Read(qro_base::InputStream& stream) {
    return fontIndexes_.Read(stream);
}

bool SingleDefaultFontRange::Write(qro_base::OutputStream& stream) const {
    return stream.Write(static_cast<char>(SINGLE)) && fontIndexes_.Write(stream);
}

}  // namespace qro_common
