#pragma once

namespace test_support {

// The allocation with this number fails, counted from 1 on the calling thread from now on. Like the
// standard one, `new` then asks the handler, and tries again when that returns. 0 ends it.
void failAllocation(int number);
// Whether it has failed.
bool hasAllocationFailed();

}  // namespace test_support
