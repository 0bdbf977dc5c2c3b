#pragma once

#include "base/Clonable.h"
#include "common/Existent.h"
#include "common/FormatProperty.h"

namespace qro_write {

// The space between the edges of a cell and its text, in twips. A side that isn't set has that of
// the table or its style.
class Margins final : public qro_base::Clonable, public qro_common::Existent32 {
public:
    // The mask bits.
    enum SIDE : int { LEFT = 0, TOP = 1, RIGHT = 2, BOTTOM = 3 };

    Margins() = default;
    Margins(float left, float top, float right, float bottom) {
        SetLeft(left);
        SetTop(top);
        SetRight(right);
        SetBottom(bottom);
    }

    Margins* Clone() const override { return new Margins(*this); }

    auto operator<=>(const Margins&) const = default;

    // Takes the sides that aren't set from `base`, if it sets them.
    void Inherit(const Margins& base) {
        if (!HasLeft() && base.HasLeft())
            SetLeft(base.GetLeft());
        if (!HasTop() && base.HasTop())
            SetTop(base.GetTop());
        if (!HasRight() && base.HasRight())
            SetRight(base.GetRight());
        if (!HasBottom() && base.HasBottom())
            SetBottom(base.GetBottom());
    }

    // clang-format off
    QRO_FORMAT_PROPERTY(LEFT, float, Left, left_, 108)
    QRO_FORMAT_PROPERTY(TOP, float, Top, top_, 0)
    QRO_FORMAT_PROPERTY(RIGHT, float, Right, right_, 108)
    QRO_FORMAT_PROPERTY(BOTTOM, float, Bottom, bottom_, 0)
    // clang-format on
};

} // namespace qro_write
