#pragma once

#include "write/model/Forward.h"

namespace qro_write_ctrl {

class Range;

// Page numbers and dates are worked out anew again and again, so other words can't take their
// place.

// Whether a part of a text shows any of them.
bool showsComputedResult(qro_write::Document& document, const Range& range);
// Whether a field shows the number of a page, or how many there are.
bool isPageNumber(qro_write::Document& document, int storyId, const qro_write::Field& field);

}  // namespace qro_write_ctrl
