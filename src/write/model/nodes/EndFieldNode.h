#pragma once

#include "write/model/nodes/FieldNode.h"

namespace qro_write {

// Stands behind a field.
class EndFieldNode final : public FieldNode {
public:
    explicit EndFieldNode(int formatIndex, Field* field = nullptr)
        : FieldNode(formatIndex, field) {}

    EndFieldNode* Clone() const override { return new EndFieldNode(*this); }
    EndFieldNode* Create() const override { return new EndFieldNode(GetFormatIndex()); }
    int GetNodeType() const override { return qro_text::NODE_END_FIELD; }

    // The character that stands for the mark in the paragraph's text.
    static constexpr char16_t GetEndFieldCharacter() { return 21; }
};

}  // namespace qro_write
