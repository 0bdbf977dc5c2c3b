/*
 * Works out the run format for something inserted at a position, and hands it on to an empty
 * paragraph behind it. findInsertedLook has to be asked before the insertion, while the leaf
 * behind the position is still the old one; continueLook comes after it and gets the result. Both
 * deal in indexes of the document's run formats, where -1 stands for none.
 */
#include "write/ctrl/editing/text/InsertedLook.h"

#include <optional>

#include "text/formats/RunFormat.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/editing/formats/FormatContext.h"
#include "write/ctrl/editing/text/TypedContents.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/formats/FormatManager.h"

namespace qro_write_ctrl {

using qro_text::Node;
using qro_text::RunFormat;

namespace {

bool isMark(const Node& leaf) {
    return leaf.GetNodeType() == qro_text::NODE_PARAGRAPH_BREAK ||
           leaf.GetNodeType() == qro_text::NODE_SECTION_BREAK;
}

}  // namespace

int findInsertedLook(WriteDocumentSession& session, const qro_write::Story& story, int position) {
    const Node* behind = GetNode(story, qro_text::NODE_NONE, position, true);
    const int formatBehind = behind ? behind->GetFormatIndex() : -1;
    const FormatContext& context = session.GetFormatContext();
    const bool isChosen =
        context.GetCaretFormat() && context.IsCaretFormatChosen(story.GetId(), position, position);
    // Within text the leaf behind decides. A mark may look unlike the text before it, so there the
    // format is worked out as for typing.
    if (!isChosen && (!behind || !isMark(*behind)))
        return formatBehind;
    auto& formats = session.GetDocument()->GetFormatManager().GetRunFormats();
    const RunFormat old = formatBehind >= 0 ? *formats.Get(formatBehind) : RunFormat();
    const std::optional<RunFormat> typed =
        isChosen ? *context.GetCaretFormat()
                 : FormatContext::FindFormatAtCaret(*session.GetDocument(), story, position);
    RunFormat look = fitTypedFormat(session, story, position, typed.value_or(RunFormat()));
    // Raised letters end with their word.
    if (!isChosen) {
        // Behind a raised letter at the end of a paragraph, the look takes the alignment of the
        // mark. One that the mark leaves unset is cleared again, so that it doesn't become a set
        // value.
        look.SetVertAlign(old.GetVertAlign());
        if (!old.HasVertAlign())
            look.ClearVertAlign();
    }
    // The direction is that of the leaf behind even when the user has chosen a format.
    look.SetRtl(old.GetRtl());
    if (!old.HasRtl())
        look.ClearRtl();
    // An equal look keeps its index, -1 included, and registers nothing.
    return look == old ? formatBehind : formats.Register(look);
}

void continueLook(WriteDocumentSession& session, const qro_write::Story& story, int position,
                  int runFormat, qro_ctrl::CompoundEdit* edit) {
    const qro_text::ParagraphNode* paragraph = GetParagraphNode(story, position);
    // A size of 1 is the mark alone. In a paragraph with letters the mark keeps its format.
    const Node* mark = paragraph && paragraph->GetSize() == 1
                           ? GetNode(story, qro_text::NODE_NONE, position, true)
                           : nullptr;
    if (mark && isMark(*mark) && mark->GetFormatIndex() != runFormat)
        ApplyNewRunFormat(session, story.GetId(), position, 1, runFormat, edit);
}

}  // namespace qro_write_ctrl
