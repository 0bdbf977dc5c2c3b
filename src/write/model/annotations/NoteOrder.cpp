/*
 * Remembers the index of the last note and the numbered notes before it, and counts only those
 * between it and the next one asked for. The state fits one list that doesn't change: after notes
 * are added, removed or sorted, or for the other kind, a new object is needed.
 */
#include "write/model/annotations/NoteOrder.h"

#include <algorithm>
#include <functional>

#include "write/model/annotations/Note.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/nodes/NodeUtils.h"

namespace qro_write {

namespace {

using NoteList = NoteManager::NoteList;

// The place of the note, which is likely near the other one. The end of the list without it.
size_t FindNear(const NoteList& notes, const Note& note, size_t near) {
    // Looks at near, then one step behind and before it, then two, and so on, so a neighbour is
    // found at once.
    for (size_t distance = 0; distance <= notes.size(); ++distance) {
        const size_t behind = near + distance;
        if (behind < notes.size() && notes[behind] == &note)
            return behind;
        // Wraps around when distance exceeds near, so the condition below has to test that first.
        const size_t before = near - distance;
        if (distance <= near && before < notes.size() && notes[before] == &note)
            return before;
    }
    return notes.size();
}

}  // namespace

void NoteOrder::MoveTo(const NoteManager& manager, const Note& note) {
    const NoteList& notes =
        note.GetNoteType() == Note::ENDNOTE ? manager.GetEndNotes() : manager.GetFootNotes();
    const size_t index = FindNear(notes, note, index_);
    const auto [first, last] = std::minmax(index_, index);
    const auto passed = static_cast<int>(std::count_if(
        notes.begin() + static_cast<ptrdiff_t>(first), notes.begin() + static_cast<ptrdiff_t>(last),
        std::mem_fn(&Note::IsNumbered)));
    // From index 2 to 5 the numbered ones among 2, 3 and 4 are added; on the way back the same
    // ones are subtracted.
    numberedBefore_ += index >= index_ ? passed : -passed;
    index_ = index;
}

int NoteOrder::GetDocumentOrder(const NoteManager& notes, const Note& note) {
    MoveTo(notes, note);
    return numberedBefore_;
}

int NoteOrder::GetSectionOrder(const NoteManager& notes, const Note& note) {
    MoveTo(notes, note);
    const qro_text::CompositeNode* section =
        NodeUtils::GetParentMatchedType(qro_text::NODE_SECTION, note.GetPlace());
    if (!section_ || section != section_ || numberedBefore_ < numberedBeforeSection_) {
        section_ = section;
        // Counted in full only when the section changes or the note lies before its start. With 12
        // numbered notes before it in the document and 3 in the section, the section starts at 9;
        // a later note with 13 then gets 4 without counting.
        numberedBeforeSection_ = numberedBefore_ - notes.GetSectionOrder(note);
    }
    return numberedBefore_ - numberedBeforeSection_;
}

}  // namespace qro_write
