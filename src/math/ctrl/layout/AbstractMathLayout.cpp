/*
 * Copies from a container node what its layout needs: its place in the paragraph, its kind,
 * justification, whether it ends a line and whether it is empty. All of this is read in the
 * constructor, so the container isn't needed afterwards.
 */
#include "math/ctrl/layout/AbstractMathLayout.h"

#include "math/model/MathParaNode.h"
#include "math/model/MathRunContainerNode.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"

namespace qro_math_ctrl {

using qro_ctrl::LayoutType;

namespace {

// Both enumerations must list the other math kinds in the same order, as one offset converts them
// all. A kind inserted in just one of them would shift those behind it.
unsigned char GetLayoutType(int nodeType) {
    if (nodeType == qro_text::NODE_RUN_MATH_BORDER_BOX)
        return LayoutType::MATH_BOX;
    return static_cast<unsigned char>(nodeType - qro_text::NODE_RUN_MATH_OMATH_PARA +
                                      LayoutType::MATH_PARA);
}

}  // namespace

AbstractMathLayout::AbstractMathLayout(qro_text::ParagraphNode& paragraph,
                                       const qro_math::MathContent::Item& item, float fontSize,
                                       float fontScale, bool displayed)
    : CompositeLayout(1),
      paragraph_(paragraph),
      start_(item.start),
      size_(item.end - item.start),
      type_(GetLayoutType(item.container->GetNodeType())),
      fontSize_(fontSize),
      fontScale_(fontScale),
      displayed_(displayed) {
    const int last = paragraph.SearchChildIndex(item.end - 1);
    endsLine_ = paragraph.GetChildNode(last)->GetNodeType() == qro_text::NODE_LINE_BREAK;
    // The type decides whether the cast to the paragraph's class is valid, so it must be set
    // before.
    if (type_ == LayoutType::MATH_PARA) {
        justification_ =
            static_cast<const qro_math::MathParaNode&>(*item.container).GetJustification();
    }
    if (item.container->isImportableRun())
        isEmpty_ = static_cast<const qro_math::MathRunContainerNode&>(*item.container).GetIsEmpty();
}

int AbstractMathLayout::GetPos() const {
    return qro_text::NodeUtils::GetAbsStart(paragraph_) + start_;
}

qro_text::Node* AbstractMathLayout::GetNode() const {
    return &paragraph_;
}

}  // namespace qro_math_ctrl
