/*
 * Reads runs from back to front and skips the part of a field that isn't shown. Going backward, a
 * field's end mark comes first: with the code shown, reading jumps from there to before the
 * separator, past the result. With the result shown, it jumps from the separator to before the
 * begin mark, past the code.
 */
#include "write/ctrl/readers/ReverseParagraphReader.h"

#include "text/nodes/Node.h"
#include "write/model/annotations/Field.h"
#include "write/model/nodes/FieldNode.h"

namespace qro_write_ctrl {

using qro_write::Field;

bool ReverseParagraphReader::ReadRun(int& runStart, int& runLength, int& nodeType,
                                     bool& formatChanged) {
    if (state_ != STATE_PARAGRAPH)
        return false;
    ReadWholeRun(runStart, runLength, nodeType, formatChanged);
    return true;
}

bool ReverseParagraphReader::HandleFieldMark(const Field& field, bool codeShown) {
    switch (run_->GetNodeType()) {
        case qro_text::NODE_END_FIELD:
            if (codeShown)
                JumpBefore(field.GetSeparatorNode());
            return !codeShown;
        case qro_text::NODE_SEPARATE_FIELD:
            if (!codeShown)
                JumpBefore(field.GetBeginNode());
            return codeShown;
        default:
            return codeShown && !field.GetSeparatorNode();
    }
}

bool ReverseParagraphReader::HandleInitFieldState(const Field& field, bool codeShown) {
    // Text that is read from the end of a field on starts in front of that mark.
    const bool isEnd = run_->GetNodeType() == qro_text::NODE_END_FIELD;
    // This call can jump to another run, which is why the mark's type is taken beforehand.
    const bool isShown = HandleFieldMark(field, codeShown);
    return isEnd ? !codeShown : !isShown;
}

void ReverseParagraphReader::JumpBefore(qro_text::Node* mark) {
    if (CanJumpTo(mark))
        MoveToRunNode(*mark, true);
    else
        MoveToRunEnd();
}

}  // namespace qro_write_ctrl
