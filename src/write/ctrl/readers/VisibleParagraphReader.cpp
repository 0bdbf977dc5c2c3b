/*
 * Moves through the runs of a paragraph and decides at fields whether their code or their result
 * is read. ReadRun reads on in the current run and, when that is used up, goes to the next visible
 * one through MoveOn. HandleFieldMark judges the marks of a field and jumps past a code that isn't
 * shown. The letter searches look around the current offset in the paragraph's text and leave the
 * reader where it is.
 */
#include "write/ctrl/readers/VisibleParagraphReader.h"

#include <algorithm>

#include "base/characters/CharacterType.h"
#include "text/nodes/ParagraphNode.h"
#include "write/model/annotations/Field.h"
#include "write/model/fields/FieldWithoutResult.h"
#include "write/model/nodes/FieldNode.h"

namespace qro_write_ctrl {

using qro_base::CharacterType;
using qro_write::Field;

namespace {

constexpr int MAX_DISTANCE = 200;  // to the nearest letter

bool IsRightToLeftLetter(char16_t code) {
    // A search that found no letter gives 0, which lies in none of these ranges and so counts as
    // not right to left.
    return (code >= 0x0590 && code <= 0x08FF) || (code >= 0xFB1D && code <= 0xFDFF) ||
           (code >= 0xFE70 && code <= 0xFEFC);
}

}  // namespace

bool VisibleParagraphReader::ReadRun(int& runStart, int& runLength, int& nodeType,
                                     bool& formatChanged) {
    if (state_ != STATE_PARAGRAPH || (IsRunEnd() && !MoveOn()))
        return false;
    ReadWholeRun(runStart, runLength, nodeType, formatChanged);
    return true;
}

char16_t VisibleParagraphReader::PeekCharacter() const {
    return paragraph_->GetText()[offset_];
}

char16_t VisibleParagraphReader::PeekNext() const {
    const auto& text = paragraph_->GetText();
    return offset_ < text.Size() ? text[offset_] : u'\0';
}

char16_t VisibleParagraphReader::FindLetter() const {
    const char16_t last = FindLetter(offset_ - 1, -1);
    return last != 0 ? last : FindLetter(offset_, 1);
}

char16_t VisibleParagraphReader::FindLetter(int offset, int step) const {
    const auto& text = paragraph_->GetText();
    // Looks at 200 characters at most, the first included. A start of -1, with nothing read yet,
    // ends the loop at once and gives 0.
    for (int count = 0; count < MAX_DISTANCE && offset >= 0 && offset < text.Size(); ++count) {
        if (CharacterType::charTypes[text[offset]] & CharacterType::LETTER)
            return text[offset];
        offset += step;
    }
    return 0;
}

bool VisibleParagraphReader::IsLastLetter() const {
    const char16_t last = paragraph_->GetText()[GetLastOffset()];
    return CharacterType::charTypes[last] & CharacterType::LETTER;
}

bool VisibleParagraphReader::IsBesideRightToLeftLetter() const {
    return IsRightToLeftLetter(FindLetter(GetLastOffset(), -1)) ||
           IsRightToLeftLetter(FindLetter(offset_, 1));
}

bool VisibleParagraphReader::MoveOn() {
    // Behind the separator of a field whose code is shown comes its result. The jump to the end
    // mark keeps that from being read as well.
    if (run_->GetNodeType() == qro_text::NODE_SEPARATE_FIELD) {
        const Field* field = GetField();
        if (field && IsCodeShown(*field) && CanJumpTo(field->GetEndNode()))
            MoveToRunNode(*field->GetEndNode(), false);
    }
    return MoveToVisibleRunNode();
}

// With the code shown, the begin mark and the separator count as visible, and the end mark does
// for a field without a separator. Otherwise the begin mark starts the jump past the code, the
// separator is passed over, and the end mark counts where it stands for a symbol.
bool VisibleParagraphReader::HandleFieldMark(const Field& field, bool codeShown) {
    switch (run_->GetNodeType()) {
        case qro_text::NODE_BEGIN_FIELD:
            return codeShown || MoveToShownCode(field);
        case qro_text::NODE_SEPARATE_FIELD:
            return codeShown;
        default:
            return codeShown ? !field.GetSeparatorNode() : qro_write::ShowsSymbol(field);
    }
}

// The end mark stands for a symbol, of which the text has only the number.
bool VisibleParagraphReader::MoveToShownCode(const Field& field) {
    const int text = qro_write::FindButtonText(field);
    if (text < 0 && !qro_write::ShowsSymbol(field)) {
        SkipCode(field);
        return false;
    }
    if (text < 0) {
        MoveToRunNode(*field.GetEndNode(), false);
        return !IsRunHidden();
    }
    auto& paragraph = static_cast<qro_text::ParagraphNode&>(*field.GetBeginNode()->GetParent());
    const int index = paragraph.GetChildIndex(text);
    qro_text::Node& run = *paragraph.GetChildNode(index);
    if (run.IsField()) {
        // The walk comes to a field in the text by itself.
        MoveToRunNode(*paragraph.GetChildNode(index - 1), true);
        return false;
    }
    MoveToRunNode(run, false);
    // Set after the move to the run, since the text to show may start in the middle of it.
    offset_ = text;
    return !IsRunHidden();
}

void VisibleParagraphReader::SkipCode(const Field& field) {
    // With a separator the walk goes on from there into the result; without one the whole field is
    // passed.
    qro_text::Node* codeEnd =
        field.GetSeparatorNode() ? field.GetSeparatorNode() : field.GetEndNode();
    if (CanJumpTo(codeEnd))
        MoveToRunNode(*codeEnd, true);
}

}  // namespace qro_write_ctrl
