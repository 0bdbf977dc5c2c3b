#pragma once

#include "fonts/CodePointValues.h"
#include "fonts/DefaultFontRange.h"

namespace qro_common {

// One font index for each code point of a block.
class SingleDefaultFontRange : public DefaultFontRange {
public:
    SingleDefaultFontRange(int first, int last) : fontIndexes_(first, last) {}

    // A negative index is ignored.
    void Set(unsigned int codePoint, short fontIndex);

    Type GetType() const override { return SINGLE; }
    short Get(unsigned int codePoint) const override;
    void ReplaceFontIndexes(const std::vector<int>& replacements) override;
    bool Read(qro_base::InputStream& stream) override;
    bool Write(qro_base::OutputStream& stream) const override;

private:
    CodePointValues fontIndexes_;
};

}  // namespace qro_common
