/*
 * Asks the environment's memory checker and throws when it refuses; without a checker, every
 * request passes.
 */
#include "base/environment/RequireMemory.h"

#include <new>

#include "base/environment/Environment.h"

namespace qro_base {

void RequireMemory(size_t bytes) {
    IMemoryChecker* checker = Environment::GetInstance()->GetMemoryChecker();
    if (checker && !checker->CanAlloc(bytes))
        throw std::bad_alloc();
}

}  // namespace qro_base
