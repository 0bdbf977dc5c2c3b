#pragma once

#include <string>

namespace qro_common {

// The platform's number formatter.
class NumberFormat {
public:
    virtual ~NumberFormat() = default;

    // The caller deletes both results as an array and a string; null on failure.
    virtual char* Parse(const std::u16string& text, int& length) = 0;
    virtual std::u16string* Format(const char* data, int length, double value) = 0;

    // Installed by the platform at start-up.
    static inline NumberFormat* instance = nullptr;
};

}  // namespace qro_common
