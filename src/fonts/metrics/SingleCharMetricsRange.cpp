/*
 * Gives a table of optional advances the interface of a metrics range. A code point is visible
 * exactly when it has an advance, so no visibility data is kept beside the table. Zipping takes
 * the shared advance from CheckZipCharMetrics and the bitmap from MakeVisibleCharInfo.
 */
#include "fonts/metrics/SingleCharMetricsRange.h"

#include "base/io/OutputStream.h"

namespace qro_common {

namespace {

std::optional<CharMetrics> ToMetrics(std::optional<unsigned short> advance) {
    return advance ? std::optional(CharMetrics(*advance)) : std::nullopt;
}

}  // namespace

void SingleCharMetricsRange::Set(unsigned int codePoint, CharMetrics metrics) {
    advances_.Set(codePoint, metrics.advance);
}

std::optional<CharMetrics> SingleCharMetricsRange::CheckZipCharMetrics() const {
    std::optional<unsigned short> shared;
    int count = 0;
    for (int offset = 0; offset < advances_.GetSize(); ++offset) {
        const std::optional<unsigned short> advance = advances_.GetAt(offset);
        // Gaps don't prevent zipping: 500, none, 500 gives 500 with a count of 2, while 500, none,
        // 600 gives nothing.
        if (!advance)
            continue;
        if (shared && *shared != *advance)
            return std::nullopt;
        shared = advance;
        ++count;
    }
    return count >= 2 ? ToMetrics(shared) : std::nullopt;
}

std::vector<unsigned char> SingleCharMetricsRange::MakeVisibleCharInfo() const {
    std::vector<unsigned char> bits((advances_.GetSize() + 7) / 8);
    for (int offset = 0; offset < advances_.GetSize(); ++offset) {
        // Offset 10 sets bit 2 of byte 1, the layout that ZippedCharMetricsRange::IsVisibleChar
        // expects.
        if (advances_.GetAt(offset))
            bits[offset / 8] |= static_cast<unsigned char>(1 << offset % 8);
    }
    return bits;
}

std::optional<CharMetrics> SingleCharMetricsRange::Get(unsigned int codePoint) const {
    return ToMetrics(advances_.Get(codePoint));
}

bool SingleCharMetricsRange::IsVisibleChar(unsigned int codePoint) const {
    return advances_.Get(codePoint).has_value();
}

bool SingleCharMetricsRange::Read(qro_base::InputStream& stream) {
    return advances_.Read(stream);
}

bool SingleCharMetricsRange::Write(qro_base::OutputStream& stream) const {
    // The type byte goes first because it selects the class on reading; Read starts after it.
    return stream.Write(static_cast<char>(SINGLE)) && advances_.Write(stream);
}

}  // namespace qro_common
