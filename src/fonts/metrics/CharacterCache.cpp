/*
 * Allocates the table of atomic entries and marks them empty.
 */
#include "fonts/metrics/CharacterCache.h"

namespace qro_common {

CharacterCache::CharacterCache() : entries_(new std::atomic<uint64_t>[ENTRY_COUNT]) {
    Clear();
}

void CharacterCache::Clear() {
    // Entry by entry, so a concurrent Get may still find an old answer.
    for (uint32_t entry = 0; entry < ENTRY_COUNT; ++entry)
        entries_[entry].store(EMPTY, std::memory_order_relaxed);
}

}  // namespace qro_common
