#include "write/ctrl/editing/formats/DropCapital.h"

#include "text/formats/ParagraphFormat.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/text/DeletedText.h"
#include "write/ctrl/navigation/CaretQueries.h"
#include "write/ctrl/story/WholeCharacters.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/Frame.h"

namespace qro_write_ctrl {

using qro_text::Node;
using qro_text::NodeUtils;
using qro_text::ParagraphNode;
using qro_write::Frame;

namespace {

// The run that the text begins with. Only what takes no place in the line may stand before it.
const Node* findFirstText(const ParagraphNode& paragraph) {
    for (int index = 0; index < paragraph.GetChildCount(); ++index) {
        const Node& child = *paragraph.GetChildNode(index);
        if (child.GetNodeType() == qro_text::NODE_TEXT)
            return &child;
        if (!hangsOnText(child))
            return nullptr;
    }
    return nullptr;
}

constexpr bool isAccent(char16_t unit) {
    return unit >= 0x0300 && unit <= 0x036F;
}

}  // namespace

int getDropCap(const qro_write::FormatManager& formats, const ParagraphNode& paragraph) {
    const int format = paragraph.GetFormatIndex();
    const int frame = format >= 0 ? formats.GetParagraphFormats().Get(format)->GetFrameIndex() : -1;
    return frame >= 0 ? formats.GetFrames().Get(frame)->GetDropCap() : Frame::DROP_CAP_NONE;
}

ParagraphNode* findDropCapital(const qro_write::FormatManager& formats, ParagraphNode& paragraph) {
    for (ParagraphNode* candidate : {&paragraph, getNeighbour(paragraph, -1)}) {
        if (candidate && getDropCap(formats, *candidate) != Frame::DROP_CAP_NONE)
            return candidate;
    }
    return nullptr;
}

ParagraphNode* getNeighbour(const ParagraphNode& paragraph, int step) {
    const qro_text::CompositeNode& parent = *paragraph.GetParent();
    const int index = parent.GetIndexOfChild(&paragraph) + step;
    Node* node =
        index >= 0 && index < parent.GetChildCount() ? parent.GetChildNode(index) : nullptr;
    return node && node->GetNodeType() == qro_text::NODE_PARAGRAPH
               ? static_cast<ParagraphNode*>(node)
               : nullptr;
}

std::optional<TextStretch> findFirstLetter(qro_write::Document& document,
                                           const qro_write::Story& story,
                                           const ParagraphNode& paragraph) {
    const Node* run = findFirstText(paragraph);
    const auto& text = paragraph.GetText();
    if (!run || run->GetSize() == 0 || text[run->GetStart()] == u' ' || isHidden(*run, document))
        return std::nullopt;
    const int first = run->GetStart();
    const int start = NodeUtils::GetAbsStart(paragraph);
    int end = findCharacterEnd(*story.GetRootNode(), start + first + 1);
    while (end - start < static_cast<int>(text.Size()) && isAccent(text[end - start]))
        ++end;
    return TextStretch{start + first, end};
}

}  // namespace qro_write_ctrl
