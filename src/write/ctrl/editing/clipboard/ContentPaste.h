#pragma once

#include "write/ctrl/editing/clipboard/ClipContents.h"

namespace qro_write_ctrl {

class EditScope;
class Range;

// Whether a story may hold the content: only the body has notes and sections, and the text of notes
// and shapes no shapes but pictures and charts in line with it.
bool canPaste(const ClipContents& clip, const qro_write::Story& story);

// Puts a copy of the content in the place of a range, and the caret behind it. False when the place
// doesn't take it; the scope takes back what was done until then.
bool pasteContentsAt(EditScope& scope, const ClipContents& clip, Range range);

}  // namespace qro_write_ctrl
