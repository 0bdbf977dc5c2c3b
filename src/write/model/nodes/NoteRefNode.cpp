#include "write/model/nodes/NoteRefNode.h"

#include "write/model/annotations/Note.h"

namespace qro_write {

int NoteRefNode::GetNodeType() const {
    switch (note_ ? note_->GetNoteType() : 0) {
        case Note::FOOTNOTE:
            return qro_text::NODE_FOOTNOTE_REF;
        case Note::ENDNOTE:
            return qro_text::NODE_ENDNOTE_REF;
        default:
            return qro_text::NODE_NONE;
    }
}

}  // namespace qro_write
