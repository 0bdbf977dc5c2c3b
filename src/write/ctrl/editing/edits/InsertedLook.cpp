#include "write/ctrl/editing/edits/InsertedLook.h"

#include <algorithm>
#include <optional>
#include <vector>

#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/editing/formats/FormatContext.h"
#include "write/ctrl/editing/references/Hyperlinks.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/FieldManager.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

using qro_text::Node;
using qro_text::RunFormat;

namespace {

bool isMark(const Node& leaf) {
    return leaf.GetNodeType() == qro_text::NODE_PARAGRAPH_BREAK ||
           leaf.GetNodeType() == qro_text::NODE_SECTION_BREAK;
}

bool isTypedIntoLink(const qro_write::FieldManager& fields, int position) {
    return isInTheHyperlinkField(fields, position) &&
           fields.FindInnerField(position)->GetBeginPos() < position;
}

// A style may hide as well.
bool isHidden(WriteDocumentSession& session, const qro_write::Story& story, int position,
              const RunFormat& format) {
    std::vector<const qro_text::Node*> path;
    for (const qro_text::Node* node = GetParagraphNode(story, position); node;
         node = node->GetParent())
        path.push_back(node);
    qro_write_filter::WriteFormatResolveHandler resolver(*session.GetDocument());
    std::for_each(path.rbegin(), path.rend(),
                  [&resolver](const qro_text::Node* node) { resolver.PushNode(node); });
    resolver.ApplyRunFormat(format);
    return resolver.GetRunResolver().IsVanish();
}

}  // namespace

RunFormat fitTypedFormat(WriteDocumentSession& session, const qro_write::Story& story, int position,
                         RunFormat format) {
    // What is typed behind a link or in front of it doesn't belong to it.
    const auto& styles = session.GetDocument()->GetStyleManager();
    const int style = format.GetStyleIndex();
    if (style >= 0 &&
        (style == getHyperlinkStyleIndex(styles) ||
         style == getFollowedHyperlinkStyleIndex(styles)) &&
        !isTypedIntoLink(story.GetFieldManager(), position)) {
        format.SetStyleIndex(-1);
        // The link had put its own colour over that of the words beside it.
        if (!format.GetColor().IsAutomatic())
            format.Mark(RunFormat::COLOR);
    }
    // Beside hidden text, nobody would see what is typed.
    if (isHidden(session, story, position, format))
        format.SetVanish(RunFormat::TOGGLE_OFF);
    return format;
}

int findInsertedLook(WriteDocumentSession& session, const qro_write::Story& story, int position) {
    const Node* behind = GetNode(story, qro_text::NODE_NONE, position, true);
    const int formatBehind = behind ? behind->GetFormatIndex() : -1;
    const FormatContext& context = session.GetFormatContext();
    const bool isChosen =
        context.GetCaretFormat() && context.IsCaretFormatChosen(story.GetId(), position, position);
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
        look.SetVertAlign(old.GetVertAlign());
        if (!old.HasVertAlign())
            look.ClearVertAlign();
    }
    look.SetRtl(old.GetRtl());
    if (!old.HasRtl())
        look.ClearRtl();
    return look == old ? formatBehind : formats.Register(look);
}

void continueLook(WriteDocumentSession& session, const qro_write::Story& story, int position,
                  int runFormat, qro_ctrl::CompoundEdit* edit) {
    const qro_text::ParagraphNode* paragraph = GetParagraphNode(story, position);
    const Node* mark = paragraph && paragraph->GetSize() == 1
                           ? GetNode(story, qro_text::NODE_NONE, position, true)
                           : nullptr;
    if (mark && isMark(*mark) && mark->GetFormatIndex() != runFormat)
        ApplyNewRunFormat(session, story.GetId(), position, 1, runFormat, edit);
}

}  // namespace qro_write_ctrl
