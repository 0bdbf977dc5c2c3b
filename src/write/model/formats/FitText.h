#pragma once

#include <cstdint>

#include "base/Clonable.h"

namespace qro_write {

// Squeezes or stretches the runs with the same id into a width, in twips.
class FitText final : public qro_base::Clonable {
public:
    FitText() = default;
    FitText(int id, int width) : id_(id), width_(width) {}

    FitText* Clone() const override { return new FitText(*this); }

    // -1 when none is given.
    int GetId() const { return id_; }
    void SetId(int id) { id_ = id; }
    int GetWidth() const { return width_; }
    void SetWidth(int width) { width_ = width; }

    auto operator<=>(const FitText&) const = default;

private:
    int32_t id_ = -1;
    int32_t width_ = 0;
};

} // namespace qro_write
