#include "math/ctrl/layout/MathStructureBounds.h"

#include <algorithm>
#include <vector>

#include "ctrl/layout/TextLayout.h"
#include "math/model/MathAccNode.h"
#include "math/model/MathBarNode.h"
#include "math/model/MathBorderBoxNode.h"
#include "math/model/MathDNode.h"
#include "math/model/MathEqArrNode.h"
#include "math/model/MathFNode.h"
#include "math/model/MathGroupChrNode.h"
#include "math/model/MathMNode.h"
#include "math/model/MathNaryNode.h"
#include "math/model/MathPhantNode.h"
#include "math/model/MathRadNode.h"

namespace qro_math_ctrl {

using namespace qro_math;
using qro_ctrl::LayoutType;

namespace {

constexpr float TWIPS_PER_POINT = 20;

template <typename Kind>
const Kind& As(const MathContainerNode& node) {
    return static_cast<const Kind&>(node);
}

bool IsText(const qro_ctrl::AbstractLayout& layout) {
    return layout.GetType() == LayoutType::TEXT;
}

// The distances from the baseline to the edges of a child.
struct Reach {
    float above;
    float below;
};

Reach GetReach(const qro_ctrl::AbstractLayout& child) {
    if (!IsText(child)) {
        const auto& part = static_cast<const AbstractMathLayout&>(child);
        return {part.GetAscent(), part.GetDescent()};
    }
    const auto& text = static_cast<const qro_text_ctrl::TextLayout&>(child);
    // Pictures reach higher than the text.
    return {std::max(text.GetAscent(), text.GetHeight() - text.GetDescent()), text.GetDescent()};
}

// Children side by side on one baseline.
struct Row {
    int begin = 0;
    int end = 0;
    float width = 0;
    float ascent = 0;
    float descent = 0;

