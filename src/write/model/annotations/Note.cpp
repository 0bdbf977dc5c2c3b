#include "write/model/annotations/Note.h"

#include <utility>

#include "text/nodes/NodeUtils.h"
#include "text/nodes/TextBoxNode.h"
#include "write/model/nodes/NoteRefNode.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write {

namespace {

// The offset in the body, then that in the text box, if any.
std::pair<int, int> findPlace(const Note& note) {
    const int position = note.GetPos();
    const qro_text::Node* root =
        position >= 0 ? qro_text::NodeUtils::GetRootNode(*note.GetNoteRefNode()) : nullptr;
    const ShapeNode* anchor = root && root->GetNodeType() == qro_text::NODE_TEXTBOX
                                  ? static_cast<const qro_text::TextBoxNode*>(root)->GetShapeNode()
                                  : nullptr;
    return anchor ? std::pair(qro_text::NodeUtils::GetAbsStart(*anchor), position)
                  : std::pair(position, -1);
}

}  // namespace

int Note::GetPos() const {
    return noteRefNode_ ? qro_text::NodeUtils::GetAbsStart(*noteRefNode_) : -1;
}

bool Note::operator<(const Note& other) const {
    return findPlace(*this) < findPlace(other);
}

}  // namespace qro_write
