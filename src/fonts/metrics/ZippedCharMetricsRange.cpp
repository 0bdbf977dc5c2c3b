/*
 * Holds one advance for a whole block and a bitmap of the code points that have a glyph. Every
 * lookup goes through Contains, which finds nothing in a range without metrics. Write puts bounds,
 * bitmap and advance after the type byte, and Read takes them in the same order.
 */
#include "fonts/metrics/ZippedCharMetricsRange.h"

#include "base/io/LittleEndian.h"
#include "base/io/OutputStream.h"
#include "fonts/CodePointValues.h"
#include "fonts/files/CacheReader.h"

namespace qro_common {

ZippedCharMetricsRange::ZippedCharMetricsRange(int first, int last, CharMetrics metrics,
                                               std::vector<unsigned char> visibleChars)
    : first_(first), last_(last), metrics_(metrics), visibleChars_(std::move(visibleChars)) {
    // Fits the bitmap to the bounds whatever its size was, so IsVisibleChar can index it for each
    // code point that Contains accepts.
    visibleChars_.resize(getByteSize(first, last));
}

bool ZippedCharMetricsRange::Contains(unsigned int codePoint) const {
    // Without the test of metrics_, the default bounds of -1 would turn into 0xFFFFFFFF and match
    // that code point.
    return metrics_ && codePoint >= static_cast<unsigned int>(first_) &&
           codePoint <= static_cast<unsigned int>(last_);
}

std::optional<CharMetrics> ZippedCharMetricsRange::Get(unsigned int codePoint) const {
    return Contains(codePoint) ? metrics_ : std::nullopt;
}

bool ZippedCharMetricsRange::IsVisibleChar(unsigned int codePoint) const {
    if (!Contains(codePoint))
        return false;
    const unsigned int offset = codePoint - static_cast<unsigned int>(first_);
    // With first_ 0x20, the character 0x41 has offset 33, which is bit 1 of byte 4.
    return (visibleChars_[offset / 8] >> offset % 8 & 1) != 0;
}

// Resets the range first and fills it only after all reads succeeded, so a failure leaves it
// empty.
bool ZippedCharMetricsRange::Read(qro_base::InputStream& stream) {
    *this = ZippedCharMetricsRange();
    CacheReader reader(stream);
    const int first = static_cast<int>(reader.ReadUInt32());
    const int last = static_cast<int>(reader.ReadUInt32());
    // The bounds decide the size of the bitmap allocated next, so they are checked before it.
    if (!reader.IsGood() || first < 0 || !CodePointValues::IsPossible(first, last))
        return false;
    std::vector<unsigned char> visibleChars(getByteSize(first, last));
    for (unsigned char& byte : visibleChars)
        byte = reader.ReadUInt8();
    const CharMetrics metrics(reader.ReadUInt16());
    if (!reader.IsGood())
        return false;
    *this = ZippedCharMetricsRange(first, last, metrics, std::move(visibleChars));
    return true;
}

bool ZippedCharMetricsRange::Write(qro_base::OutputStream& stream) const {
    const unsigned short advance = metrics_ ? metrics_->advance : 0;
    return stream.Write(static_cast<char>(ZIPPED)) &&
           qro_base::WriteUInt32(stream, static_cast<unsigned int>(first_)) != 0 &&
           qro_base::WriteUInt32(stream, static_cast<unsigned int>(last_)) != 0 &&
           stream.Write(reinterpret_cast<const char*>(visibleChars_.data()),
                        visibleChars_.size()) &&
           qro_base::WriteUInt16(stream, advance) != 0;
}

}  // namespace qro_common
