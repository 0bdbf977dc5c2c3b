/*
 * Hands out shape ids cluster by cluster, from one table of owners and one of used counts, both
 * ordered by cluster number. A new id follows the drawing's last one until the cluster is full;
 * then the drawing moves on to another cluster. The mutex is held where owners are changed or
 * looked up by number. The other walks over the owners take no lock, so they must not run while
 * another thread changes the table.
 */
#include "drawing/model/ShapeIdManager.h"

#include <algorithm>
#include <mutex>
#include <set>

#include "drawing/model/IDrawingContainer.h"

namespace qro_drawing {

namespace {

// The binary drawing records allow no shape id above this. Numbers from files that do would leave
// no room for the ids of new shapes.
constexpr int MAX_SAVED_SHAPE_ID = 0x03FFD7FF;

}  // namespace

int ShapeIdManager::GetClusterNumber(int shapeId) const {
    return std::max(1, shapeId / CLUSTER_SIZE);
}

int ShapeIdManager::SetDrawingContainer(int clusterNumber, IDrawingContainer* container) {
    if (!container)
        return -1;
    // At most one past the highest number: with 3 as the highest, a request for 9 gets 4.
    int cluster = std::clamp(clusterNumber, 1, lastClusterNumber_ + 1);
    // Looked up before the lock below is taken, since this call locks the same mutex, which isn't
    // recursive.
    const IDrawingContainer* owner = GetDrawingContainer(cluster);
    if (owner && owner != container)
        cluster = lastClusterNumber_ + 1;
    const std::unique_lock lock(ownersMutex_);
    clusterOwners_[cluster] = container;
    lastClusterNumber_ = std::max(lastClusterNumber_, cluster);
    return cluster;
}

IDrawingContainer* ShapeIdManager::GetDrawingContainer(int clusterNumber) const {
    const std::shared_lock lock(ownersMutex_);
    const auto found = clusterOwners_.find(clusterNumber);
    return found != clusterOwners_.end() ? found->second : nullptr;
}

void ShapeIdManager::Remove(IDrawingContainer* container) {
    const std::unique_lock lock(ownersMutex_);
    for (auto& [cluster, owner] : clusterOwners_) {
        // The entry and its count stay, so a drawing given this cluster later goes on after the
        // ids already used.
        if (owner == container)
            owner = nullptr;
    }
}

int ShapeIdManager::IncreaseLastShapeId(IDrawingContainer* container) {
    if (!container)
        return 0;
    const int next = GetLastShapeId(container) + 1;
    if (next % CLUSTER_SIZE != 0) {
        usedCounts_[next / CLUSTER_SIZE] = next % CLUSTER_SIZE + 1;
        return next;
    }

    // Reached when no id is in use (next is 0) or the cluster is full: after 2047, next is 2048,
    // which may lie in another drawing's cluster.
    int cluster = GetLastClusterNumber(container);
    const bool isFresh = cluster > 0 && GetShapeIdCount(cluster) == 0;
    if (isFresh && next == 0) {
        usedCounts_[cluster] = 1;
        return 0;
    }
    if (!isFresh)
        cluster = SetDrawingContainer(lastClusterNumber_ + 1, container);
    // Counts the first id, which no shape gets, and the one given now: cluster 2 answers 2049.
    usedCounts_[cluster] = 2;
    return cluster * CLUSTER_SIZE + 1;
}

int ShapeIdManager::GetLastShapeId(const IDrawingContainer* container) const {
    int last = -1;
    for (const int cluster : GetClusterNumbers(container)) {
        const int count = GetShapeIdCount(cluster);
        if (count == 0)
            continue;
        // Cluster 2 with 3 ids in use gives 2 * 1024 + 3 - 1 = 2050.
        last = cluster * CLUSTER_SIZE + count - 1;
        // The first cluster with room is the one in use.
        if (count < CLUSTER_SIZE)
            break;
    }
    return last;
}

void ShapeIdManager::SetShapeIdCount(int clusterNumber, int count) {
    // The highest cluster accepted is 65525, whose last id, 65525 * 1024 + 1023, is exactly the
    // limit.
    if (clusterNumber < 1 || clusterNumber > MAX_SAVED_SHAPE_ID / CLUSTER_SIZE)
        return;
    usedCounts_[clusterNumber] = std::clamp(count, 0, CLUSTER_SIZE);
    lastClusterNumber_ = std::max(lastClusterNumber_, clusterNumber);
}

int ShapeIdManager::GetShapeIdCount(int clusterNumber) const {
    const auto found = usedCounts_.find(clusterNumber);
    return found != usedCounts_.end() ? found->second : 0;
}

std::vector<int> ShapeIdManager::GetClusterNumbers(const IDrawingContainer* container) const {
    if (!container)
        return {-1};
    std::vector<int> numbers;
    for (const auto& [cluster, owner] : clusterOwners_) {
        if (owner == container)
            numbers.push_back(cluster);
    }
    return numbers;
}

int ShapeIdManager::GetLastClusterNumber(const IDrawingContainer* container) const {
    const std::vector<int> numbers = GetClusterNumbers(container);
    return numbers.empty() ? -1 : numbers.back();
}

int ShapeIdManager::GetSavedShapeCount() const {
    int count = 0;
    for (const auto& [cluster, owner] : clusterOwners_) {
        if (owner)
            count += 1 + owner->GetSize();
    }
    return count;
}

int ShapeIdManager::CalculateDrawingContainerIndex(int clusterNumber) const {
    if (clusterNumber < 1)
        return 0;
    // A set, so that a drawing with several clusters counts once: if 1 and 2 are one drawing's and
    // 3 another's, cluster 3 answers 2.
    std::set<const IDrawingContainer*> earlier;
    for (const auto& [cluster, owner] : clusterOwners_) {
        if (owner && cluster < clusterNumber)
            earlier.insert(owner);
    }
    return 1 + static_cast<int>(earlier.size());
}

}  // namespace qro_drawing
