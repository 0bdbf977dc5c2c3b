#pragma once

#include <chrono>
#include <mutex>

#include "base/environment/IMemoryChecker.h"

namespace qro_ni {

// Keeps the process's native heap below a budget.
class NativeMemoryChecker : public qro_base::IMemoryChecker {
public:
    static constexpr size_t DEFAULT_BUDGET = size_t{400} << 20;

    explicit NativeMemoryChecker(size_t budget = DEFAULT_BUDGET) : budget_(budget) {}

    bool CanAlloc(size_t bytes) override;

private:
    using Clock = std::chrono::steady_clock;

    void Count();
    bool HasGrown() const;
    bool HasRoom(size_t bytes) const;

    const size_t budget_;
    std::mutex mutex_;
    size_t used_ = 0;      // when it was counted
    size_t resident_ = 0;  // of the process, then
    size_t granted_ = 0;   // since
    Clock::time_point countedAt_;
    Clock::time_point lookedAt_;
    Clock::duration validity_{};  // of what was counted
};

}  // namespace qro_ni
