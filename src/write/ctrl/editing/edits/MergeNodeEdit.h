#pragma once

#include <memory>

#include "text/nodes/CompositeNode.h"
#include "write/ctrl/editing/edits/AnnotationPlaces.h"
#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/NodePath.h"
#include "write/ctrl/editing/edits/StoryEdit.h"

namespace qro_write_ctrl {

// The children of a node go behind those of another one, as when cells merge, and the emptied node
// goes. Made instead of the change.
class MergeNodeEdit : public StoryEdit {
public:
    // Both stand in the same story, neither inside the other.
    MergeNodeEdit(WriteDocumentSession& session, qro_text::CompositeNode& source,
                  qro_text::CompositeNode& target);

    void Undo() override;
    void Redo() override;
    int GetId() override { return EditId::MERGE_NODE; }

private:
    void Merge(qro_text::CompositeNode& source, qro_text::CompositeNode& target);
    void OnMoved(const qro_text::CompositeNode& sourceParent,
                 const qro_text::CompositeNode& target);

    const NodePath sourceParent_;
    const int sourceIndex_;
    const NodePath target_;
    NodePath mergedTarget_;  // the emptied node may have stood in front of it
    int movedCount_ = 0;
    AnnotationPlaces places_;  // from one node to the other, before they merged
    std::unique_ptr<qro_text::CompositeNode> emptied_;  // while merged
};

}  // namespace qro_write_ctrl
