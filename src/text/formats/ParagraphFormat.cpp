/*
 * Compares paragraph formats through one shared key, so equality and order can't disagree.
 */
#include "text/formats/ParagraphFormat.h"

#include <tuple>

namespace qro_text {

auto ParagraphFormat::Key() const {
    // The first difference decides, starting with the mask: a set zero and an unset property stay
    // distinct. A field missing here would let records that differ in it count as equal.
    return std::make_tuple(GetMask(), flags_, styleIndex_, runIndex_, shadeIndex_, borderIndex_,
                           tabsIndex_, numberingRefIndex_, frameIndex_, logicalAlign_,
                           physicalAlign_, textAlign_, left_, physicalLeft_, leftChars_, start_,
                           startChars_, right_, physicalRight_, rightChars_, end_, endChars_,
                           firstLine_, firstLineChars_, hanging_, hangingChars_, textFlow_,
                           spacingBefore_, spacingBeforeLines_, spacingAfter_, spacingAfterLines_,
                           spacingLine_, spacingRule_, outlineLevel_, cnfStyle_.GetConditions());
}

bool ParagraphFormat::operator==(const ParagraphFormat& other) const {
    return Key() == other.Key();
}

bool ParagraphFormat::operator<(const ParagraphFormat& other) const {
    return Key() < other.Key();
}

}  // namespace qro_text
