#pragma once

#include <vector>

#include "fonts/metrics/CharMetricsRange.h"

namespace qro_common {

// The metrics of one block of code points whose characters all have the same advance.
class ZippedCharMetricsRange : public CharMetricsRange {
public:
    ZippedCharMetricsRange() = default;
    ZippedCharMetricsRange(int first, int last, CharMetrics metrics,
                           std::vector<unsigned char> visibleChars);

    int GetFirst() const { return first_; }
    int GetLast() const { return last_; }

    Type GetType() const override { return ZIPPED; }
    // Answers also for the code points of the block that have no glyph.
    std::optional<CharMetrics> Get(unsigned int codePoint) const override;
    bool IsVisibleChar(unsigned int codePoint) const override;
    bool Read(qro_base::InputStream& stream) override;
    bool Write(qro_base::OutputStream& stream) const override;

private:
    bool Contains(unsigned int codePoint) const;

    int first_ = -1;
    int last_ = -1;
    std::optional<CharMetrics> metrics_;
    std::vector<unsigned char> visibleChars_;
};

}  // namespace qro_common
