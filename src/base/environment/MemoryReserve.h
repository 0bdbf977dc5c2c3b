#pragma once

#include <cstddef>

namespace qro_base {

// Memory put aside for work that must not end in the middle, as a change of a document: it is whole
// only before and after. While the reserve lives, its thread gets it when the system has no more
// memory for `new`.
class MemoryReserve {
public:
    // Throws std::bad_alloc when there isn't that much left: the work must not begin.
    MemoryReserve();
    ~MemoryReserve();
    MemoryReserve(const MemoryReserve&) = delete;
    MemoryReserve& operator=(const MemoryReserve&) = delete;

private:
    static void GiveMemory();
    bool Take();
    bool Release();

    static constexpr size_t SIZE = size_t{4} << 20;
    static thread_local MemoryReserve* current_;

    void* memory_ = nullptr;
    MemoryReserve* const outer_;
};

}  // namespace qro_base