    void Place(const AbstractMathLayout& parent, float x, float y) const {
        for (int index = begin; index < end; ++index) {
            qro_ctrl::AbstractLayout& child = *parent.GetChild(index);
            child.SetX(x);
            child.SetY(y + ascent - GetReach(child).above);
            x += child.GetWidth();
        }
    }
};

Row MeasureRow(const AbstractMathLayout& parent, int begin, int end) {
    Row row{.begin = begin, .end = end};
    for (int index = begin; index < end; ++index) {
        const qro_ctrl::AbstractLayout& child = *parent.GetChild(index);
        const Reach reach = GetReach(child);
        row.width += child.GetWidth();
        row.ascent = std::max(row.ascent, reach.above);
        row.descent = std::max(row.descent, reach.below);
    }
    return row;
}

void AddLine(AbstractMathLayout& layout, float x1, float y1, float x2, float y2) {
    layout.GetLines().push_back({{x1, y1}, {x2, y2}});
}

}  // namespace

void MathStructureBounds::UpdateMathLayoutBounds(AbstractMathLayout& layout,
                                                 const MathContainerNode& node) const {
    // Text stands in arguments. Where a damaged file has it elsewhere, it must still be seen.
    for (int index = 0; index < layout.GetChildCount(); ++index) {
        if (IsText(*layout.GetChild(index)))
            return UpdateMathItemChildBounds(layout);
    }
    switch (node.GetNodeType()) {
        case qro_text::NODE_RUN_MATH_OMATH_PARA:
            return UpdateMathParaChildBounds(layout);
        case qro_text::NODE_RUN_MATH_F:
            return UpdateMathFChildBounds(layout, As<MathFNode>(node));
        case qro_text::NODE_RUN_MATH_SSUB:
        case qro_text::NODE_RUN_MATH_SSUP:
        case qro_text::NODE_RUN_MATH_SSUBSUP:
        case qro_text::NODE_RUN_MATH_SPRE:
            return UpdateMathScriptChildBounds(layout);
        case qro_text::NODE_RUN_MATH_RAD:
            return UpdateMathRadicalChildBounds(layout, As<MathRadNode>(node));
        case qro_text::NODE_RUN_MATH_NARY:
            return UpdateMathNaryChildBounds(layout, As<MathNaryNode>(node));
        case qro_text::NODE_RUN_MATH_ACC:
            return UpdateMathAccChildBounds(layout, As<MathAccNode>(node));
        case qro_text::NODE_RUN_MATH_LIMLOW:
            return UpdateMathLimLowChildBounds(layout);
        case qro_text::NODE_RUN_MATH_LIMUPP:
            return UpdateMathLimUppChildBounds(layout);
        case qro_text::NODE_RUN_MATH_GROUP_CHR:
            return UpdateMathGroupChrChildBounds(layout, As<MathGroupChrNode>(node));
        case qro_text::NODE_RUN_MATH_BAR:
            return UpdateMathBarChildBounds(layout, As<MathBarNode>(node));
        case qro_text::NODE_RUN_MATH_BORDER_BOX:
            return UpdateMathBorderBoxChildBounds(layout, As<MathBorderBoxNode>(node));
        case qro_text::NODE_RUN_MATH_D:
            return UpdateMathDChildBounds(layout, As<MathDNode>(node));
        case qro_text::NODE_RUN_MATH_EQARR:
            return UpdateMathEqArrChildBounds(layout, As<MathEqArrNode>(node));
        case qro_text::NODE_RUN_MATH_M:
            return UpdateMathMChildBounds(layout, As<MathMNode>(node));
        case qro_text::NODE_RUN_MATH_PHANT:
            UpdateMathItemChildBounds(layout);
            if (!As<MathPhantNode>(node).GetShow())
                layout.Hide();
            return;
        default:
            return UpdateMathItemChildBounds(layout);
    }
}

float MathStructureBounds::GetEm(const MathArgument& argument) const {
    return fontSize_ * (argument.layout ? argument.layout->GetFontScale() : 1) * TWIPS_PER_POINT;
}

void MathStructureBounds::UpdateMathItemChildBounds(AbstractMathLayout& layout) const {
    const Row row = MeasureRow(layout, 0, layout.GetChildCount());
    row.Place(layout, 0, 0);
    layout.SetSize(row.width, row.ascent + row.descent, row.ascent);
}

// An equation that ends with a line break ends its row. The first row stands on the baseline.
void MathStructureBounds::UpdateMathParaChildBounds(AbstractMathLayout& paragraph) const {
    std::vector<Row> rows;
    for (int begin = 0, index = 0; index < paragraph.GetChildCount(); ++index) {
        const auto& equation = static_cast<const AbstractMathLayout&>(*paragraph.GetChild(index));
        if (!equation.EndsLine() && index + 1 < paragraph.GetChildCount())
            continue;
        rows.push_back(MeasureRow(paragraph, begin, index + 1));
        begin = index + 1;
    }
    float width = 0;
    for (const Row& row : rows)
        width = std::max(width, row.width);

    const int justification = paragraph.GetJustification();
    const float shift = justification == MathValue::JUSTIFY_CENTER  ? 0.5f
                        : justification == MathValue::JUSTIFY_RIGHT ? 1
                                                                    : 0;
    float y = 0;
    for (const Row& row : rows) {
        row.Place(paragraph, (width - row.width) * shift, y);
        y += row.ascent + row.descent;
    }
    paragraph.SetSize(width, y, rows.empty() ? 0 : rows.front().ascent);
}

void MathStructureBounds::UpdateMathFChildBounds(AbstractMathLayout& fraction,
                                                 const MathFNode& node) const {
    constexpr float BAR_GAP = 15;
    constexpr float BAR_OFFSET = 7;  // from the numerator
    constexpr float BASELINE_OFFSET = 11.25f;
    constexpr float SLASH_GAP = 150;
    const MathArgument numerator(fraction, LayoutType::MATH_NUM);
    const MathArgument denominator(fraction, LayoutType::MATH_DEN);
    const float besideWidth = numerator.width + SLASH_GAP + denominator.width;

    const int type = node.GetFractionType();
    if (type == MathValue::FRACTION_LINEAR) {
        const float ascent = std::max(numerator.ascent, denominator.ascent);
        numerator.Place(0, ascent - numerator.ascent);
        denominator.Place(numerator.width + SLASH_GAP, ascent - denominator.ascent);
        fraction.SetSize(besideWidth, std::max(numerator.height, denominator.height), ascent);
        const float middle = numerator.width + SLASH_GAP / 2;
        AddLine(fraction, middle - SLASH_GAP / 4, ascent, middle + SLASH_GAP / 4,
                ascent - SLASH_GAP);
    } else if (type == MathValue::FRACTION_SKEWED) {
        numerator.Place(0, 0);
        denominator.Place(numerator.width + SLASH_GAP, numerator.height);
        fraction.SetSize(besideWidth, numerator.height + denominator.height,
                         numerator.height + SLASH_GAP / 2);
        AddLine(fraction, numerator.width, numerator.height + SLASH_GAP / 2,
                numerator.width + SLASH_GAP, numerator.height - SLASH_GAP / 2);
    } else {
        const float width = std::max(numerator.width, denominator.width);
        const float top = numerator.height + BAR_GAP;
        numerator.Place((width - numerator.width) / 2, 0);
        denominator.Place((width - denominator.width) / 2, top);
        fraction.SetSize(width, top + denominator.height, top + BASELINE_OFFSET);
        if (type == MathValue::FRACTION_BAR) {
            const float y = numerator.height + BAR_OFFSET;
            AddLine(fraction, 0, y, width, y);
        }
    }
}

// Scripts stand at the middle of the base's ascent, and further away the larger they are.
void MathStructureBounds::UpdateMathScriptChildBounds(AbstractMathLayout& scripts) const {
    const MathArgument base(scripts, LayoutType::MATH_E);
    const MathArgument sub(scripts, LayoutType::MATH_SUB);
    const MathArgument sup(scripts, LayoutType::MATH_SUP);
    const float baseY = std::max(sup.ascent / 2, sup.height - base.ascent / 2);
    const float subY = baseY + std::max(base.ascent / 2, base.height - sub.ascent);
    const float scriptWidth = std::max(sub.width, sup.width);

    const bool inFront = scripts.GetType() == LayoutType::MATH_S_PRE;
    base.Place(inFront ? scriptWidth : 0, baseY);
    sub.Place(inFront ? 0 : base.width, subY);
    sup.Place(inFront ? 0 : base.width, 0);
    scripts.SetSize(base.width + scriptWidth, std::max(subY + sub.height, baseY + base.height),
                    baseY + base.ascent);
}

void MathStructureBounds::UpdateMathLimLowChildBounds(AbstractMathLayout& layout) const {
    const MathArgument base(layout, LayoutType::MATH_E);
    const MathArgument limit(layout, LayoutType::MATH_LIM);
    const float width = std::max(base.width, limit.width);
    base.Place((width - base.width) / 2, 0);
    limit.Place((width - limit.width) / 2, base.height);
    layout.SetSize(width, base.height + limit.height, base.ascent);
}

void MathStructureBounds::UpdateMathLimUppChildBounds(AbstractMathLayout& layout) const {
    const MathArgument base(layout, LayoutType::MATH_E);
    const MathArgument limit(layout, LayoutType::MATH_LIM);
    const float width = std::max(base.width, limit.width);
    limit.Place((width - limit.width) / 2, 0);
    base.Place((width - base.width) / 2, limit.height);
    layout.SetSize(width, base.height + limit.height, limit.height + base.ascent);
}

// The sign has a band of its own above or below the base.
void MathStructureBounds::UpdateMathGroupChrChildBounds(AbstractMathLayout& group,
                                                        const MathGroupChrNode& node) const {
    constexpr float BAND = 330;
    constexpr float FONT_SIZE = 264;
    const bool signAbove = node.GetPosition() == MathValue::POSITION_TOP;
    const bool topOnBaseline = node.GetVerticalJustification() == MathValue::POSITION_TOP;
    const MathArgument base(group, LayoutType::MATH_E);
    const float baseY = signAbove ? BAND : 0;
    const float signY = signAbove ? 0 : base.height;

    base.Place(0, baseY);
    const bool signOnBaseline = signAbove == topOnBaseline;
    group.SetSize(base.width, base.height + BAND,
                  signOnBaseline ? signY + FONT_SIZE : baseY + base.ascent);
    if (node.GetCharacter())
        group.GetSigns().push_back({node.GetCharacter(),
                                    {0, signY, base.width, BAND},
                                    AbstractMathLayout::Sign::CHARACTER,
                                    FONT_SIZE});
}

void MathStructureBounds::UpdateMathBarChildBounds(AbstractMathLayout& bar,
                                                   const MathBarNode& node) const {
    UpdateMathItemChildBounds(bar);
    const bool above = node.GetPosition() == MathValue::POSITION_TOP;
    const float y = above ? 0 : bar.GetHeight();
    AddLine(bar, 0, y, bar.GetWidth(), y);
}

void MathStructureBounds::UpdateMathBorderBoxChildBounds(AbstractMathLayout& box,
                                                         const MathBorderBoxNode& node) const {
    UpdateMathItemChildBounds(box);
    const float right = box.GetWidth();
    const float bottom = box.GetHeight();
    if (!node.GetHideTop())
        AddLine(box, 0, 0, right, 0);
    if (!node.GetHideBottom())
        AddLine(box, 0, bottom, right, bottom);
    if (!node.GetHideLeft())
        AddLine(box, 0, 0, 0, bottom);
    if (!node.GetHideRight())
        AddLine(box, right, 0, right, bottom);
    if (node.GetStrikeBLTR())
        AddLine(box, 0, bottom, right, 0);
    if (node.GetStrikeTLBR())
        AddLine(box, 0, 0, right, bottom);
    if (node.GetStrikeH())
        AddLine(box, 0, bottom / 2, right, bottom / 2);
    if (node.GetStrikeV())
        AddLine(box, right / 2, 0, right / 2, bottom);
}

}  // namespace qro_math_ctrl
