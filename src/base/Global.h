#pragma once

namespace qro_base {

// The slot of a process-wide object; null until somebody installs one.
template <typename T>
struct Global {
    static inline T* pInstance = nullptr;
};

} // namespace qro_base
