#include "platform/NativeMemoryChecker.h"

#include <malloc.h>

namespace qro_ni {

bool NativeMemoryChecker::CanAlloc(size_t bytes) {
    const struct mallinfo2 heap = mallinfo2();
    const size_t used = heap.uordblks + heap.hblkhd;
    return used < budget_ && bytes < budget_ - used;
}

}  // namespace qro_ni
