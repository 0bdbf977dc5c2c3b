#pragma once

namespace test_support {

// The allocation with this number fails, counted from 1 on the calling thread from now on. Like the
// standard one, `new` then asks the handler, and tries again when that returns. 0 ends it.
void failAllocation(int number);
// The same for so many allocations in a row, on whichever threads. 0 and 0 ends it.
void failAllocations(int number, int count);
// Whether any has failed.
bool hasAllocationFailed();

}  // namespace test_support
