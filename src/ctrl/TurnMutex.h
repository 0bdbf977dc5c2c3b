#pragma once

#include <mutex>

namespace qro_ctrl {

// A recursive mutex, of which each document has one. It tells whether the calling thread holds any:
// two threads that each hold one and wait for the other's would wait for ever.
class TurnMutex {
public:
    void lock() {
        mutex_.lock();
        ++heldCount_;
    }
    bool try_lock() {
        const bool isTaken = mutex_.try_lock();
        heldCount_ += isTaken;
        return isTaken;
    }
    void unlock() {
        --heldCount_;
        mutex_.unlock();
    }

    static bool IsAnyHeld() { return heldCount_ > 0; }

private:
    static inline thread_local int heldCount_ = 0;

    std::recursive_mutex mutex_;
};

}  // namespace qro_ctrl
