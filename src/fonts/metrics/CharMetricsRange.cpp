/*
 * Sizes bitmaps in whole bytes, rounding up: 0 to 8 needs 2.
 */
#include "fonts/metrics/CharMetricsRange.h"

namespace qro_common {

int getByteSize(int first, int last) {
    const int count = last - first + 1;
    return count / 8 + (count % 8 != 0 ? 1 : 0);
}

}  // namespace qro_common
