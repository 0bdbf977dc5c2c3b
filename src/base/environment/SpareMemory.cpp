/*
 * Keeps one list of all living owners and asks them in turn to give memory back. A common counter
 * stamps each use, so the highest stamp marks the owner that was used last. One mutex guards the
 * list.
 */
#include "base/environment/SpareMemory.h"

#include <algorithm>
#include <mutex>
#include <vector>

namespace qro_base {

namespace {

struct Owners {
    std::mutex mutex;
    std::vector<SpareMemory*> list;
};

// Never deleted: threads may ask for memory until the process ends.
Owners& getOwners() {
    static Owners& owners = *new Owners;
    return owners;
}

}  // namespace

std::atomic<uint64_t> SpareMemory::useCount_ = 0;

SpareMemory::SpareMemory(Release release) : release_(std::move(release)) {
    const std::lock_guard lock(getOwners().mutex);
    getOwners().list.push_back(this);
}

SpareMemory::~SpareMemory() {
    const std::lock_guard lock(getOwners().mutex);
    std::erase(getOwners().list, this);
}

bool SpareMemory::TakeBack(Extent extent) {
    // Held during the calls, so no owner can vanish meanwhile. A release function must not create
    // or destroy a SpareMemory: that would lock the mutex again.
    const std::lock_guard lock(getOwners().mutex);
    const std::vector<SpareMemory*>& owners = getOwners().list;
    // When no owner was used yet, all stamps are 0 and the first in the list counts as current.
    const auto current = std::ranges::max_element(
        owners, {}, [](const SpareMemory* owner) -> uint64_t { return owner->lastUse_; });
    bool cameBack = false;
    for (auto owner = owners.begin(); owner != owners.end(); ++owner) {
        if (owner != current || extent == ALL)
            cameBack |= (*owner)->release_(owner == current);
    }
    return cameBack;
}

}  // namespace qro_base
