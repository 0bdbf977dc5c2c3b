#pragma once

#include <optional>

#include "write/ctrl/layout/LayoutTypes.h"
#include "write/model/formats/Tab.h"

namespace qro_write_ctrl {

// Where the tabs of a line block stand, while it is built. Positions are twips along the line from
// the paragraph's indent origin.
struct TabInfo {
    float origin = 0;              // of the next item
    float rightLimit = UNBOUNDED;  // no stop lies beyond it
    float contentStart = 0;        // of the text behind the pending tab
    float decimalPosition = -1;    // of the separator met behind a decimal tab, -1 for none
    // Of the text behind the pending tab that runs in another direction, and so is an item of its
    // own. Only while the line is built; afterwards the item's length tells where that begins.
    float nextItemsWidth = 0;
    float itemLength = UNBOUNDED;
    std::optional<qro_write::Tab> pendingTab;  // centred, right or decimal; its text isn't complete
};

}  // namespace qro_write_ctrl
