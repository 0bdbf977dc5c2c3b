#pragma once

#include "text/nodes/Node.h"

namespace qro_write {

// Text resumes on the next page.
class PageBreakNode final : public qro_text::Node {
public:
    PageBreakNode(int formatIndex, bool pageBreak) : Node(formatIndex), pageBreak_(pageBreak) {}

    PageBreakNode* Clone() const override { return new PageBreakNode(*this); }
    PageBreakNode* Create() const override { return new PageBreakNode(GetFormatIndex(), true); }
    int GetNodeType() const override { return qro_text::NODE_PAGE_BREAK; }
    uint64_t GetSize() const override { return 1; }
    void SetSize(uint64_t) override {}

    bool GetPageBreak() const { return pageBreak_; }
    void SetPageBreak(bool pageBreak) { pageBreak_ = pageBreak; }

    // The character that stands for the node in the paragraph's text.
    static constexpr char16_t GetPageBreakCharacter() { return 11; }

private:
    bool pageBreak_;
};

}  // namespace qro_write
