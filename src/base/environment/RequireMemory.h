#pragma once

#include <cstddef>

namespace qro_base {

// Ends what is going on with std::bad_alloc when the process may not take that much more memory:
// long before the system would end the process. Call it while something grows that a file decides.
void RequireMemory(size_t bytes = 0);

}  // namespace qro_base
