#include "memory/FailingNew.h"

#include <cstdlib>
#include <new>

namespace {

thread_local int countdown = 0;
thread_local bool hasFailed = false;

// Called for each allocation.
bool mustFail() {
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
}

bool hasAllocationFailed() {
    return hasFailed;
}

}  // namespace test_support

void* operator new(size_t size) {
    for (;;) {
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
    return mustFail() ? nullptr : std::malloc(size);
}

void* operator new[](size_t size, const std::nothrow_t& tag) noexcept {
    return operator new(size, tag);
}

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
