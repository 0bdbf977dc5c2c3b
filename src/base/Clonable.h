#pragma once

namespace qro_base {

// Root of the value records and nodes. A concrete class answers a new copy that the caller owns.
class Clonable {
public:
    Clonable() = default;
    Clonable(const Clonable&) = default;
    Clonable& operator=(const Clonable&) = default;

    virtual Clonable* Clone() const = 0;
    virtual ~Clonable() = default;
};

} // namespace qro_base
