#pragma once

#include <vector>

#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"

namespace qro_write_ctrl {

// The formats of nodes in a story, in the order in which they changed. Neighbours that had the same
// format and got the same one are kept as one stretch, so that a long text takes little memory.
class NodeFormatEdit : public StoryEdit {
public:
    NodeFormatEdit(WriteDocumentSession& session, int storyId) : StoryEdit(session, storyId) {}

    // The node covers the text from `start` to `end`; of a run, that may be a part.
    void Add(int nodeType, int start, int end, int oldFormat, int newFormat);

    void Undo() override;
    void Redo() override;
    int GetId() override { return EditId::NODE_FORMAT; }

    int GetStretchCount() const { return static_cast<int>(stretches_.size()); }

private:
    struct Stretch {
        int nodeType;  // NODE_NONE for runs of any type
        int start;
        int end;
        int oldFormat;
        int newFormat;
    };

    void SetFormat(const Stretch& stretch, int format);

    std::vector<Stretch> stretches_;
};

}  // namespace qro_write_ctrl
