#pragma once

namespace qro_common {

// Classifies code points into Unicode subsets: the numbers of the Unicode-range bits by which the
// OS/2 table of a font declares its coverage.
class FontUSBType {
public:
    static constexpr unsigned char SUBSET_COUNT = 128;
    static constexpr unsigned char SURROGATES = 57;
    static constexpr unsigned char NONE = 255;

    // A subset and the Unicode block of it that holds a code point.
    class CodePointUSBInfo {
    public:
        unsigned char subset = NONE;
        signed char blockIndex = -1;  // -1 in a subset of one block
        int first = -1;
        int last = -1;
        int blockCount = 0;  // 0 for a subset of one block
    };

    // NONE when the code point lies in no known block.
    static unsigned char GetUSBType(unsigned int codePoint);

    // The first code point of a subset, -1 for one without any.
    static int GetFirstCodePoint(int subset);

    // Without a subset, only the subset field is set.
    static void GetCodePointUSBInfo(unsigned int codePoint, CodePointUSBInfo& info);

    // Whether fonts are described character by character in this subset.
    static bool IsMeasured(unsigned char subset) {
        return subset < SUBSET_COUNT && subset != SURROGATES;
    }
};

}  // namespace qro_common
