/*
 * Works out where a note stands from its reference node at each call, so that nothing has to be
 * updated when the text moves.
 */
#include "write/model/annotations/Note.h"

#include <utility>

#include "text/nodes/NodeUtils.h"
#include "write/model/annotations/TextPlace.h"
#include "write/model/nodes/NoteRefNode.h"

namespace qro_write {

int Note::GetPos() const {
    return noteRefNode_ ? qro_text::NodeUtils::GetAbsStart(*noteRefNode_) : -1;
}

bool Note::IsNumbered() const {
    return noteRefNode_ && !noteRefNode_->GetCustomMark();
}

const qro_text::Node* Note::GetPlace() const {
    return noteRefNode_ ? GetOutermostAnchor(*noteRefNode_) : nullptr;
}

bool Note::operator<(const Note& other) const {
    // A note without a reference has an empty place, which sorts before all others. Equal places
    // are ordered by id.
    const auto findPlace = [](const Note& note) {
        return std::pair(
            note.noteRefNode_ ? FindTextPlace(*note.noteRefNode_, note.GetPos()) : TextPlace(),
            note.id_);
    };
    return findPlace(*this) < findPlace(other);
}

}  // namespace qro_write
