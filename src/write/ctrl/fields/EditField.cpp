#include "write/ctrl/fields/EditField.h"

#include <memory>

#include "text/formats/RunFonts.h"
#include "text/formats/RunFormat.h"
#include "text/nodes/ContentNode.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/fields/FieldContext.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/NodeUtils.h"

namespace qro_write_ctrl {

using qro_text::Node;
using qro_write::NodeUtils;

namespace {

// Whether a format tells the script of its text.
bool tellsScript(const qro_write::FormatManager& formats, int index) {
    const qro_text::RunFormat& format = *formats.GetRunFormats().Get(index);
    return format.GetRunLanguageIndex() >= 0 ||
           (format.GetRunFontsIndex() >= 0 &&
            formats.GetRunFonts().Get(format.GetRunFontsIndex())->GetHint() >= 0);
}

bool holdsTextOnly(const qro_text::CompositeNode& root, int start, int end) {
    const Node* first = root.GetChildNode(start, qro_text::NODE_PARAGRAPH, false);
    if (!first || first != root.GetChildNode(end, qro_text::NODE_PARAGRAPH, false))
        return false;
    for (int position = start; position < end;) {
        const Node* leaf = root.GetChildNode(position, qro_text::NODE_NONE);
        if (!leaf || leaf->GetNodeType() != qro_text::NODE_TEXT)
            return false;
        position = NodeUtils::GetAbsStart(*leaf) + static_cast<int>(leaf->GetSize());
    }
    return true;
}

}  // namespace

void EditField::OnActualized(const qro_write::Field& previous) {
    constexpr uint8_t KEPT = FLAG_DIFFER | FLAG_ZOMBIE_EMBED | FLAG_RESULT_DIRTY |
                             FLAG_RESULT_EDITED | FLAG_LOCKED | FLAG_CODE_SHOWN;
    SetFlags(static_cast<uint8_t>((GetFlags() & ~KEPT) | (previous.GetFlags() & KEPT)));
    SetMergeFormat(previous.GetMergeFormat());
}

void EditField::ResolveFormat(const FieldContext& context, int& paragraphFormat,
                              int& runFormat) const {
    const auto* paragraph =
        static_cast<const qro_text::CompositeNode*>(GetBeginNode()->GetParent());
    const qro_write::FormatManager& formats = context.GetDocument().GetFormatManager();
    paragraphFormat = paragraph->GetFormatIndex();
    runFormat = -1;
    for (int index = paragraph->GetIndexOfChild(GetBeginNode()) + 1;; ++index) {
        const Node* run = paragraph->GetChildNode(index);
        if (!run || run->GetNodeType() != qro_text::NODE_TEXT)
            return;
        const int format = run->GetFormatIndex();
        if (format < 0)
            continue;
        if (tellsScript(formats, format)) {
            runFormat = format;
            return;
        }
        // Without one, the result at least looks like the start of the instruction.
        if (runFormat < 0)
            runFormat = format;
    }
}

void EditField::ReplaceResult(const FieldContext& context, const std::u16string& text,
                              int paragraphFormat, int runFormat) const {
    const qro_write::Story* story = context.GetStory();
    if (!story || !GetSeparatorNode() || !GetEndNode())
        return;
    qro_text::CompositeNode& root = *story->GetRootNode();
    const int start = GetSeparatorPos() + 1;
    const int end = GetEndPos();
    if (end < start || !holdsTextOnly(root, start, end))
        return;
    std::u16string current;
    auto length = static_cast<uint64_t>(end - start);
    root.FillContents(current, static_cast<uint64_t>(start), length);
    const Node* run = root.GetChildNode(start, qro_text::NODE_NONE);
    if (current == text && (start == end || run->GetFormatIndex() == runFormat))
        return;

    qro_text::NodeChangeListeners listeners;
    MakeNodeChangeListener(context.GetDocument(), *story, listeners);
    if (end > start) {
        int depth = 0;
        delete root.Extract(start, end - start, depth, &listeners);
    }
    if (text.empty())
        return;
    // A paragraph without its mark becomes part of the one around the place.
    qro_text::ContentNode content(1, -1);
    content.AppendChildNode(
        NodeUtils::CreateParagraphNode(text, false, runFormat, paragraphFormat));
    root.Insert(start, &content, -1, &listeners);
}

}  // namespace qro_write_ctrl
