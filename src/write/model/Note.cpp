/*
 * Answers a note's absolute position through its reference node, -1 without one.
 */
#include "write/model/Note.h"

#include "text/NodeUtils.h"
#include "write/model/NoteRefNode.h"

namespace qro_write {

int Note::GetPos() const {
    return noteRefNode_ ? qro_text::NodeUtils::GetAbsStart(*noteRefNode_) : -1;
}

}  // namespace qro_write
