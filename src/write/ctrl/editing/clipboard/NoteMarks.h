#pragma once

#include "write/model/Forward.h"

namespace qro_ctrl {
class CompoundEdit;
}
namespace qro_text {
class CompositeNode;
}

namespace qro_write_ctrl {

class ClipContents;
class WriteDocumentSession;

// The text of a note begins with a mark of its own, which shows the note's number. Anywhere else it
// would pass for the place of the note.

// In a copy of text from a story, such marks lead to no note of the document any more.
void partNoteMarks(const qro_write::Story& story, const qro_text::CompositeNode& copy);

// A note that has lost its mark takes it from the text that was pasted into it. All others of that
// text are removed, and those of comments where there can't be any. Answers how many.
int settleMarks(WriteDocumentSession& session, const ClipContents& clip,
                const qro_write::Story& story, int start, qro_ctrl::CompoundEdit* edit);

}  // namespace qro_write_ctrl
