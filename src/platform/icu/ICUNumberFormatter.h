#pragma once

#include "base/environment/INumberFormatter.h"

namespace qro_ni {

class ICUNumberFormatter : public qro_base::INumberFormatter {
public:
    // Appends the pattern itself when ICU can't format with it.
    void Format(std::u16string& out, double value, const std::u16string& pattern) override;
};

}  // namespace qro_ni
