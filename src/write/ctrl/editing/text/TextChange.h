#pragma once

#include <string_view>

#include "write/model/Forward.h"

namespace qro_write_ctrl {

class Range;

// What is new in a text that takes the place of another one. The letters that both begin and end
// with stay, and with them whatever hangs on them.
struct TextChange {
    // What goes.
    int start;
    int end;
    // What comes there, looking like the letter at an offset. Either may be empty.
    std::u16string_view text;
    int look;
    // The letters of the old text, from the first to the last.
    int oldStart;
    int oldEnd;
};

// The range lies in one paragraph and has letters.
TextChange findTextChange(const qro_write::Story& story, const Range& replaced,
                          std::u16string_view text);

}  // namespace qro_write_ctrl
