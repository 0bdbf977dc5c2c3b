#pragma once

#include <vector>

namespace qro_write {
class Note;
}

namespace qro_write_ctrl {

class CrossTableLayoutRef;
class FloatingTableLayout;

// The notes of one kind that the next page has to go on with.
struct NoteCarry {
    bool IsEmpty() const { return notes.empty() && !table; }

    std::vector<qro_write::Note*> notes;
    int resumePosition = 0;              // in the story of the first note; 0 for its start
    bool rightToLeft = false;            // the paragraph in which the first note stopped
    CrossTableLayoutRef* table = nullptr;  // a table in which it stopped; not owned
    // How many notes the finished columns of a page refer to.
    int pageNumber = 0;
    int pageCount = 0;
};

// What a page leaves to the next one. It is kept with the page, so that a later pass can resume
// there. The layouts that it points to belong to that page.
struct PassCarry {
    bool IsEmpty() const {
        return footNotes.IsEmpty() && endNotes.IsEmpty() && !crossTable && !floatingTable;
    }

    NoteCarry footNotes;
    NoteCarry endNotes;
    CrossTableLayoutRef* crossTable = nullptr;
    FloatingTableLayout* floatingTable = nullptr;
};

}  // namespace qro_write_ctrl
