#pragma once

#include "write/ctrl/actions/DocumentAction.h"

namespace qro_write_ctrl {

// Keys at the start of a list paragraph. They answer whether they are used up.

// Backspace takes the paragraph out of its list.
bool endListItem(const ActionRequest& request);
// So does Enter in an empty one, but first it climbs the levels.
bool climbFromEmptyListItem(const ActionRequest& request);
// Tab goes down a level, if there is one.
bool descendListItem(const ActionRequest& request);
// Backwards it goes up, and has no effect on the uppermost one.
bool climbListItem(const ActionRequest& request);

}  // namespace qro_write_ctrl
