#include "write/ctrl/layout/lines/WriteMathLayout.h"

#include "ctrl/layout/LayoutScanner.h"
#include "math/ctrl/layout/AbstractMathLayout.h"

namespace qro_write_ctrl {

WriteMathLayout::WriteMathLayout(qro_math_ctrl::AbstractMathLayout* layout) : mathLayout_(layout) {
    UpdateLayoutBounds();
}

WriteMathLayout::WriteMathLayout(const WriteMathLayout& other)
    : LineBlockItemLayout(other),
      mathLayout_(other.mathLayout_ ? other.mathLayout_->Clone() : nullptr),
      firstLogicalLayout_(other.firstLogicalLayout_),
      lastLogicalLayout_(other.lastLogicalLayout_) {
    UpdateLayoutBounds();
}

WriteMathLayout::~WriteMathLayout() = default;

void WriteMathLayout::UpdateLayoutBounds() {
    SetBounds({0, 0, mathLayout_ ? mathLayout_->GetWidth() : 0,
               mathLayout_ ? mathLayout_->GetHeight() : 0});
}

int WriteMathLayout::GetPos() const {
    return mathLayout_ ? mathLayout_->GetPos() : 0;
}

int WriteMathLayout::GetSize() const {
    return mathLayout_ ? mathLayout_->GetSize() : 0;
}

qro_text::Node* WriteMathLayout::GetNode() const {
    return mathLayout_ ? mathLayout_->GetNode() : nullptr;
}

float WriteMathLayout::GetAscent() const {
    return mathLayout_ ? mathLayout_->GetAscent() : 0;
}

float WriteMathLayout::GetDescent() const {
    return mathLayout_ ? mathLayout_->GetDescent() : 0;
}

void WriteMathLayout::Scan(qro_ctrl::LayoutScanner& scanner) {
    if (!scanner.Check(*this))
        return;
    scanner.ScanStarted(*this);
    if (mathLayout_)
        mathLayout_->Scan(scanner);
    scanner.ScanEnded(*this);
}

bool WriteMathLayout::IsParaLayout() const {
    return mathLayout_ && mathLayout_->GetType() == qro_ctrl::LayoutType::MATH_PARA;
}

int WriteMathLayout::GetParaJustification() const {
    return IsParaLayout() ? mathLayout_->GetJustification() : -1;
}

}  // namespace qro_write_ctrl
