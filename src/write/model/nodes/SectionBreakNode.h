#pragma once

#include "text/nodes/Node.h"

namespace qro_write {

// The mark that closes a section.
class SectionBreakNode final : public qro_text::Node {
public:
    explicit SectionBreakNode(int formatIndex) : Node(formatIndex) {}

    SectionBreakNode* Clone() const override { return new SectionBreakNode(*this); }
    SectionBreakNode* Create() const override { return new SectionBreakNode(GetFormatIndex()); }
    int GetNodeType() const override { return qro_text::NODE_SECTION_BREAK; }
    uint64_t GetSize() const override { return 1; }
    void SetSize(uint64_t) override {}

    // The character that stands for the node in the paragraph's text.
    static constexpr char16_t GetSectionBreakCharacter() { return 10; }
};

}  // namespace qro_write
