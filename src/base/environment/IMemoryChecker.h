#pragma once

#include "base/NonCopyable.h"

#include <cstddef>

namespace qro_base {

class IMemoryChecker : public NonCopyable {
public:
    // Whether `bytes` more may be allocated; 0 asks whether memory is short already.
    virtual bool CanAlloc(size_t bytes) = 0;
};

}  // namespace qro_base
