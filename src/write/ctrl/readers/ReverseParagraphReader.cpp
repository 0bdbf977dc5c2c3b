#include "write/ctrl/readers/ReverseParagraphReader.h"

#include "text/nodes/Node.h"
#include "write/model/annotations/Field.h"
#include "write/model/nodes/FieldNode.h"

namespace qro_write_ctrl {

using qro_write::Field;

bool ReverseParagraphReader::Read(qro_text_ctrl::CharInfo& info, int& nodeType,
                                  bool& formatChanged) {
    if (state_ != STATE_PARAGRAPH || (IsRunEnd() && !MoveToVisibleRunNode()))
        return false;
    ReadCharacter(info, nodeType, formatChanged);
    --offset_;
    return true;
}

bool ReverseParagraphReader::ReadRun(int& runStart, int& runLength, int& nodeType,
                                     bool& formatChanged) {
    if (state_ != STATE_PARAGRAPH)
        return false;
    ReadWholeRun(runStart, runLength, nodeType, formatChanged);
    return true;
}

int ReverseParagraphReader::CheckState() {
    if (state_ == STATE_PARAGRAPH && IsRunEnd()) {
        // A single character in front of the run is left out too: callers count on it.
        if (GetPos() > 0)
            MoveToVisibleRunNode();
        else
            state_ = STATE_END;
    }
    if (state_ == STATE_END)
        Release();
    return state_;
}

bool ReverseParagraphReader::MoveToVisibleRunNode() {
    while (MoveToNeighbourRun(BACKWARD)) {
        if (IsRunHidden() || IsRunEnd())
            continue;
        if (!run_->IsField())
            return true;
        const Field* field = GetField();
        if (!field)
            continue;
        const bool codeShown = IsCodeShown(*field);
        switch (run_->GetNodeType()) {
            case qro_text::NODE_END_FIELD:
                if (!codeShown)
                    return true;
                JumpBefore(field->GetSeparatorNode());
                break;
            case qro_text::NODE_SEPARATE_FIELD:
                if (codeShown)
                    return true;
                JumpBefore(field->GetBeginNode());
                break;
            default:
                if (codeShown && !field->GetSeparatorNode())
                    return true;
        }
    }
    return false;
}

bool ReverseParagraphReader::HandleInitFieldState(qro_write::FieldNode& node) {
    const Field* field = node.GetField();
    if (!field)
        return true;
    const bool codeShown = IsCodeShown(*field);
    switch (node.GetNodeType()) {
        case qro_text::NODE_BEGIN_FIELD:
            return !codeShown || field->GetSeparatorNode();
        case qro_text::NODE_SEPARATE_FIELD:
            if (!codeShown)
                JumpBefore(field->GetBeginNode());
            return !codeShown;
        default:
            if (codeShown)
                JumpBefore(field->GetSeparatorNode());
            return !codeShown;
    }
}

void ReverseParagraphReader::JumpBefore(qro_text::Node* mark) {
    if (CanJumpTo(mark, BACKWARD))
        MoveToRunNode(*mark, true);
    else
        MoveToRunEnd();
}

bool ReverseParagraphReader::IsRunEnd() const {
    return offset_ < run_->GetStart();
}

void ReverseParagraphReader::ResetRunOffset() {
    offset_ = run_->GetStart() + static_cast<int>(run_->GetSize()) - 1;
}

void ReverseParagraphReader::MoveToRunEnd() {
    offset_ = run_->GetStart() - 1;
}

}  // namespace qro_write_ctrl
