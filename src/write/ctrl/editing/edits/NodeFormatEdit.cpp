#include "write/ctrl/editing/edits/NodeFormatEdit.h"

#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/NodeFormats.h"
#include "write/ctrl/story/Range.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

namespace {

// These hold other nodes, and are found by the whole range.
bool isComposite(int nodeType) {
    return nodeType >= qro_text::NODE_SECTION && nodeType <= qro_text::NODE_PARAGRAPH;
}

}  // namespace

void NodeFormatEdit::Add(int nodeType, int start, int end, int oldFormat, int newFormat) {
    const Stretch added{isComposite(nodeType) ? nodeType : int{qro_text::NODE_NONE}, start, end,
                        oldFormat, newFormat};
    const bool isSimple =
        added.nodeType == qro_text::NODE_NONE || added.nodeType == qro_text::NODE_PARAGRAPH;
    Stretch* last = stretches_.empty() ? nullptr : &stretches_.back();
    if (isSimple && last && last->nodeType == added.nodeType && last->end == start &&
        last->oldFormat == oldFormat && last->newFormat == newFormat)
        last->end = end;
    else
        stretches_.push_back(added);
}

void NodeFormatEdit::Undo() {
    for (auto stretch = stretches_.rbegin(); stretch != stretches_.rend(); ++stretch)
        SetFormat(*stretch, stretch->oldFormat);
}

void NodeFormatEdit::Redo() {
    for (const Stretch& stretch : stretches_)
        SetFormat(stretch, stretch.newFormat);
}

void NodeFormatEdit::SetFormat(const Stretch& stretch, int format) {
    const qro_write::Story* story = GetStory();
    if (!story)
        return;
    if (stretch.nodeType == qro_text::NODE_NONE) {
        SetRunFormat(GetSession(), *story, stretch.start, stretch.end, stretch.nodeType, format);
    } else if (stretch.nodeType == qro_text::NODE_PARAGRAPH) {
        for (int start = stretch.start; start < stretch.end;) {
            qro_text::ParagraphNode* paragraph = GetParagraphNode(*story, start);
            if (!paragraph)
                return;
            SetNodeFormat(GetSession(), *story, *paragraph, format);
            start = qro_text::NodeUtils::GetAbsStart(*paragraph) +
                    static_cast<int>(paragraph->GetSize());
        }
    } else {
        const Range range(story->GetId(), stretch.start, stretch.end, Range::FORWARD,
                          Range::FORWARD, -1, -1);
        if (qro_text::Node* node = qro_write_ctrl::GetNode(stretch.nodeType, range, *story))
            SetNodeFormat(GetSession(), *story, *node, format);
    }
}

}  // namespace qro_write_ctrl
