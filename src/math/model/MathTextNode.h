#pragma once

#include "text/nodes/TextNode.h"

namespace qro_math {

// A run of text in an equation.
class MathTextNode final : public qro_text::TextNode {
public:
    // An index of -1 stands for no format.
    MathTextNode(uint64_t size, int runFormatIndex, int mathRunFormatIndex)
        : TextNode(size, runFormatIndex), mathRunFormatIndex_(mathRunFormatIndex) {}

    MathTextNode* Clone() const override { return new MathTextNode(*this); }
    MathTextNode* Create() const override {
        return new MathTextNode(1, GetFormatIndex(), mathRunFormatIndex_);
    }
    uint8_t GetUsage() const override { return USAGE_MATH; }
    // Only text of the same two formats merges, whatever structures it belongs to.
    bool CanJoin(const Node* next) const override;

    int GetMathRunFormatIndex() const { return mathRunFormatIndex_; }

private:
    int mathRunFormatIndex_;
};

}  // namespace qro_math
