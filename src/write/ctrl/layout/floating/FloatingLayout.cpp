/*
 * Scans a floating object and decides when it moves after the text that it is anchored in.
 * SetTextPlace records where the text stood; on a new attempt MustFollowText tells whether that
 * place has changed enough, and FollowText takes over the new one. The move count and the
 * remembered places end a back-and-forth between object and text.
 */
#include "write/ctrl/layout/floating/FloatingLayout.h"

#include <cmath>
#include <utility>

#include "ctrl/layout/LayoutScanner.h"
#include "write/ctrl/layout/LayoutUtils.h"

namespace qro_write_ctrl {

void FloatingLayout::Scan(qro_ctrl::LayoutScanner& scanner) {
    if (!scanner.Check(*this))
        return;
    scanner.ScanStarted(*this);
    ScanChildren(scanner);
    scanner.ScanEnded(*this);
}

namespace {

bool movesWithText(qro_write::AnchorValue::TYPE anchor) {
    using qro_write::AnchorValue;
    return anchor == AnchorValue::COLUMN || anchor == AnchorValue::CHARACTER ||
           anchor == AnchorValue::LINE || anchor == AnchorValue::PARAGRAPH;
}

}  // namespace

bool FloatingLayout::IsAnchoredToText() const {
    return movesWithText(GetVAnchor());
}

bool FloatingLayout::MustFollowText(const qro_graphics::Point& place) const {
    return moveCount_ < MAXIMUM_MOVES && DependsOnMove(textPlace_, place);
}

void FloatingLayout::FollowText(const qro_graphics::Point& place) {
    const bool sameColumn = std::abs(place.x - textPlace_.x) <= LayoutUtils::TWIP_EPSILON;
    // Has to be worked out before earlierTextPlace_ is overwritten, and needs a first move to
    // compare with. With a paragraph anchor and text at y 1000, 1400 and 1000 again, the second
    // move returns: the object takes 1000 and then stays.
    const bool returns = sameColumn && moveCount_ > 0 && !DependsOnMove(earlierTextPlace_, place);
    if (!sameColumn)
        placeInLeftColumn_ = textPlace_;
    earlierTextPlace_ = std::exchange(textPlace_, place);
    ++moveCount_;
    if (returns)
        StopFollowingText();
}

bool FloatingLayout::HasLeftWithText(const qro_graphics::Point& place,
                                     bool columnsRightToLeft) const {
    // Positive when the text has gone back against the column order: from x 6000 to 1000 it is
    // 5000, as it is from 1000 to 6000 with columns from right to left.
    const float way = columnsRightToLeft ? place.x - textPlace_.x : textPlace_.x - place.x;
    // The remembered column is the one left behind, not the one on the left. Text that is now
    // higher up there than when it left doesn't count.
    return placeInLeftColumn_ && way > LayoutUtils::TWIP_EPSILON &&
           std::abs(place.x - placeInLeftColumn_->x) <= LayoutUtils::TWIP_EPSILON &&
           place.y >= placeInLeftColumn_->y - LayoutUtils::TWIP_EPSILON;
}

bool FloatingLayout::DependsOnMove(const qro_graphics::Point& from,
                                   const qro_graphics::Point& to) const {
    // An axis counts only if its own anchor moves with the text: an object placed by the page
    // across and by a paragraph down ignores a change of x.
    return (movesWithText(GetHAnchor()) && std::abs(to.x - from.x) > LayoutUtils::TWIP_EPSILON) ||
           (IsAnchoredToText() && std::abs(to.y - from.y) > LayoutUtils::TWIP_EPSILON);
}

}  // namespace qro_write_ctrl
