#pragma once

#include <optional>
#include <vector>

namespace qro_base {
class InputStream;
class OutputStream;
}  // namespace qro_base

namespace qro_common {

// An optional 16-bit value for every code point of a Unicode block, with the form in which the font
// cache stores it: the bounds, then only the values that are present.
class CodePointValues {
public:
    // A negative first code point makes an empty block.
    CodePointValues(int first, int last);

    // Whether a block with these bounds can be stored: its offsets have 16 bits.
    static bool IsPossible(int first, int last);

    int GetFirst() const { return first_; }
    int GetLast() const { return last_; }

    // None for a code point outside the block. Set ignores such a code point.
    std::optional<unsigned short> Get(unsigned int codePoint) const;
    void Set(unsigned int codePoint, unsigned short value);
    void RemoveAll();

    // In code-point order, none where a code point has no value.
    std::optional<unsigned short> GetAt(int offset) const;
    int GetSize() const { return static_cast<int>(values_.size()); }

    // False, with an empty block, when the data is cut short or impossible.
    bool Read(qro_base::InputStream& stream);
    bool Write(qro_base::OutputStream& stream) const;

private:
    static constexpr int NO_VALUE = -1;

    int first_;
    int last_;
    std::vector<int> values_;
};

}  // namespace qro_common
