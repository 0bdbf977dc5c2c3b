#pragma once

namespace qro_base {

// Orders pointers by the records that they point to.
struct DereferenceLess {
    template <typename T>
    bool operator()(const T* a, const T* b) const {
        return *a < *b;
    }
};

} // namespace qro_base
