#pragma once

#include "fonts/RangeBlocks.h"
#include "fonts/metrics/CharMetricsRange.h"

namespace qro_common {

// The metrics of a Unicode subset that has several blocks: one single or zipped range for each
// block with characters.
class MultiCharMetricsRange : public CharMetricsRange {
public:
    explicit MultiCharMetricsRange(int blockCount) : blocks_(blockCount) {}

    int GetCharMetricsRangeCount() const { return blocks_.GetCount(); }
    // Null for a block without characters.
    CharMetricsRange* GetCharMetricsRange(int block) const { return blocks_.Get(block); }
    // Takes ownership of the range; one for a block that doesn't exist is deleted.
    void SetCharMetricsRange(int block, CharMetricsRange* range) { blocks_.Set(block, range); }
    void RemoveAll() { blocks_.RemoveAll(); }
    RangeBlocks<CharMetricsRange>& GetBlocks() { return blocks_; }

    Type GetType() const override { return MULTI; }
    std::optional<CharMetrics> Get(unsigned int codePoint) const override;
    bool IsVisibleChar(unsigned int codePoint) const override;
    bool Read(qro_base::InputStream& stream) override;
    bool Write(qro_base::OutputStream& stream) const override;

private:
    RangeBlocks<CharMetricsRange> blocks_;
};

}  // namespace qro_common
