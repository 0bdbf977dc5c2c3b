#pragma once

#include <atomic>
#include <cstdint>
#include <functional>

namespace qro_base {

// Memory whose owner can do without it, because what it holds can be made again. Memory checkers
// take it back before they refuse anybody.
class SpareMemory {
public:
    // The function gives back what it can, but for what is in use right now when it is told to keep
    // that, and answers whether it gave back anything. Any thread may call it, with any lock held:
    // it must not wait.
    using Release = std::function<bool(bool keepsCurrent)>;

    explicit SpareMemory(Release release);
    // Waits until nobody calls the function.
    ~SpareMemory();
    SpareMemory(const SpareMemory&) = delete;
    SpareMemory& operator=(const SpareMemory&) = delete;

    void MarkAsUsed() { lastUse_ = ++useCount_; }

    enum Extent {
        UNUSED,  // all but the owner that used its memory last
        ALL      // also that owner, which keeps what it uses
    };
    // Answers whether any memory came back.
    static bool TakeBack(Extent extent);

private:
    static std::atomic<uint64_t> useCount_;

    const Release release_;
    std::atomic<uint64_t> lastUse_ = 0;
};

}  // namespace qro_base
