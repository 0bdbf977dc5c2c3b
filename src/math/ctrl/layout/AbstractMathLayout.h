#pragma once

#include "ctrl/layout/CompositeLayout.h"

namespace qro_math_ctrl {

// A part of an equation. Its children are the layouts of its arguments and its text.
class AbstractMathLayout : public qro_ctrl::CompositeLayout {
public:
    explicit AbstractMathLayout(qro_text::Node& node) : CompositeLayout(1), node_(&node) {}

    AbstractMathLayout* Clone() const override = 0;
    qro_text::Node* GetNode() const override { return node_; }

    // Of an equation displayed as a paragraph: 0 centred as a group, 1 centred, 2 left, 3 right.
    virtual int GetJustification() const { return -1; }

    float GetAscent() const { return ascent_; }
    float GetDescent() const { return descent_; }
    // Divides a height at its baseline, which is measured from the top.
    void SetBaseLine(float height, float baseLine) {
        ascent_ = baseLine;
        descent_ = height - baseLine;
    }

protected:
    AbstractMathLayout(const AbstractMathLayout&) = default;

private:
    qro_text::Node* node_;
    float ascent_ = 0;
    float descent_ = 0;
};

}  // namespace qro_math_ctrl
