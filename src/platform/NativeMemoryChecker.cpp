#include "platform/NativeMemoryChecker.h"

#include <malloc.h>

namespace qro_ni {

bool NativeMemoryChecker::CanAlloc(size_t bytes) {
    // In a heap with many gaps, counting takes as long as drawing a page.
    constexpr std::chrono::milliseconds INTERVAL(10);
    const std::lock_guard lock(mutex_);
    if (const Clock::time_point now = Clock::now(); now - countedAt_ > INTERVAL) {
        const struct mallinfo2 heap = mallinfo2();
        used_ = heap.uordblks + heap.hblkhd;
        countedAt_ = now;
    }
    return used_ < budget_ && bytes < budget_ - used_;
}

}  // namespace qro_ni
