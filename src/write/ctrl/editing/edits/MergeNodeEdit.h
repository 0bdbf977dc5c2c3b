#pragma once

#include <memory>

#include "text/nodes/CompositeNode.h"
#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"
#include "write/ctrl/session/Range.h"

namespace qro_write_ctrl {

// A node whose children went into another one, as when cells merge. It owns the emptied node.
class MergeNodeEdit : public StoryEdit {
public:
    MergeNodeEdit(WriteDocumentSession& session, int nodeType, const Range& target,
                  const Range& moved, const Range& source, int childIndex,
                  std::unique_ptr<qro_text::CompositeNode> emptied);

    void Undo() override;
    void Redo() override;
    int GetId() override { return EditId::MERGE_NODE; }
};

}  // namespace qro_write_ctrl
