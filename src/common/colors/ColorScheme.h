#pragma once

#include <array>
#include <string>

#include "base/NonCopyable.h"
#include "common/colors/Color.h"

namespace qro_common {

// The sixteen colours that a theme gives to the scheme slots.
class ColorScheme : public qro_base::NonCopyable {
public:
    static constexpr int COLOR_COUNT = 16;
    static constexpr int NAMED_COLOR_COUNT = 12;

    // The named colours are dk1, lt1, dk2, lt2, accent1 to accent6, hlink and folHlink. The last
    // four slots hold copies of lt1, dk1, lt2 and dk2.
    ColorScheme(const std::u16string& name, const std::array<Color, NAMED_COLOR_COUNT>& colors);

    const std::u16string& GetName() const { return name_; }
    // Slot 0 for a slot that the scheme does not hold.
    const Color& GetColor(int slot) const;

private:
    std::u16string name_;
    std::array<Color, COLOR_COUNT> colors_;
};

}  // namespace qro_common
