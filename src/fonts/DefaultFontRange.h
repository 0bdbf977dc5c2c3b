#pragma once

#include <vector>

namespace qro_base {
class InputStream;
class OutputStream;
}  // namespace qro_base

namespace qro_common {

// The fonts of last resort for one Unicode subset, or for one block of it.
class DefaultFontRange {
public:
    // Stored as the first byte of a range.
    enum Type : unsigned char { NONE = 0, SINGLE = 1, MULTI = 2 };

    virtual ~DefaultFontRange() = default;

    virtual Type GetType() const = 0;
    // The font index for the code point, -1 for none.
    virtual short Get(unsigned int codePoint) const = 0;

    // Puts replacements[i] in place of every font index i.
    virtual void ReplaceFontIndexes(const std::vector<int>& replacements) = 0;

    // Reads what follows the type byte. False when the data is cut short or impossible.
    virtual bool Read(qro_base::InputStream& stream) = 0;
    // Writes the type byte and the range.
    virtual bool Write(qro_base::OutputStream& stream) const = 0;
};

}  // namespace qro_common
