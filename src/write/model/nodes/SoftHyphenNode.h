#pragma once

#include "text/nodes/Node.h"

namespace qro_write {

// A hyphen that shows only where a line breaks.
class SoftHyphenNode final : public qro_text::Node {
public:
    explicit SoftHyphenNode(int formatIndex) : Node(formatIndex) {}

    SoftHyphenNode* Clone() const override { return new SoftHyphenNode(*this); }
    SoftHyphenNode* Create() const override { return new SoftHyphenNode(GetFormatIndex()); }
    int GetNodeType() const override { return qro_text::NODE_SOFT_HYPHEN; }
    uint64_t GetSize() const override { return 1; }
    void SetSize(uint64_t) override {}

    // The character that stands for the node in the paragraph's text.
    static constexpr char16_t GetSoftHyphenCharacter() { return 172; }
    // The character that means the same in plain text.
    static constexpr char16_t GetPlainCharacter() { return 0xAD; }
};

}  // namespace qro_write
