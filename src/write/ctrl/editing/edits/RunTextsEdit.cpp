/*
 * Changes the text and format of single runs by exchanging them with a stored entry, so the same
 * step does a change, undoes it and does it again. Each entry counts its start in the story as
 * left by the changes before it, which is why Undo goes backwards and Redo forwards.
 */
#include "write/ctrl/editing/edits/RunTextsEdit.h"

#include <algorithm>
#include <utility>

#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

void RunTextsEdit::Change(int start, std::u16string text, int format) {
    others_.push_back({start, std::move(text), format});
    Exchange(others_.back());
}

void RunTextsEdit::Undo() {
    // If "9" became "10" first, a later entry's start includes that extra character, so it must go
    // back before the first does.
    std::for_each(others_.rbegin(), others_.rend(), [this](RunText& other) { Exchange(other); });
}

void RunTextsEdit::Redo() {
    std::ranges::for_each(others_, [this](RunText& other) { Exchange(other); });
}

void RunTextsEdit::Exchange(RunText& other) {
    const qro_write::Story* story = GetStory();
    qro_text::Node* run =
        story ? story->GetRootNode()->GetChildNode(other.start, qro_text::NODE_NONE) : nullptr;
    if (!run || run->GetNodeType() != qro_text::NODE_TEXT)
        return;
    auto& paragraph = static_cast<qro_text::ParagraphNode&>(*run->GetParent());
    const int start = run->GetStart();
    const int oldLength = static_cast<int>(run->GetSize());
    const int length = static_cast<int>(other.text.size());
    std::u16string old;
    auto remaining = static_cast<uint64_t>(oldLength);
    // The old text is copied before it is deleted; it becomes the entry's text below, once the new
    // one is in.
    paragraph.FillContents(old, static_cast<uint64_t>(start), remaining);

    paragraph.DeleteText(start, oldLength);
    paragraph.GetText().SetPoint(start);
    paragraph.GetText().InsertItems(other.text.data(), length);
    run->SetSize(static_cast<uint64_t>(length));
    // The run node stays, so its size is set by hand and its right siblings move by the
    // difference.
    paragraph.UpdateSizeAndStartOfRightSideChildren(length - oldLength, run, false);
    other.text = std::move(old);
    const int format = std::exchange(other.format, run->GetFormatIndex());
    run->SetFormatIndex(format);
    GetSession().GetLayoutChanges().Add(GetStoryId(), other.start, other.start + length);
}

}  // namespace qro_write_ctrl
