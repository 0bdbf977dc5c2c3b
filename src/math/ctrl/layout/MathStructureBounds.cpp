/*
 * Gives a layout its size and baseline, and its children their places. UpdateMathLayoutBounds
 * picks a method by the kind of node; the methods measure children as a Row or wrap them as
 * MathArgument, place them and add the lines to be drawn. The children must have their final sizes
 * before, as positions are computed from these. Lengths are in twips, y grows downwards from the
 * top of the layout, and gaps are fractions of the em, so they follow the font size and the scale.
 */
#include "math/ctrl/layout/MathStructureBounds.h"

#include <algorithm>
#include <string_view>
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
#include "text/nodes/ParagraphNode.h"

namespace qro_math_ctrl {

using namespace qro_math;
using qro_ctrl::LayoutType;

namespace {

// Unchecked, so the type of the node must have been tested before.
template <typename Kind>
const Kind& As(const MathContainerNode& node) {
    return static_cast<const Kind&>(node);
}

// Whatever isn't text is cast to AbstractMathLayout by the functions here, so a further kind of
// child would need a case of its own in them.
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

    // The point is the top left corner of the row. In a row with an ascent of 200, a child that
    // reaches 150 above the baseline starts 50 below the top.
    void Place(const AbstractMathLayout& parent, float x, float y) const {
        for (int index = begin; index < end; ++index) {
            qro_ctrl::AbstractLayout& child = *parent.GetChild(index);
            child.SetX(x);
            child.SetY(y + ascent - GetReach(child).above);
            x += child.GetWidth();
        }
    }
};

// The end is exclusive. An empty range gives a row without size.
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
    for (int index = 0; index < layout.GetChildCount() && !node.isImportableRun(); ++index) {
        if (IsText(*layout.GetChild(index)))
            return UpdateMathItemChildBounds(layout);
    }
    switch (node.GetNodeType()) {
        case qro_text::NODE_RUN_MATH_OMATH:
            return UpdateMathZoneChildBounds(layout);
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
        // Arguments, boxes and functions come here, as their children simply stand in a row.
        default:
            return UpdateMathItemChildBounds(layout);
    }
}

// A font size of 12 points at a scale of 0.75 gives 12 * 0.75 * 20 = 180.
float MathStructureBounds::GetEm(const AbstractMathLayout& layout) const {
    constexpr float TWIPS_PER_POINT = 20;
    return layout.GetFontSize() * layout.GetFontScale() * TWIPS_PER_POINT;
}

// An estimate from the characters, for lines that should lie close to the letters. One character
// that isn't in the list makes the whole text count as tall: at an em of 240, xn gives 115.2 and
// xb 172.8. The result doesn't exceed the argument's ascent, and is 0 when there is no argument.
float MathStructureBounds::GetInkAscent(const MathArgument& argument) const {
    constexpr float SMALL_LETTER = 0.48f;
    constexpr float LETTER = 0.72f;
    constexpr std::u16string_view SMALL_LETTERS =
        u"acegmnopqrsuvwxyz\u0131\u03B1\u03B3\u03B5\u03B7\u03B9\u03BA\u03BC\u03BD\u03BF\u03C0\u03C1"
        u"\u03C3\u03C4\u03C5\u03C7\u03C9+-=";
    float ascent = 0;
    const int count = argument.layout ? argument.layout->GetChildCount() : 0;
    for (int index = 0; index < count; ++index) {
        const qro_ctrl::AbstractLayout& child = *argument.layout->GetChild(index);
        if (!IsText(child)) {
            ascent = std::max(ascent, static_cast<const AbstractMathLayout&>(child).GetAscent());
            continue;
        }
        const auto& text = static_cast<const qro_text_ctrl::TextLayout&>(child);
        bool isSmall = true;
        for (int offset = 0; offset < text.GetSize(); ++offset) {
            const char16_t c = text.GetParagraphNode().GetText()[text.GetStart() + offset];
            isSmall &= SMALL_LETTERS.find(c) != std::u16string_view::npos;
        }
        ascent = std::max(ascent, GetEm(*argument.layout) * (isSmall ? SMALL_LETTER : LETTER));
    }
    return std::min(ascent, argument.ascent);
}

