#pragma once

#include "common/graphics/Point.h"

namespace qro_write_ctrl {

// In twips. Nothing on a page is meant to be longer.
constexpr float LONGEST_PAPER = 31680;

// The geometry of a page or cell that is being laid out, and the place in it that layout has
// reached. Floating objects are positioned by it. Twips; "absolute" is relative to the page flow,
// everything else to the container.
struct AnchorInfo {
    // Where the text has got to, relative to the container.
    qro_graphics::Point GetTextPlace() const { return {columnX - originX, paragraphY - originY}; }

    float originX = 0;  // of the container, absolute
    float originY = 0;
    float leftMargin = 0;  // where the text area begins
    float topMargin = 0;
    float rightMargin = 0;  // how wide the area beside the text is
    float bottomMargin = 0;
    float columnX = 0;       // of the current column, absolute
    float columnY = 0;       // likewise
    float columnIndent = 0;  // from there to the text of the line, beside floating objects
    float paragraphY = 0;    // absolute
    float lineY = 0;         // absolute
    float characterX = 0;    // of the anchor, absolute
    float pageWidth = 0;     // of the container
    float pageHeight = 0;    // UNBOUNDED for a cell
    float textWidth = 0;     // between the margins
    float textHeight = 0;
    float columnWidth = 0;
    bool columnsRightToLeft = false;  // the next column is on the left
};

}  // namespace qro_write_ctrl
