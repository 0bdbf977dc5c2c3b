#pragma once

#include "write/model/nodes/FieldNode.h"

namespace qro_write {

// Stands between a field's instruction and its result.
class SeparateFieldNode final : public FieldNode {
public:
    explicit SeparateFieldNode(int formatIndex, Field* field = nullptr)
        : FieldNode(formatIndex, field) {}

    SeparateFieldNode* Clone() const override { return new SeparateFieldNode(*this); }
    SeparateFieldNode* Create() const override { return new SeparateFieldNode(GetFormatIndex()); }
    int GetNodeType() const override { return qro_text::NODE_SEPARATE_FIELD; }

    // The character that stands for the mark in the paragraph's text.
    static constexpr char16_t GetSeparateFieldCharacter() { return 20; }
};

}  // namespace qro_write
