#pragma once

#include <deque>
#include <memory>
#include <mutex>
#include <unordered_map>

#include "platform/shaping/ShapedRun.h"

namespace qro_ni {

// Keeps how text was shaped: the same words come back whenever a page is laid out or drawn. Any
// thread may ask.
class ComplexScriptCacheManager {
public:
    static constexpr size_t MAX_BYTES = 16 << 20;

    // The cache of the process.
    static ComplexScriptCacheManager& GetInstance();

    explicit ComplexScriptCacheManager(size_t maxBytes = MAX_BYTES) : maxBytes_(maxBytes) {}
    ComplexScriptCacheManager(const ComplexScriptCacheManager&) = delete;
    ComplexScriptCacheManager& operator=(const ComplexScriptCacheManager&) = delete;

    // Null when the run isn't known.
    std::shared_ptr<const ShapedRun> Find(const ShapedRunKey& key) const;
    // Drops the oldest runs when there is no room. What is known already stays as it is.
    void Add(const ShapedRunKey& key, std::shared_ptr<const ShapedRun> run);
    void Clear();

private:
    using Runs = std::unordered_map<ShapedRunKey, std::shared_ptr<const ShapedRun>>;

    static size_t CountBytes(const Runs::value_type& run);

    const size_t maxBytes_;
    mutable std::mutex mutex_;
    Runs runs_;
    std::deque<const Runs::value_type*> oldest_;  // first
    size_t bytes_ = 0;
};

}  // namespace qro_ni
