#pragma once

#include "write/model/Forward.h"

namespace qro_write_filter {

// The paragraph format with which a new paragraph runs in a direction, and looks like one of the
// given format. -1 is no format of its own.
int chooseDirection(qro_write::Document& document, int paragraphFormat, bool rightToLeft);

}  // namespace qro_write_filter