// Coarser than the estimate of the ascent: text counts with 0.2 em, whatever its letters are.
float MathStructureBounds::GetInkDescent(const MathArgument& argument) const {
    constexpr float LETTER = 0.2f;
    float descent = 0;
    const int count = argument.layout ? argument.layout->GetChildCount() : 0;
    for (int index = 0; index < count; ++index) {
        const qro_ctrl::AbstractLayout& child = *argument.layout->GetChild(index);
        descent = std::max(
            descent, IsText(child) ? LETTER * GetEm(*argument.layout)
                                   : static_cast<const AbstractMathLayout&>(child).GetDescent());
    }
    return std::min(descent, argument.descent);
}

void MathStructureBounds::UpdateMathItemChildBounds(AbstractMathLayout& layout) const {
    const Row row = MeasureRow(layout, 0, layout.GetChildCount());
    row.Place(layout, 0, 0);
    layout.SetSize(row.width, row.ascent + row.descent, row.ascent);
}

// A long equation goes on in further rows, which begin with an operator if there is one.
void MathStructureBounds::UpdateMathZoneChildBounds(AbstractMathLayout& equation) const {
    std::vector<Row> rows;
    int begin = 0;
    int rowEnd = 0;  // the last place where the row could end
    float width = 0;
    const auto endRow = [&](int end) {
        rows.push_back(MeasureRow(equation, begin, end));
        begin = end;
    };
    auto next = equation.GetBreaks().begin();
    for (int index = 0; index < equation.GetChildCount(); ++index) {
        if (next != equation.GetBreaks().end() && next->child == index) {
            rowEnd = index;
            // A forced break at the start of a row is used up without making an empty row.
            if (next++->forced && index > begin) {
                endRow(index);
                width = settings_.wrapIndent;
            }
        }
        width += equation.GetChild(index)->GetWidth();
        // A child that is too wide by itself stays where it is, since a cut before it would leave
        // an empty row.
        if (width > settings_.width && index > begin) {
            // When the row has no place to break, it is cut right before the child that no longer
            // fits.
            endRow(rowEnd > begin ? rowEnd : index);
            // The children between the break and this one move to the new row as well, so its
            // width is measured afresh.
            width = settings_.wrapIndent + MeasureRow(equation, begin, index + 1).width;
        }
    }
    // Gives even an empty equation one row, on which the calls of front below rely.
    endRow(equation.GetChildCount());

    width = 0;
    float y = 0;
    for (const Row& row : rows) {
        const float x = &row == &rows.front() ? 0 : settings_.wrapIndent;
        row.Place(equation, x, y);
        width = std::max(width, x + row.width);
        y += row.ascent + row.descent;
    }
    equation.SetSize(width, y, rows.front().ascent);
}

