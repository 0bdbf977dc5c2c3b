#include "base/environment/MemoryReserve.h"

#include <sys/mman.h>

#include <new>

#include "base/environment/SpareMemory.h"

namespace qro_base {

namespace {

// Whom the process asked before. The handler is installed once and for good, as others may put
// theirs in front of it.
std::new_handler next = nullptr;

}  // namespace

thread_local MemoryReserve* MemoryReserve::current_ = nullptr;

MemoryReserve::MemoryReserve() : outer_(current_) {
    static const bool isInstalled = [] {
        next = std::set_new_handler(GiveMemory);
        return true;
    }();
    static_cast<void>(isInstalled);
    if (!Take() && !(SpareMemory::TakeBack(SpareMemory::ALL) && Take()))
        throw std::bad_alloc();
    current_ = this;
}

MemoryReserve::~MemoryReserve() {
    Release();
    current_ = outer_;
}

bool MemoryReserve::Take() {
    // Addresses only: no page is used before somebody writes into it.
    void* memory = mmap(nullptr, SIZE, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0);
    if (memory == MAP_FAILED)
        return false;
    memory_ = memory;
    return true;
}

bool MemoryReserve::Release() {
    if (!memory_)
        return false;
    munmap(memory_, SIZE);
    memory_ = nullptr;
    return true;
}

// Returning makes `new` try again.
void MemoryReserve::GiveMemory() {
    for (MemoryReserve* reserve = current_; reserve; reserve = reserve->outer_) {
        if (reserve->Release())
            return;
    }
    if (!next)
        throw std::bad_alloc();
    next();
}

}  // namespace qro_base
