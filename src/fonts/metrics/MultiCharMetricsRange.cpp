/*
 * Answers for a subset of several blocks by finding the block of the code point and asking its
 * range; without a range there are no metrics and the character isn't visible.
 */
#include "fonts/metrics/MultiCharMetricsRange.h"

#include "fonts/metrics/SingleCharMetricsRange.h"
#include "fonts/metrics/ZippedCharMetricsRange.h"

namespace qro_common {

std::optional<CharMetrics> MultiCharMetricsRange::Get(unsigned int codePoint) const {
    const CharMetricsRange* block = blocks_.Find(codePoint);
    return block ? block->Get(codePoint) : std::nullopt;
}

bool MultiCharMetricsRange::IsVisibleChar(unsigned int codePoint) const {
    const CharMetricsRange* block = blocks_.Find(codePoint);
    return block && block->IsVisibleChar(codePoint);
}

bool MultiCharMetricsRange::Read(qro_base::InputStream& stream) {
    return blocks_.Read(stream, [](unsigned char type) -> std::unique_ptr<CharMetricsRange> {
        // Every type other than SINGLE gets a zipped range, so a multi range can't nest inside a
        // block.
        if (type == SINGLE)
            return std::make_unique<SingleCharMetricsRange>(-1, -1);
        return std::make_unique<ZippedCharMetricsRange>();
    });
}

bool MultiCharMetricsRange::Write(qro_base::OutputStream& stream) const {
    return blocks_.Write(stream);
}

}  // namespace qro_common
