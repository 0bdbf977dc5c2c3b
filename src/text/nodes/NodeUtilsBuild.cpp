/*
 * Builds paragraphs run by run. Appending a run adds a node with a format and then puts the
 * matching characters at the end of the paragraph's text buffer, so that run sizes and buffer
 * length agree. The factories chain these appends on a new paragraph, with the text before the
 * closing mark.
 */
#include "text/nodes/NodeUtils.h"

#include "text/nodes/LineBreakNode.h"
#include "text/nodes/ParagraphBreakNode.h"
#include "text/nodes/ParagraphNode.h"
#include "text/nodes/TabNode.h"
#include "text/nodes/TextNode.h"

namespace qro_text {

void NodeUtils::AppendCharacterToParagraph(char16_t unit, ParagraphNode& paragraph) {
    paragraph.GetText().Append(unit);
}

void NodeUtils::AppendTextToParagraph(std::u16string_view text, ParagraphNode& paragraph) {
    qro_common::GapBuffer<char16_t>& buffer = paragraph.GetText();
    // Earlier edits may have left the point anywhere, and items go in at the point, so it is moved
    // to the end first.
    buffer.SetPoint(buffer.Size());
    buffer.InsertItems(text.data(), static_cast<int>(text.size()));
}

void NodeUtils::AppendTextNode(ParagraphNode& paragraph, std::u16string_view text,
                               NodeChangeListeners* listeners, int runFormatIndex) {
    // The size comes from the text and the pointer is not kept, because the paragraph may join the
    // new run to its last one and delete it.
    paragraph.Append(new TextNode(text.size(), runFormatIndex), listeners);
    AppendTextToParagraph(text, paragraph);
}

// The reference holds only if the last run does not take the tab in: ParagraphNode::AppendSelf
// deletes a node that it joins.
TabNode& NodeUtils::AppendTabNode(ParagraphNode& paragraph, NodeChangeListeners* listeners,
                                  int runFormatIndex) {
    auto* node = new TabNode(runFormatIndex);
    paragraph.Append(node, listeners);
    AppendCharacterToParagraph(TabNode::GetTabCharacter(), paragraph);
    return *node;
}

void NodeUtils::AppendLineBreakNode(ParagraphNode& paragraph, NodeChangeListeners* listeners,
                                    NodeValue::BrClear clear, int runFormatIndex) {
    paragraph.Append(new LineBreakNode(runFormatIndex, clear), listeners);
    AppendCharacterToParagraph(LineBreakNode::GetLineBreakCharacter(), paragraph);
}

void NodeUtils::AppendParagraphBreakNode(ParagraphNode& paragraph, NodeChangeListeners* listeners,
                                         int runFormatIndex) {
    paragraph.Append(new ParagraphBreakNode(runFormatIndex), listeners);
    AppendCharacterToParagraph(ParagraphBreakNode::GetParagraphBreakCharacter(), paragraph);
}

ParagraphNode* NodeUtils::CreateParagraphNode(int textCapacity, int childCapacity, bool withBreak,
                                              int runFormatIndex, int paragraphFormatIndex) {
    auto* paragraph = new ParagraphNode(static_cast<size_t>(textCapacity),
                                        static_cast<size_t>(childCapacity), paragraphFormatIndex);
    if (withBreak)
        AppendParagraphBreakNode(*paragraph, nullptr, runFormatIndex);
    return paragraph;
}

ParagraphNode* NodeUtils::CreateParagraphNode(bool withBreak, int runFormatIndex,
                                              int paragraphFormatIndex) {
    // One child is enough here, as the mark is the only run this can add.
    return CreateParagraphNode(2, 1, withBreak, runFormatIndex, paragraphFormatIndex);
}

ParagraphNode* NodeUtils::CreateParagraphNode(std::u16string_view text, int textCapacity,
                                              int childCapacity, bool withBreak, int runFormatIndex,
                                              int paragraphFormatIndex) {
    // The mark is held back, as it must be the last run; asking for it here would put it before
    // the text.
    ParagraphNode* paragraph = CreateParagraphNode(textCapacity, childCapacity, false,
                                                   runFormatIndex, paragraphFormatIndex);
    AppendTextNode(*paragraph, text, nullptr, runFormatIndex);
    if (withBreak)
        AppendParagraphBreakNode(*paragraph, nullptr, runFormatIndex);
    return paragraph;
}

ParagraphNode* NodeUtils::CreateParagraphNode(std::u16string_view text, bool withBreak,
                                              int runFormatIndex, int paragraphFormatIndex) {
    // Two children are the text run and the mark.
    return CreateParagraphNode(text, static_cast<int>(text.size()), 2, withBreak, runFormatIndex,
                               paragraphFormatIndex);
}

bool NodeUtils::IsParagraphComplete(const ParagraphNode& paragraph) {
    // Without children the index is -1, and the missing child makes the paragraph count as
    // incomplete.
    const Node* last = paragraph.GetChildNode(paragraph.GetChildCount() - 1);
    return last && last->GetNodeType() == NODE_PARAGRAPH_BREAK;
}

}  // namespace qro_text
