#pragma once

#include <optional>

#include "base/NonCopyable.h"
#include "fonts/SubsetRanges.h"
#include "fonts/metrics/CharMetricsRange.h"

namespace qro_common {

// The metrics of all characters of a face, by Unicode subset.
class CharMetricsInfo : public qro_base::NonCopyable {
public:
    void RemoveAll() { ranges_.RemoveAll(); }

    // Subsets run from 0 to 127; any other throws std::out_of_range. Set takes ownership.
    void SetCharMetricsRange(unsigned char subset, CharMetricsRange* range) {
        ranges_.Set(subset, range);
    }
    CharMetricsRange* GetCharMetricsRange(unsigned char subset) const {
        return ranges_.Get(subset);
    }

    // Ignored for a character in no subset that fonts are described by.
    void SetCharMetrics(unsigned int codePoint, CharMetrics metrics);
    std::optional<CharMetrics> GetCharMetrics(unsigned int codePoint) const;
    bool IsVisibleChar(unsigned int codePoint) const;

    // False when every subset is empty, or, with nothing kept, when the data is cut short or
    // impossible.
    bool Read(qro_base::InputStream& stream);
    bool Write(qro_base::OutputStream& stream) const;

    // Compacts the ranges whose characters all have the same advance.
    void ZipCharMetricsRanges();

private:
    SubsetRanges<CharMetricsRange> ranges_;
};

}  // namespace qro_common
