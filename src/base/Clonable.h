#pragma once

#include <compare>
#include <concepts>

namespace qro_base {

// Root of the value records and nodes. A concrete class answers a new copy that the caller owns.
class Clonable {
public:
    Clonable() = default;
    Clonable(const Clonable&) = default;
    Clonable& operator=(const Clonable&) = default;

    virtual Clonable* Clone() const = 0;
    virtual ~Clonable() = default;

    // It has nothing to compare, but the compiler asks every base when a record leaves its
    // comparison to it. As a template this is found only then: a class that declares no comparison
    // has none, in place of one by which all its objects are equal.
    template <std::same_as<Clonable> Base>
    bool operator==(const Base&) const {
        return true;
    }
    template <std::same_as<Clonable> Base>
    std::strong_ordering operator<=>(const Base&) const {
        return std::strong_ordering::equal;
    }
};

} // namespace qro_base
