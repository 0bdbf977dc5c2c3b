/*
 * Holds shaped runs by key within a limit of bytes, under one mutex. Add queues each new entry
 * behind the older ones and evicts from the front; Find leaves the queue alone, so age counts from
 * insertion and not from the last use. A caller's shared_ptr keeps a run alive after its eviction.
 */
#include "platform/shaping/ComplexScriptCacheManager.h"

#include <utility>

namespace qro_ni {

ComplexScriptCacheManager& ComplexScriptCacheManager::GetInstance() {
    static auto* const instance = new ComplexScriptCacheManager;
    return *instance;
}

std::shared_ptr<const ShapedRun> ComplexScriptCacheManager::Find(const ShapedRunKey& key) const {
    const std::lock_guard lock(mutex_);
    const auto found = runs_.find(key);
    return found != runs_.end() ? found->second : nullptr;
}

void ComplexScriptCacheManager::Add(const ShapedRunKey& key, std::shared_ptr<const ShapedRun> run) {
    const std::lock_guard lock(mutex_);
    const auto [added, isNew] = runs_.try_emplace(key, std::move(run));
    if (!isNew)
        return;
    // An unordered_map never moves its entries, even when it rehashes, so this pointer holds until
    // the entry is erased.
    oldest_.push_back(&*added);
    bytes_ += CountBytes(*added);
    // A run larger than the limit evicts all the others and then itself, which brings the count
    // back to 0 and ends the loop.
    while (bytes_ > maxBytes_) {
        bytes_ -= CountBytes(*oldest_.front());
        runs_.erase(runs_.find(oldest_.front()->first));
        oldest_.pop_front();
    }
}

void ComplexScriptCacheManager::Clear() {
    const std::lock_guard lock(mutex_);
    runs_.clear();
    oldest_.clear();
    bytes_ = 0;
}

size_t ComplexScriptCacheManager::CountBytes(const Runs::value_type& run) {
    const ShapedRun& shaped = *run.second;
    return sizeof run + sizeof shaped + run.first.text.size() * sizeof(char16_t) +
           shaped.glyphs.size() * sizeof(ShapedGlyph) +
           shaped.edges.size() * sizeof(ShapedRun::Edges);
}

}  // namespace qro_ni
