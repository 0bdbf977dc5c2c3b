#include "platform/NativeMemoryChecker.h"

#include <malloc.h>
#include <unistd.h>

#include <cstdio>

#include "base/environment/SpareMemory.h"

namespace qro_ni {

using qro_base::SpareMemory;

namespace {

constexpr std::chrono::milliseconds INTERVAL(10);

// 0 when the system doesn't tell.
size_t GetResidentSize() {
    size_t pages = 0;
    if (std::FILE* file = std::fopen("/proc/self/statm", "re")) {
        if (std::fscanf(file, "%*u %zu", &pages) != 1)
            pages = 0;
        std::fclose(file);
    }
    return pages * static_cast<size_t>(sysconf(_SC_PAGESIZE));
}

}  // namespace

bool NativeMemoryChecker::CanAlloc(size_t bytes) {
    const std::lock_guard lock(mutex_);
    if (const Clock::time_point now = Clock::now(); now - lookedAt_ > INTERVAL) {
        lookedAt_ = now;
        if (now - countedAt_ > validity_ || HasGrown())
            Count();
    }
    // Much may have been freed meanwhile, or never taken.
    if (!HasRoom(bytes) && (granted_ > 0 || Clock::now() - countedAt_ > INTERVAL))
        Count();
    for (const SpareMemory::Extent extent : {SpareMemory::UNUSED, SpareMemory::ALL}) {
        if (!HasRoom(bytes) && SpareMemory::TakeBack(extent))
            Count();
    }
    if (!HasRoom(bytes))
        return false;
    granted_ += bytes;
    return true;
}

bool NativeMemoryChecker::HasRoom(size_t bytes) const {
    const size_t used = used_ + granted_;
    return used < budget_ && bytes < budget_ - used;
}

// In a heap with many gaps, this takes as long as laying out many pages.
void NativeMemoryChecker::Count() {
    constexpr int SHARE_OF_TIME = 100;
    const Clock::time_point start = Clock::now();
    const struct mallinfo2 heap = mallinfo2();
    used_ = heap.uordblks + heap.hblkhd;
    resident_ = GetResidentSize();
    granted_ = 0;
    countedAt_ = lookedAt_ = Clock::now();
    validity_ = SHARE_OF_TIME * (countedAt_ - start);
}

// By more than what was granted, which nobody has to ask for.
bool NativeMemoryChecker::HasGrown() const {
    constexpr size_t MOST_UNSEEN = size_t{16} << 20;
    return GetResidentSize() > resident_ + MOST_UNSEEN;
}

}  // namespace qro_ni
