#include "math/ctrl/layout/MathLayoutBuilder.h"

#include "math/ctrl/layout/AbstractMathLayout.h"
#include "math/ctrl/layout/MathStructureBounds.h"
#include "math/ctrl/layout/MathTextLayoutBuilder.h"
#include "math/model/MathContainerNode.h"
#include "math/model/MathContent.h"
#include "math/model/MathTextNode.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"

namespace qro_math_ctrl {

using qro_math::MathContent;

namespace {

// The work of one Build.
class EquationBuilder {
public:
    EquationBuilder(qro_text::ParagraphNode& paragraph, MathTextLayoutBuilder& textBuilder,
                    float fontSize)
        : paragraph_(paragraph),
          paragraphStart_(qro_text::NodeUtils::GetAbsStart(paragraph)),
          textBuilder_(textBuilder),
          bounds_(fontSize) {}

    std::unique_ptr<AbstractMathLayout> LayoutMathItem(const MathContent::Item& item,
                                                       bool isArrayRow = false) const {
        auto layout = std::make_unique<AbstractMathLayout>(paragraph_, item);
        const bool isArray = item.container->GetNodeType() == qro_text::NODE_RUN_MATH_EQARR;
        for (const MathContent::Item& child : MathContent::GetItems(paragraph_, item)) {
            if (child.container)
                layout->AddChild(LayoutMathItem(child, isArray).release());
            else
                LayoutText(child, *layout, isArrayRow);
        }
        bounds_.UpdateMathLayoutBounds(*layout, *item.container);
        return layout;
    }

private:
    // A stretch can hold texts of several directions and scripts, and parts that aren't shown.
    // The marks at which the rows of an array are aligned are never shown.
    void LayoutText(const MathContent::Item& item, AbstractMathLayout& parent,
                    bool isArrayRow) const {
        for (int start = item.start; start < item.end;) {
            int end = start;
            while (end < item.end && !(isArrayRow && IsAlignmentMark(end)))
                ++end;
            LayoutText(paragraphStart_ + start, paragraphStart_ + end, parent);
            start = end + 1;
        }
    }

    void LayoutText(int position, int end, AbstractMathLayout& parent) const {
        while (position < end) {
            std::unique_ptr<qro_text_ctrl::TextLayout> text =
                textBuilder_.Build(position, end, parent.GetFontScale());
            if (!text || text->GetSize() <= 0)
                return;
            position = text->GetPos() + text->GetSize();
            parent.AddChild(text.release());
        }
    }

    bool IsAlignmentMark(int position) const {
        if (paragraph_.GetText()[position] != u'&')
            return false;
        const auto* text = dynamic_cast<const qro_math::MathTextNode*>(
            paragraph_.GetChildNode(paragraph_.SearchChildIndex(position)));
        return text && !textBuilder_.IsLiteral(*text);
    }

    qro_text::ParagraphNode& paragraph_;
    const int paragraphStart_;
    MathTextLayoutBuilder& textBuilder_;
    const MathStructureBounds bounds_;
};

}  // namespace

std::unique_ptr<AbstractMathLayout> MathLayoutBuilder::Build(qro_text::ParagraphNode& paragraph,
                                                             int position,
                                                             MathTextLayoutBuilder& textBuilder,
                                                             float fontSize) {
    const int index = paragraph.GetChildIndex(position);
    qro_text::Node* node = index < 0 ? nullptr : paragraph.GetChildNode(index);
    if (!node || (node->GetNodeType() != qro_text::NODE_RUN_MATH_OMATH_PARA &&
                  node->GetNodeType() != qro_text::NODE_RUN_MATH_OMATH))
        return nullptr;
    auto& equation = static_cast<qro_math::MathContainerNode&>(*node);
    return EquationBuilder(paragraph, textBuilder, fontSize)
        .LayoutMathItem(MathContent::GetItem(paragraph, equation));
}

}  // namespace qro_math_ctrl
