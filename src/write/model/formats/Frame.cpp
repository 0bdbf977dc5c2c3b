/*
 * Merges frames, tells whether one positions its paragraph, and compares two for sharing. Apply
 * and IsValid go by the mask as well as the values, while IsAttachable sets the mask aside.
 */
#include "write/model/formats/Frame.h"

namespace qro_write {

void Frame::Apply(const Frame& other) {
    // Values already set here win, so frames must be applied from the strongest to the weakest.
    // With width 2000 here and width 3000 and height 500 there, the result is 2000 by 500.
    const auto take = [&](PROPERTY property, auto Frame::*value) {
        if (!IsMarked(property) && other.IsMarked(property)) {
            this->*value = other.*value;
            Mark(property);
        }
    };
    take(WIDTH, &Frame::width_);
    take(HEIGHT, &Frame::height_);
    take(X, &Frame::x_);
    take(Y, &Frame::y_);
    take(HORIZONTAL_SPACE, &Frame::horizontalSpace_);
    take(VERTICAL_SPACE, &Frame::verticalSpace_);
    take(LINES, &Frame::lines_);
    take(HEIGHT_RULE, &Frame::heightRule_);
    take(AUTOMATIC_WIDTH, &Frame::automaticWidth_);
    take(HORIZONTAL_ANCHOR, &Frame::horizontalAnchor_);
    take(VERTICAL_ANCHOR, &Frame::verticalAnchor_);
    take(WRAP, &Frame::wrap_);
    take(X_ALIGNMENT, &Frame::xAlignment_);
    take(Y_ALIGNMENT, &Frame::yAlignment_);
    take(DROP_CAP, &Frame::dropCap_);
    take(ANCHOR_LOCK, &Frame::anchorLock_);
}

// One telling property is enough. Spacing, lines, the height rule and the drop cap aren't looked
// at, so a frame that sets only these isn't valid.
bool Frame::IsValid() const {
    if (HasWidth() && width_ != 0)
        return true;
    if (HasHeight() && height_ != 0)
        return true;
    // An offset counts only where no alignment takes its place.
    if (HasX() && x_ != 0 && HasXAlignment() && xAlignment_ == AnchorValue::X_NONE)
        return true;
    if (HasY() && y_ != 0 && HasYAlignment() && yAlignment_ == AnchorValue::Y_NONE)
        return true;
    if (HasHorizontalAnchor() && horizontalAnchor_ != AnchorValue::COLUMN)
        return true;
    if (HasVerticalAnchor() && verticalAnchor_ != AnchorValue::MARGIN &&
        verticalAnchor_ != AnchorValue::PAGE)
        return true;
    if (HasWrap() && wrap_ != WRAP_AUTOMATIC)
        return true;
    if (HasXAlignment() && xAlignment_ != AnchorValue::X_NONE && xAlignment_ != AnchorValue::X_LEFT)
        return true;
    return HasYAlignment() && yAlignment_ != AnchorValue::Y_NONE &&
           yAlignment_ != AnchorValue::Y_INLINE;
}

bool Frame::IsAttachable(const Frame& other) const {
    // Equality also compares masks and height rules, so a copy takes both from this frame. An
    // unset width and one set to 0 then count as equal.
    Frame likened = other;
    likened.heightRule_ = heightRule_;
    likened.SetMask(GetMask());
    return *this == likened;
}

} // namespace qro_write
