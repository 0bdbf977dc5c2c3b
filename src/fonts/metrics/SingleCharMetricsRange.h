#pragma once

#include <vector>

#include "fonts/CodePointValues.h"
#include "fonts/metrics/CharMetricsRange.h"

namespace qro_common {

// The metrics of one block of code points, each with an advance of its own.
class SingleCharMetricsRange : public CharMetricsRange {
public:
    SingleCharMetricsRange(int first, int last) : advances_(first, last) {}

    int GetFirst() const { return advances_.GetFirst(); }
    int GetLast() const { return advances_.GetLast(); }
    void Set(unsigned int codePoint, CharMetrics metrics);
    void RemoveAll() { advances_.RemoveAll(); }

    // The metrics that all characters share; none when they differ or are fewer than two.
    std::optional<CharMetrics> CheckZipCharMetrics() const;
    // One bit for each code point, lowest first, set where the font has a glyph.
    std::vector<unsigned char> MakeVisibleCharInfo() const;

    Type GetType() const override { return SINGLE; }
    std::optional<CharMetrics> Get(unsigned int codePoint) const override;
    bool IsVisibleChar(unsigned int codePoint) const override;
    bool Read(qro_base::InputStream& stream) override;
    bool Write(qro_base::OutputStream& stream) const override;

private:
    CodePointValues advances_;
};

}  // namespace qro_common
