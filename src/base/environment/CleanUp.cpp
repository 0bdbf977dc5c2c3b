#include "base/environment/CleanUp.h"

#include <sys/mman.h>

#include <atomic>
#include <chrono>
#include <exception>
#include <new>
#include <thread>

namespace qro_base {

namespace {

constexpr size_t RESERVE_SIZE = size_t{4} << 20;

std::atomic<void*> reserve = nullptr;
std::new_handler nextHandler = nullptr;
thread_local int depth = 0;

// Addresses only: no page is used before somebody writes into it. Without that much memory there is
// no reserve until the next time.
void FillReserve() {
    if (reserve)
        return;
    void* memory =
        mmap(nullptr, RESERVE_SIZE, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0);
    void* none = nullptr;
    if (memory != MAP_FAILED && !reserve.compare_exchange_strong(none, memory))
        munmap(memory, RESERVE_SIZE);
}

// Returning makes `new` try again.
void GiveMemory() {
    constexpr int MAX_WAITS = 5000;
    static thread_local int waits = 0;
    if (depth == 0 && std::uncaught_exceptions() == 0) {
        waits = 0;
        if (!nextHandler)
            throw std::bad_alloc();
        nextHandler();
    } else if (void* memory = reserve.exchange(nullptr)) {
        munmap(memory, RESERVE_SIZE);
    } else if (++waits > MAX_WAITS) {
        throw std::bad_alloc();
    } else {
        // Other threads fail as well, and give back what they have.
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
}

}  // namespace

void CleanUp::Prepare() {
    FillReserve();
    nextHandler = std::set_new_handler(GiveMemory);
}

CleanUp::CleanUp() {
    ++depth;
    FillReserve();
}

CleanUp::~CleanUp() {
    --depth;
}

}  // namespace qro_base
