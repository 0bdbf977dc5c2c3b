#pragma once

#include <utility>

namespace qro_base {

// Gives a variable another value for a while.
template <typename T>
class ScopedValue {
public:
    // The value stays, but may change until the end of the scope.
    explicit ScopedValue(T& variable) : variable_(variable), saved_(variable) {}
    ScopedValue(T& variable, T value)
        : variable_(variable), saved_(std::exchange(variable, std::move(value))) {}
    ScopedValue(const ScopedValue&) = delete;
    ScopedValue& operator=(const ScopedValue&) = delete;
    ~ScopedValue() { variable_ = std::move(saved_); }

private:
    T& variable_;
    T saved_;
};

}  // namespace qro_base
