#pragma once

#include <string>

#include "write/ctrl/editing/references/Hyperlinks.h"

namespace qro_write_ctrl {

class EditScope;

// What a command wants of the link at the selection.
struct HyperlinkRequest {
    HyperlinkTarget target;
    bool keepText;  // the link shows what is selected, or what it showed before
    std::u16string text;
};

// Puts a link in the place of the selection, and the caret behind it. False when there is no place
// for one.
bool placeHyperlink(EditScope& scope, const HyperlinkRequest& request);
// Changes the link that is selected. Does nothing when that is another number of links than one.
bool changeSelectedHyperlink(EditScope& scope, const HyperlinkRequest& request);

}  // namespace qro_write_ctrl
