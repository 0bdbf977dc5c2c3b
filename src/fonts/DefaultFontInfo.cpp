/*
 * Finds a fallback font for a code point by way of the range for its Unicode subset. The ranges
 * are created when a font is first recorded or when the cache is read, where MakeRange turns the
 * stored type byte into an object for the data that follows.
 */
#include "fonts/DefaultFontInfo.h"

#include <limits>

#include "fonts/MultiDefaultFontRange.h"
#include "fonts/SingleDefaultFontRange.h"

namespace qro_common {

namespace {

// Null for NONE and for unknown types.
std::unique_ptr<DefaultFontRange> MakeRange(unsigned char type) {
    switch (type) {
        case DefaultFontRange::SINGLE:
            return std::make_unique<SingleDefaultFontRange>(-1, -1);
        case DefaultFontRange::MULTI:
            return std::make_unique<MultiDefaultFontRange>(-1);
        default:
            return nullptr;
    }
}

}  // namespace

void DefaultFontInfo::SetFontIndex(unsigned int codePoint, int fontIndex) {
    // Ranges hold indexes as short, so one above 32767 is dropped and an earlier entry stays.
    if (fontIndex < 0 || fontIndex > std::numeric_limits<short>::max())
        return;
    if (auto* range = ranges_.Obtain<SingleDefaultFontRange, MultiDefaultFontRange>(codePoint))
        range->Set(codePoint, static_cast<short>(fontIndex));
}

int DefaultFontInfo::GetFontIndex(unsigned int codePoint) const {
    const DefaultFontRange* range = ranges_.Find(codePoint);
    return range ? range->Get(codePoint) : -1;
}

void DefaultFontInfo::ReplaceFontIndexes(const std::vector<int>& replacements) {
    for (unsigned char subset = 0; subset < FontUSBType::SUBSET_COUNT; ++subset) {
        // Subsets without a range are skipped.
        if (DefaultFontRange* range = ranges_.Get(subset))
            range->ReplaceFontIndexes(replacements);
    }
}

bool DefaultFontInfo::Read(qro_base::InputStream& stream) {
    return ranges_.Read(stream, MakeRange);
}

bool DefaultFontInfo::Write(qro_base::OutputStream& stream) const {
    return ranges_.Write(stream);
}

}  // namespace qro_common
