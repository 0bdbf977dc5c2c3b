#pragma once

#include <vector>

#include "fonts/DefaultFontRange.h"
#include "fonts/SubsetRanges.h"

namespace qro_common {

// Names an installed font that can draw a code point when no better one can.
class DefaultFontInfo {
public:
    void RemoveAll() { ranges_.RemoveAll(); }

    // Subsets run from 0 to 127; any other throws std::out_of_range. Set takes ownership.
    void SetDefaultFontRange(unsigned char subset, DefaultFontRange* range) {
        ranges_.Set(subset, range);
    }
    DefaultFontRange* GetDefaultFontRange(unsigned char subset) const {
        return ranges_.Get(subset);
    }

    // Records that the font can draw the code point, in place of any font recorded before.
    void SetFontIndex(unsigned int codePoint, int fontIndex);
    // -1 when no font is known.
    int GetFontIndex(unsigned int codePoint) const;

    // Puts replacements[i] in place of every font index i.
    void ReplaceFontIndexes(const std::vector<int>& replacements);

    // False when every subset is empty, or, with nothing kept, when the data is cut short or
    // impossible.
    bool Read(qro_base::InputStream& stream);
    bool Write(qro_base::OutputStream& stream) const;

private:
    SubsetRanges<DefaultFontRange> ranges_;
};

}  // namespace qro_common
