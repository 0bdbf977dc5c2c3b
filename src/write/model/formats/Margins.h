#pragma once

#include <tuple>

#include "base/Clonable.h"
#include "common/FormatProperty.h"

namespace qro_write {

// The space between the edges of a cell and its text, in twips.
class Margins final : public qro_base::Clonable {
    auto Key() const { return std::tie(top_, left_, bottom_, right_); }

public:
    Margins() = default;
    Margins(float left, float top, float right, float bottom) {
        SetLeft(left);
        SetTop(top);
        SetRight(right);
        SetBottom(bottom);
    }

    Margins* Clone() const override { return new Margins(*this); }

    bool operator==(const Margins& other) const { return Key() == other.Key(); }
    bool operator<(const Margins& other) const { return Key() < other.Key(); }

    // clang-format off
    QRO_FORMAT_FIELD(float, Left, left_, 108)
    QRO_FORMAT_FIELD(float, Top, top_, 0)
    QRO_FORMAT_FIELD(float, Right, right_, 108)
    QRO_FORMAT_FIELD(float, Bottom, bottom_, 0)
    // clang-format on
};

} // namespace qro_write
