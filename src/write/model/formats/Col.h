/*
 * Holds the width of a text column and the space after it as a plain value that can be copied,
 * changed and compared.
 */
#pragma once

#include <cstdint>

#include "base/Clonable.h"

namespace qro_write {

// One text column of a section, in twips.
class Col final : public qro_base::Clonable {
public:
    Col(int width, int spaceAfter) : width_(width), spaceAfter_(spaceAfter) {}

    Col* Clone() const override { return new Col(*this); }

    int GetWidth() const { return width_; }
    void SetWidth(int width) { width_ = width; }
    int GetSpaceAfter() const { return spaceAfter_; }
    void SetSpaceAfter(int space) { spaceAfter_ = space; }

    // Compares the width first, and the space only between equal widths.
    auto operator<=>(const Col&) const = default;

private:
    int32_t width_;
    int32_t spaceAfter_;
};

} // namespace qro_write
