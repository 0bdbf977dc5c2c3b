#pragma once

#include "fonts/DefaultFontRange.h"
#include "fonts/RangeBlocks.h"

namespace qro_common {

// The fonts of a Unicode subset that has several blocks: one single range for each block that some
// font covers.
class MultiDefaultFontRange : public DefaultFontRange {
public:
    explicit MultiDefaultFontRange(int blockCount) : blocks_(blockCount) {}

    // Null for a block that no font covers.
    DefaultFontRange* GetDefaultFontRange(int block) const { return blocks_.Get(block); }
    // Takes ownership of the range; one for a block that doesn't exist is deleted.
    void SetDefaultFontRange(int block, DefaultFontRange* range) { blocks_.Set(block, range); }
    void RemoveAll() { blocks_.RemoveAll(); }
    RangeBlocks<DefaultFontRange>& GetBlocks() { return blocks_; }

    Type GetType() const override { return MULTI; }
    short Get(unsigned int codePoint) const override;
    void ReplaceFontIndexes(const std::vector<int>& replacements) override;
    bool Read(qro_base::InputStream& stream) override;
    bool Write(qro_base::OutputStream& stream) const override;

private:
    RangeBlocks<DefaultFontRange> blocks_;
};

}  // namespace qro_common
