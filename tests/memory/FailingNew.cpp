/*
 * Replaces the global operators new and delete so that tests can make chosen allocations fail.
 * There are two independent triggers: a countdown for the calling thread that fails once, and a
 * shared one that fails several times in a row on whichever threads allocate. Both are asked
 * before malloc is reached, and the flags they set last until a trigger is set again.
 */
#include "memory/FailingNew.h"

#include <atomic>
#include <cstdlib>
#include <new>

namespace {

// 0 means that nothing is planned, and the countdown rests there after its one failure.
thread_local int countdown = 0;
thread_local bool hasFailed = false;

// Of all threads: how many allocations still succeed, and how many fail after them.
std::atomic<int> remaining = 0;
std::atomic<int> failures = 0;
std::atomic<bool> hasAnyFailed = false;

bool mustFailEverywhere() {
    // The order matters: without planned failures nothing is counted. After failAllocations(3, 2),
    // two allocations lower remaining to 0 and succeed, the next two use up both failures, and the
    // fifth succeeds. The last test covers threads that get here together when one failure is
    // left.
    if (failures <= 0 || --remaining >= 0 || --failures < 0)
        return false;
    hasAnyFailed = true;
    return true;
}

// Called for each allocation.
bool mustFail() {
    if (mustFailEverywhere())
        return true;
    if (countdown == 0 || --countdown > 0)
        return false;
    hasFailed = true;
    return true;
}

}  // namespace

namespace test_support {

void failAllocation(int number) {
    countdown = number;
    hasFailed = false;
    hasAnyFailed = false;
}

void failAllocations(int number, int count) {
    // Failures goes to 0 first and is set last, so that no other thread fails by a half-changed
    // plan.
    failures = 0;
    hasAnyFailed = false;
    remaining = number - 1;
    failures = count;
}

bool hasAllocationFailed() {
    return hasFailed || hasAnyFailed;
}

}  // namespace test_support

void* operator new(size_t size) {
    for (;;) {
        // Each try counts as a new allocation. After a single planned failure the retry can
        // succeed, while a run of failures also uses up the retries.
        if (void* memory = mustFail() ? nullptr : std::malloc(size))
            return memory;
        const std::new_handler handler = std::get_new_handler();
        if (!handler)
            throw std::bad_alloc();
        handler();
    }
}

void* operator new[](size_t size) {
    return operator new(size);
}

void* operator new(size_t size, const std::nothrow_t& /*tag*/) noexcept {
    // This form reports failure by null at once and doesn't ask the handler.
    return mustFail() ? nullptr : std::malloc(size);
}

void* operator new[](size_t size, const std::nothrow_t& tag) noexcept {
    return operator new(size, tag);
}

// Memory comes from malloc in each form of new above, so each form of delete has to give it back
// with free.
void operator delete(void* memory) noexcept {
    std::free(memory);
}

void operator delete[](void* memory) noexcept {
    std::free(memory);
}

void operator delete(void* memory, size_t /*size*/) noexcept {
    std::free(memory);
}

void operator delete[](void* memory, size_t /*size*/) noexcept {
    std::free(memory);
}
