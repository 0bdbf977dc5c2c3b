#pragma once

#include "write/ctrl/editing/EditAction.h"
#include "write/model/annotations/Note.h"

namespace qro_write_ctrl {

// Puts the mark of a new note behind what is selected, and the caret into the note's text. Only the
// body takes some, but not its text boxes.
bool insertNote(EditScope& scope, int noteType);

template <int NOTE_TYPE>
class InsertNote final : public EditAction<> {
public:
    using EditAction<>::EditAction;

    bool Edit(EditScope& scope) override { return insertNote(scope, NOTE_TYPE); }
};

using InsertFootnote = InsertNote<qro_write::Note::FOOTNOTE>;
using InsertEndnote = InsertNote<qro_write::Note::ENDNOTE>;

}  // namespace qro_write_ctrl
