#pragma once

#include "write/model/nodes/FieldNode.h"

namespace qro_write {

// Stands in front of a field's instruction.
class BeginFieldNode final : public FieldNode {
public:
    explicit BeginFieldNode(int formatIndex, Field* field = nullptr)
        : FieldNode(formatIndex, field) {}

    BeginFieldNode* Clone() const override { return new BeginFieldNode(*this); }
    BeginFieldNode* Create() const override { return new BeginFieldNode(GetFormatIndex()); }
    int GetNodeType() const override { return qro_text::NODE_BEGIN_FIELD; }

    // The character that stands for the mark in the paragraph's text.
    static constexpr char16_t GetBeginFieldCharacter() { return 19; }
};

}  // namespace qro_write
