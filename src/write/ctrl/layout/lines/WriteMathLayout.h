#pragma once

#include <memory>

#include "ctrl/layout/LineBlockItemLayout.h"

namespace qro_math_ctrl {
class AbstractMathLayout;
}

namespace qro_write_ctrl {

// An equation in a line. Without a layout it is empty.
class WriteMathLayout final : public qro_text_ctrl::LineBlockItemLayout {
public:
    // The item begins at a position of the story, from which text that isn't shown can part the
    // equation. Lines that run up or down the page show it turned.
    WriteMathLayout(std::unique_ptr<qro_math_ctrl::AbstractMathLayout> layout, int position,
                    bool turned);
    WriteMathLayout(const WriteMathLayout& other);
    ~WriteMathLayout() override;

    WriteMathLayout* Clone() const override { return new WriteMathLayout(*this); }
    int GetPos() const override;
    int GetSize() const override;
    unsigned char GetType() const override { return qro_ctrl::LayoutType::WRITE_MATH; }
    const char* GetName() const override { return "MathLineBlockLayoutItem"; }
    qro_text::Node* GetNode() const override;
    void Scan(qro_ctrl::LayoutScanner& scanner) override;
    void ModelToView(qro_ctrl::M2VParam& param) override;

    int GetVisibleSize() const override { return mathLayout_ ? 1 : 0; }
    float GetAscent() const override;
    float GetDescent() const override;
    bool HasNote() const override { return false; }
    bool IsRTL() const override { return false; }
    bool IsReverse() const override { return false; }
    bool IsNodeOwner() const override { return false; }
    bool IsCS() const override { return false; }
    bool IsNumberingBlock() const override { return false; }
    bool IsFirstLogicalLayout() const override { return mathLayout_ && firstLogicalLayout_; }
    void SetFirstLogicalLayout(bool first) override { firstLogicalLayout_ = mathLayout_ && first; }
    bool IsLastLogicalLayout() const override { return mathLayout_ && lastLogicalLayout_; }
    void SetLastLogicalLayout(bool last) override { lastLogicalLayout_ = mathLayout_ && last; }

    qro_math_ctrl::AbstractMathLayout* GetMathLayout() const { return mathLayout_.get(); }
    // Takes over the size of the equation as it is shown, at (0, 0).
    void UpdateLayoutBounds();
    // Whether the equation is displayed as a paragraph, and how that is justified: 0 centred as a
    // group, 1 centred, 2 left, 3 right; -1 for an equation in the text.
    bool IsParaLayout() const;
    int GetParaJustification() const;

private:
    std::unique_ptr<qro_math_ctrl::AbstractMathLayout> mathLayout_;
    int hiddenBefore_;
    bool turned_;
    bool firstLogicalLayout_ = false;
    bool lastLogicalLayout_ = false;
};

}  // namespace qro_write_ctrl
