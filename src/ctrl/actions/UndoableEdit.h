#pragma once

#include "base/NonCopyable.h"
#include "ctrl/actions/UndoableEditVisitor.h"

namespace qro_ctrl {

// A change of the model that can be taken back and made again.
class UndoableEdit : public qro_base::NonCopyable {
public:
    // Called with an edit (an UndoableEdit*) and the argument of the caller.
    using Callback = void (*)(void* edit, void* argument);

    virtual void Undo() = 0;
    virtual void Redo() = 0;
    // An insignificant edit is undone and redone together with the significant one before it.
    virtual bool IsSignificant() = 0;
    // Tells which kind of edit it is.
    virtual int GetId() = 0;
    // Show the edits that an undo or a redo is about to run.
    virtual void PreUndo(Callback /*callback*/, void* /*argument*/) {}
    virtual void PreRedo(Callback /*callback*/, void* /*argument*/) {}
    virtual bool Visit(UndoableEditVisitor& visitor) { return visitor.Visit(*this); }
};

}  // namespace qro_ctrl
