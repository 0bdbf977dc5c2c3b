#pragma once

#include <limits>

#include "text/formats/TextDirectionValue.h"

namespace qro_write_ctrl {

// Why a step of layout ended. Columns treat every other value like RESULT_NEXT.
enum LayoutResult : int {
    RESULT_NEXT = 0,              // go on with what follows; a line is full
    RESULT_NO_ROOM = 1,           // the rest belongs in the next column or on the next page
    RESULT_END = 2,               // the story has ended, or the pass was told to stop
    RESULT_REDO_PAGE = 4,         // a floating object lies above the text that anchors it
    RESULT_PAGE_BREAK = 5,
    RESULT_SECTION_BREAK = 6,     // the next section starts on a new page
    RESULT_COLUMN_BREAK = 8,
    RESULT_PARAGRAPH_BREAK = 11,
    RESULT_STOPPED = 12,          // a pass ended before the story did
    RESULT_CLEARING_BREAK = 13,   // a line break that goes below the floating objects
    RESULT_NEXT_ITEM = 14         // the line goes on with another item
};

// Whether a break sends what follows to another column or page.
constexpr bool EndsColumn(LayoutResult result) {
    return result == RESULT_PAGE_BREAK || result == RESULT_SECTION_BREAK ||
           result == RESULT_COLUMN_BREAK;
}

// What the line splitter and the positioning code ask floating objects. Anchors are
// qro_write::AnchorValue::TYPE.
struct FloatingLayoutValue {
    enum WrapType : int {
        WRAP_SQUARE = 0,
        WRAP_TIGHT = 1,
        WRAP_BEHIND_TEXT = 2,
        WRAP_IN_FRONT_OF_TEXT = 3,
        WRAP_THROUGH = 4,
        WRAP_TOP_AND_BOTTOM = 5
    };
    // The sides on which text may flow.
    enum WrapText : int {
        TEXT_BOTH_SIDES = 0,
        TEXT_LEFT = 1,
        TEXT_RIGHT = 2,
        TEXT_LARGEST = 3,
        TEXT_NONE = 4
    };
    // Without an alignment the offset applies.
    enum HAlign : int {
        H_NONE = -1,
        H_LEFT = 0,
        H_CENTER = 1,
        H_RIGHT = 2,
        H_INSIDE = 3,
        H_OUTSIDE = 4
    };
    enum VAlign : int {
        V_NONE = -1,
        V_INLINE = 0,
        V_TOP = 1,
        V_CENTER = 2,
        V_BOTTOM = 3,
        V_INSIDE = 4,
        V_OUTSIDE = 5
    };
    enum PosType : int {
        POS_DISTANCE = 0,  // twips from the reference edge
        POS_FRACTION = 1   // of the reference extent
    };
};

// The extent of room without a limit, in twips.
constexpr float UNBOUNDED = std::numeric_limits<float>::max();

// Whether upright lines follow each other from right to left.
constexpr bool IsRightToLeftStack(qro_text::TextDirectionValue::DIRECTION direction) {
    using qro_text::TextDirectionValue;
    return direction == TextDirectionValue::TB_RL || direction == TextDirectionValue::TB_RL_V;
}

}  // namespace qro_write_ctrl
