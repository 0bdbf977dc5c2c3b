#include "write/ctrl/readers/VisibleParagraphReader.h"

#include "text/nodes/ParagraphNode.h"
#include "write/model/annotations/Field.h"
#include "write/model/nodes/FieldNode.h"

namespace qro_write_ctrl {

using qro_write::Field;

bool VisibleParagraphReader::Read(qro_text_ctrl::CharInfo& info, int& nodeType,
                                  bool& formatChanged) {
    if (state_ != STATE_PARAGRAPH || (IsRunEnd() && !MoveOn()))
        return false;
    ReadCharacter(info, nodeType, formatChanged);
    ++offset_;
    return true;
}

bool VisibleParagraphReader::ReadRun(int& runStart, int& runLength, int& nodeType,
                                     bool& formatChanged) {
    if (state_ != STATE_PARAGRAPH || (IsRunEnd() && !MoveOn()))
        return false;
    ReadWholeRun(runStart, runLength, nodeType, formatChanged);
    return true;
}

int VisibleParagraphReader::CheckState() {
    if (state_ == STATE_PARAGRAPH && IsRunEnd()) {
        if (GetPos() < static_cast<int>(root_->GetSize()))
            MoveToVisibleRunNode();
        else
            state_ = STATE_END;
    }
    if (state_ == STATE_END)
        Release();
    return state_;
}

char16_t VisibleParagraphReader::PeekCharacter() const {
    return paragraph_->GetText()[offset_];
}

bool VisibleParagraphReader::MoveOn() {
    if (run_->GetNodeType() == qro_text::NODE_SEPARATE_FIELD) {
        const Field* field = GetField();
        if (field && IsCodeShown(*field) && CanJumpTo(field->GetEndNode(), FORWARD))
            MoveToRunNode(*field->GetEndNode(), false);
    }
    return MoveToVisibleRunNode();
}

bool VisibleParagraphReader::MoveToVisibleRunNode() {
    while (MoveToNeighbourRun(FORWARD)) {
        if (IsRunHidden() || IsRunEnd())
            continue;
        if (!run_->IsField())
            return true;
        const Field* field = GetField();
        if (!field)
            continue;
        const bool codeShown = IsCodeShown(*field);
        switch (run_->GetNodeType()) {
            case qro_text::NODE_BEGIN_FIELD:
                if (codeShown)
                    return true;
                SkipCode(*field);
                break;
            case qro_text::NODE_SEPARATE_FIELD:
                if (codeShown)
                    return true;
                break;
            default:
                if (codeShown && !field->GetSeparatorNode())
                    return true;
        }
    }
    return false;
}

void VisibleParagraphReader::SkipCode(const Field& field) {
    qro_text::Node* codeEnd =
        field.GetSeparatorNode() ? field.GetSeparatorNode() : field.GetEndNode();
    if (CanJumpTo(codeEnd, FORWARD))
        MoveToRunNode(*codeEnd, true);
}

bool VisibleParagraphReader::HandleInitFieldState(qro_write::FieldNode& node) {
    const Field* field = node.GetField();
    if (!field)
        return true;
    const bool codeShown = IsCodeShown(*field);
    switch (node.GetNodeType()) {
        case qro_text::NODE_BEGIN_FIELD:
            if (!codeShown)
                SkipCode(*field);
            return !codeShown;
        case qro_text::NODE_SEPARATE_FIELD:
            return !codeShown;
        default:
            return !codeShown || field->GetSeparatorNode();
    }
}

bool VisibleParagraphReader::IsRunEnd() const {
    return offset_ >= run_->GetStart() + static_cast<int>(run_->GetSize());
}

void VisibleParagraphReader::ResetRunOffset() {
    offset_ = run_->GetStart();
}

void VisibleParagraphReader::MoveToRunEnd() {
    offset_ = run_->GetStart() + static_cast<int>(run_->GetSize());
}

}  // namespace qro_write_ctrl