// An equation that ends with a line break ends its row. The first row stands on the baseline.
void MathStructureBounds::UpdateMathParaChildBounds(AbstractMathLayout& paragraph) const {
    std::vector<Row> rows;
    for (int begin = 0, index = 0; index < paragraph.GetChildCount(); ++index) {
        const auto& equation = static_cast<const AbstractMathLayout&>(*paragraph.GetChild(index));
        // The last equation closes its row even without a line break.
        if (!equation.EndsLine() && index + 1 < paragraph.GetChildCount())
            continue;
        rows.push_back(MeasureRow(paragraph, begin, index + 1));
        begin = index + 1;
    }
    float width = 0;
    for (const Row& row : rows)
        width = std::max(width, row.width);

    const int justification = paragraph.GetJustification();
    // In a block 400 wide, a row of 300 moves by 50 when centred and by 100 when it goes to the
    // right. With other values the rows start at the left edge, also those of a group, which stay
    // aligned with one another.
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
    const float em = GetEm(fraction);
    const MathArgument numerator(fraction, LayoutType::MATH_NUM);
    const MathArgument denominator(fraction, LayoutType::MATH_DEN);

    const int type = node.GetFractionType();
    if (type == MathValue::FRACTION_LINEAR) {
        const float slash = 0.4f * em;
        // Both arguments share a baseline, so the higher and the deeper of them decide the height.
        const float ascent = std::max(numerator.ascent, denominator.ascent);
        const float descent = std::max(numerator.descent, denominator.descent);
        numerator.Place(0, ascent - numerator.ascent);
        denominator.Place(numerator.width + slash, ascent - denominator.ascent);
        fraction.SetSize(numerator.width + slash + denominator.width, ascent + descent, ascent);
        // The slash keeps 0.05 em away from the arguments and runs from 0.15 em below the baseline
        // to 0.7 em above it.
        AddLine(fraction, numerator.width + 0.05f * em, ascent + 0.15f * em,
                numerator.width + slash - 0.05f * em, ascent - 0.7f * em);
    } else if (type == MathValue::FRACTION_SKEWED) {
        // The ends of the slash reach half as high as the arguments beside it.
        const float slash = 0.5f * em;
        // The denominator begins 0.2 em above the lower edge of the numerator. They overlap in
        // height, but the slash keeps them apart in width.
        const float middle = numerator.height - 0.2f * em;
        numerator.Place(0, 0);
        denominator.Place(numerator.width + slash, middle);
        fraction.SetSize(numerator.width + slash + denominator.width, middle + denominator.height,
                         middle + AXIS * em);
        AddLine(fraction, numerator.width, middle + 0.5f * em, numerator.width + slash,
                middle - 0.4f * em);
    } else {
        // At an em of 240 the overhang is 19.2. Arguments 100 and 160 wide give 160 + 38.4 =
        // 198.4, and the numerator starts at 49.2. The bar runs from 9.6 to 188.8, so it keeps
        // clear of the bar of a fraction right beside it.
        const float overhang = 0.08f * em;
        const float width = std::max(numerator.width, denominator.width) + 2 * overhang;
        const float bar = numerator.height;
        numerator.Place((width - numerator.width) / 2, 0);
        denominator.Place((width - denominator.width) / 2, bar);
        // The baseline lies AXIS em below the bar, which puts the bar level with the operators of
        // the text around.
        fraction.SetSize(width, bar + denominator.height, bar + AXIS * em);
        if (type == MathValue::FRACTION_BAR)
            AddLine(fraction, overhang / 2, bar, width - overhang / 2, bar);
    }
}

// Scripts of text stand at the same height behind every letter, those of anything higher at its
// corners.
void MathStructureBounds::UpdateMathScriptChildBounds(AbstractMathLayout& scripts) const {
    const float em = GetEm(scripts);
    const MathArgument base(scripts, LayoutType::MATH_E);
    const MathArgument sub(scripts, LayoutType::MATH_SUB);
    const MathArgument sup(scripts, LayoutType::MATH_SUP);
    const bool hasBoth = sub.layout && sup.layout;
    // Of their baselines, from that of the base.
    float raised = 0.38f * em;
    // With both scripts the lower one moves further down to make room between them: by 60 instead
    // of 43.2 at an em of 240.
    float lowered = (hasBoth ? 0.25f : 0.18f) * em;
    // The first child alone decides. At an em of 240, a structure with an ascent of 300 raises the
    // script by 300 - 108 = 192 instead of 91.2, while a low one keeps the heights that text has.
    if (base.layout && base.layout->GetChildCount() > 0 && !IsText(*base.layout->GetChild(0))) {
        raised = std::max(raised, base.ascent - 0.45f * em);
        lowered = std::max(lowered, base.descent);
    }
    // A script that the structure lacks must not add its shift to the height.
    const float ascent = std::max(base.ascent, sup.layout ? raised + sup.ascent : 0);
    const float descent = std::max(base.descent, sub.layout ? lowered + sub.descent : 0);
    const float scriptWidth = std::max(sub.width, sup.width);

    const bool inFront = scripts.GetType() == LayoutType::MATH_S_PRE;
    base.Place(inFront ? scriptWidth : 0, ascent - base.ascent);
    // Scripts in front end where the base begins, and those behind begin where it ends. The
    // narrower of two is thus flush with the side of the base in both cases.
    sub.Place(inFront ? scriptWidth - sub.width : base.width, ascent + lowered - sub.ascent);
    sup.Place(inFront ? scriptWidth - sup.width : base.width, ascent - raised - sup.ascent);
    scripts.SetSize(base.width + scriptWidth, ascent + descent, ascent);
}

