#pragma once

#include "text/nodes/Node.h"

namespace qro_text {

// The mark that closes a paragraph; its format index is the run format of the mark.
class ParagraphBreakNode final : public Node {
public:
    explicit ParagraphBreakNode(int formatIndex) : Node(formatIndex) {}

    ParagraphBreakNode* Clone() const override { return new ParagraphBreakNode(*this); }
    ParagraphBreakNode* Create() const override { return new ParagraphBreakNode(GetFormatIndex()); }
    int GetNodeType() const override { return NODE_PARAGRAPH_BREAK; }
    uint64_t GetSize() const override { return 1; }
    void SetSize(uint64_t) override {}

    // The character that stands for the mark in the paragraph's text.
    static constexpr char16_t GetParagraphBreakCharacter() { return 10; }

    // See CaretParagraph.h.
    bool HoldsCaret() const { return holdsCaret_; }
    void SetHoldsCaret(bool holdsCaret) { holdsCaret_ = holdsCaret; }

private:
    bool holdsCaret_ = false;
};

} // namespace qro_text
