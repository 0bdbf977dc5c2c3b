/*
 * Wraps an equation's layout so that it can stand as one item in a line. Positions, sizes, ascent
 * and descent are asked of the wrapped layout on every call, whereas the bounds are a copy of its
 * width and height. UpdateLayoutBounds therefore has to run again once the equation's size has
 * changed.
 */
#include "write/ctrl/layout/lines/WriteMathLayout.h"

#include "ctrl/layout/LayoutScanner.h"
#include "math/ctrl/layout/AbstractMathLayout.h"

namespace qro_write_ctrl {

// The distance is read from mathLayout_, since the parameter has been moved from by then; this
// relies on mathLayout_ being declared before hiddenBefore_. For an item at 10 whose equation
// begins at 13 with size 5, it is 3, so GetPos gives 10 and GetSize 8.
WriteMathLayout::WriteMathLayout(std::unique_ptr<qro_math_ctrl::AbstractMathLayout> layout,
                                 int position, bool turned)
    : mathLayout_(std::move(layout)),
      hiddenBefore_(mathLayout_ ? mathLayout_->GetPos() - position : 0),
      turned_(turned) {
    UpdateLayoutBounds();
}

WriteMathLayout::WriteMathLayout(const WriteMathLayout& other)
    : LineBlockItemLayout(other),
      mathLayout_(other.mathLayout_ ? other.mathLayout_->Clone() : nullptr),
      hiddenBefore_(other.hiddenBefore_),
      turned_(other.turned_),
      firstLogicalLayout_(other.firstLogicalLayout_),
      lastLogicalLayout_(other.lastLogicalLayout_) {
    UpdateLayoutBounds();
}

WriteMathLayout::~WriteMathLayout() = default;

void WriteMathLayout::UpdateLayoutBounds() {
    const float length = mathLayout_ ? mathLayout_->GetWidth() : 0;
    const float thickness = mathLayout_ ? mathLayout_->GetHeight() : 0;
    // An equation 40 long and 12 thick gets bounds 12 wide and 40 high when turned.
    SetBounds({0, 0, turned_ ? thickness : length, turned_ ? length : thickness});
}

int WriteMathLayout::GetPos() const {
    return mathLayout_ ? mathLayout_->GetPos() - hiddenBefore_ : 0;
}

int WriteMathLayout::GetSize() const {
    return mathLayout_ ? mathLayout_->GetSize() + hiddenBefore_ : 0;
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
