#pragma once

#include "text/formats/RunFormat.h"
#include "write/model/Forward.h"

namespace qro_ctrl {
class CompoundEdit;
}

namespace qro_write_ctrl {

class WriteDocumentSession;

// The format that text typed at a position gets when it goes on with another format: links keep
// theirs to themselves, and nothing is typed hidden.
qro_text::RunFormat fitTypedFormat(WriteDocumentSession& session, const qro_write::Story& story,
                                   int position, qro_text::RunFormat format);

// The run format of what a command puts at a position. Within a line it looks like the text behind
// it. At the end it looks like what would be typed there, since the mark may still look like words
// that the line began with. A format that was chosen for typing counts everywhere.
int findInsertedLook(WriteDocumentSession& session, const qro_write::Story& story, int position);

// For an insertion that has moved the end of a line into one of its own: typing goes on there as
// before, so the mark takes the run format. Lines with text keep theirs.
void continueLook(WriteDocumentSession& session, const qro_write::Story& story, int position,
                  int runFormat, qro_ctrl::CompoundEdit* edit);

}  // namespace qro_write_ctrl
