#pragma once

#include <string>

namespace qro_base {

class INumberFormatter {
public:
    virtual ~INumberFormatter() = default;

    // Appends the value, formatted with a pattern such as "#,##0.00" and the symbols of the
    // system locale.
    virtual void Format(std::u16string& out, double value, const std::u16string& pattern) = 0;
};

}  // namespace qro_base
