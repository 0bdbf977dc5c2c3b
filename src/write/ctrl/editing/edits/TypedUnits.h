#pragma once

namespace qro_ctrl {
class ActionEdit;
class UndoManager;
}  // namespace qro_ctrl

namespace qro_write_ctrl {

// Lets the history's last edit take over another one that belongs to the same step, and only went
// on with its text: typed more, composed the word anew, or deleted letters. True when it did: the
// other one isn't needed any more. A long text would fill the memory with units and selections for
// each letter.
bool takeOverTyping(qro_ctrl::UndoManager& history, qro_ctrl::ActionEdit& edit);

}  // namespace qro_write_ctrl