void MathStructureBounds::UpdateMathLimLowChildBounds(AbstractMathLayout& layout) const {
    const MathArgument base(layout, LayoutType::MATH_E);
    const MathArgument limit(layout, LayoutType::MATH_LIM);
    const float width = std::max(base.width, limit.width);
    // The limit moves up by 0.15 em into the box of the base, which brings the two closer
    // together.
    const float top = base.height - 0.15f * GetEm(layout);
    base.Place((width - base.width) / 2, 0);
    limit.Place((width - limit.width) / 2, top);
    // A limit lower than this overlap ends within the base, whose height then counts.
    layout.SetSize(width, std::max(base.height, top + limit.height), base.ascent);
}

void MathStructureBounds::UpdateMathLimUppChildBounds(AbstractMathLayout& layout) const {
    const MathArgument base(layout, LayoutType::MATH_E);
    const MathArgument limit(layout, LayoutType::MATH_LIM);
    const float width = std::max(base.width, limit.width);
    // With a limit that is lower than the overlap, or with none, a negative value would put the
    // base above the top edge of the layout.
    const float top = std::max(limit.height - 0.15f * GetEm(layout), 0.f);
    limit.Place((width - limit.width) / 2, 0);
    base.Place((width - base.width) / 2, top);
    layout.SetSize(width, std::max(limit.height, top + base.height), top + base.ascent);
}

void MathStructureBounds::UpdateMathGroupChrChildBounds(AbstractMathLayout& group,
                                                        const MathGroupChrNode& node) const {
    const MathArgument base(group, LayoutType::MATH_E);
    const bool above = node.GetPosition() == MathValue::POSITION_TOP;
    // Must come first, as the sign and the height that are read below result from it.
    PlaceCover(group, base, node.GetCharacter(), above);
    const bool topOnBaseline = node.GetVerticalJustification() == MathValue::POSITION_TOP;
    // The baseline moves when the sign stands on the side that the justification names: above with
    // top, below otherwise. In the other cases, and without a sign, it stays as it is.
    if (above != topOnBaseline || group.GetSigns().empty())
        return;
    // The sign stands where the text around has its operators.
    const AbstractMathLayout::Sign& sign = group.GetSigns().back();
    // Just the division of the height changes and nothing is moved: the new baseline lies AXIS em
    // below the middle of the sign.
    group.SetBaseLine(group.GetHeight(), sign.rect.y + sign.rect.height / 2 + AXIS * GetEm(group));
}

void MathStructureBounds::UpdateMathBarChildBounds(AbstractMathLayout& bar,
                                                   const MathBarNode& node) const {
    const float gap = 0.12f * GetEm(bar);
    const MathArgument base(bar, LayoutType::MATH_E);
    const bool above = node.GetPosition() == MathValue::POSITION_TOP;
    // The line keeps its distance from the ink, not from the box, so it can lie within the box. At
    // an em of 240, small letters give 115.2 + 28.8 = 144 from the baseline. If the ascent is 220,
    // the line is drawn at 220 - 144 = 76 from the top.
    const float reach = gap + (above ? GetInkAscent(base) : GetInkDescent(base));
    // The layout grows beyond its base just when the line would lie outside of it.
    const float ascent = std::max(base.ascent, above ? reach : 0);
    const float descent = std::max(base.descent, above ? 0 : reach);
    const float y = above ? ascent - reach : ascent + reach;
    base.Place(0, ascent - base.ascent);
    bar.SetSize(base.width, ascent + descent, ascent);
    AddLine(bar, 0, y, bar.GetWidth(), y);
}

void MathStructureBounds::UpdateMathBorderBoxChildBounds(AbstractMathLayout& box,
                                                         const MathBorderBoxNode& node) const {
    // Comes first because the lines need the size of the content. They lie on its edges and add no
    // room.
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
    // Unlike the sides, which are drawn unless hidden, strikes are drawn when they are set.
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
