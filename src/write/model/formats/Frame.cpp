#include "write/model/formats/Frame.h"

#include <tuple>

namespace qro_write {

auto Frame::Key() const {
    return std::tie(width_, height_, x_, y_, horizontalSpace_, verticalSpace_, lines_, heightRule_,
                    automaticWidth_, horizontalAnchor_, verticalAnchor_, wrap_, xAlignment_,
                    yAlignment_, dropCap_, anchorLock_);
}

bool Frame::operator==(const Frame& other) const { return Key() == other.Key(); }

bool Frame::operator<(const Frame& other) const { return Key() < other.Key(); }

void Frame::Apply(const Frame& other) {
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
    Frame sameRule = other;
    sameRule.heightRule_ = heightRule_;
    return *this == sameRule;
}

} // namespace qro_write
