#pragma once

#include <algorithm>
#include <unordered_set>
#include <vector>

namespace qro_write {

// Takes items out of a list and answers those that were in it. `items` may be the list itself.
template <typename T>
std::vector<T*> TakeFromList(std::vector<T*>& list, const std::vector<T*>& items) {
    const std::unordered_set<const T*> leaving(items.begin(), items.end());
    const auto firstTaken = std::stable_partition(
        list.begin(), list.end(), [&leaving](const T* item) { return !leaving.contains(item); });
    std::vector<T*> taken(firstTaken, list.end());
    list.erase(firstTaken, list.end());
    return taken;
}

}  // namespace qro_write
