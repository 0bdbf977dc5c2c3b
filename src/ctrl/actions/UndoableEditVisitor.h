#pragma once

namespace qro_ctrl {

class UndoableEdit;

// Goes through the edits of an action. Answering false ends the walk.
class UndoableEditVisitor {
public:
    virtual ~UndoableEditVisitor() = default;
    virtual bool Visit(UndoableEdit& /*edit*/) { return true; }
};

}  // namespace qro_ctrl
