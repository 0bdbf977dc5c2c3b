/*
 * Keeps the character metrics of a face by Unicode subset and passes each lookup to the range that
 * holds the code point. SetCharMetrics fills single ranges, and ZipCharMetricsRanges later
 * replaces those with one shared advance by zipped ones. Read relies on MakeRange to turn a stored
 * type byte into an empty range that then reads itself.
 */
#include "fonts/metrics/CharMetricsInfo.h"

#include "fonts/metrics/MultiCharMetricsRange.h"
#include "fonts/metrics/SingleCharMetricsRange.h"
#include "fonts/metrics/ZippedCharMetricsRange.h"

namespace qro_common {

namespace {

// The bounds and the block count of -1 are placeholders for a range about to be read. NONE and
// unknown types give null.
std::unique_ptr<CharMetricsRange> MakeRange(unsigned char type) {
    switch (type) {
        case CharMetricsRange::SINGLE:
            return std::make_unique<SingleCharMetricsRange>(-1, -1);
        case CharMetricsRange::MULTI:
            return std::make_unique<MultiCharMetricsRange>(-1);
        case CharMetricsRange::ZIPPED:
            return std::make_unique<ZippedCharMetricsRange>();
        default:
            return nullptr;
    }
}

// The range itself when it can't be zipped.
CharMetricsRange* Zip(CharMetricsRange* range) {
    // Multi and already zipped ranges come back as they are, so zipping twice changes nothing.
    if (!range || range->GetType() != CharMetricsRange::SINGLE)
        return range;
    const auto& single = static_cast<const SingleCharMetricsRange&>(*range);
    const std::optional<CharMetrics> metrics = single.CheckZipCharMetrics();
    if (!metrics)
        return range;
    // The caller owns the new range and hands it to a Set, which takes it over. The old one isn't
    // deleted here.
    return new ZippedCharMetricsRange(single.GetFirst(), single.GetLast(), *metrics,
                                      single.MakeVisibleCharInfo());
}

}  // namespace

void CharMetricsInfo::SetCharMetrics(unsigned int codePoint, CharMetrics metrics) {
    if (auto* range = ranges_.Obtain<SingleCharMetricsRange, MultiCharMetricsRange>(codePoint))
        range->Set(codePoint, metrics);
}

std::optional<CharMetrics> CharMetricsInfo::GetCharMetrics(unsigned int codePoint) const {
    const CharMetricsRange* range = ranges_.Find(codePoint);
    return range ? range->Get(codePoint) : std::nullopt;
}

bool CharMetricsInfo::IsVisibleChar(unsigned int codePoint) const {
    const CharMetricsRange* range = ranges_.Find(codePoint);
    return range && range->IsVisibleChar(codePoint);
}

bool CharMetricsInfo::Read(qro_base::InputStream& stream) {
    return ranges_.Read(stream, MakeRange);
}

bool CharMetricsInfo::Write(qro_base::OutputStream& stream) const {
    return ranges_.Write(stream);
}

void CharMetricsInfo::ZipCharMetricsRanges() {
    for (unsigned char subset = 0; subset < FontUSBType::SUBSET_COUNT; ++subset) {
        CharMetricsRange* range = ranges_.Get(subset);
        ranges_.Set(subset, Zip(range));
        // A multi range comes through Zip unchanged, so its blocks are zipped one by one; a block
        // without characters stays null.
        if (auto* multi = dynamic_cast<MultiCharMetricsRange*>(ranges_.Get(subset))) {
            for (int block = 0; block < multi->GetCharMetricsRangeCount(); ++block)
                multi->SetCharMetricsRange(block, Zip(multi->GetCharMetricsRange(block)));
        }
    }
}

}  // namespace qro_common
