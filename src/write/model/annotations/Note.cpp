#include "write/model/annotations/Note.h"

#include "text/nodes/NodeUtils.h"
#include "write/model/nodes/NoteRefNode.h"

namespace qro_write {

int Note::GetPos() const {
    return noteRefNode_ ? qro_text::NodeUtils::GetAbsStart(*noteRefNode_) : -1;
}

}  // namespace qro_write
