#pragma once

#include "base/environment/IMemoryChecker.h"

namespace qro_ni {

// Keeps the process's native heap below a budget.
class NativeMemoryChecker : public qro_base::IMemoryChecker {
public:
    static constexpr size_t DEFAULT_BUDGET = size_t{400} << 20;

    explicit NativeMemoryChecker(size_t budget = DEFAULT_BUDGET) : budget_(budget) {}

    bool CanAlloc(size_t bytes) override;

private:
    size_t budget_;
};

}  // namespace qro_ni
