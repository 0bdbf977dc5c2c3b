#include "math/ctrl/layout/MathStructureBounds.h"

#include <algorithm>
#include <numeric>
#include <vector>

#include "math/model/MathAccNode.h"
#include "math/model/MathDNode.h"
#include "math/model/MathEqArrNode.h"
#include "math/model/MathMNode.h"
#include "math/model/MathNaryNode.h"
#include "math/model/MathRadNode.h"

namespace qro_math_ctrl {

using namespace qro_math;
using qro_ctrl::LayoutType;
using Sign = AbstractMathLayout::Sign;

namespace {

std::vector<MathArgument> GetArguments(const AbstractMathLayout& structure, int type) {
    std::vector<MathArgument> arguments;
    for (int index = 0; index < structure.GetChildCount(); ++index) {
        if (structure.GetChild(index)->GetType() == type)
            arguments.emplace_back(static_cast<AbstractMathLayout&>(*structure.GetChild(index)));
    }
    return arguments;
}

// The baseline of rows that have their places.
float GetBaseLine(const std::vector<MathArgument>& rows, int justification, float height) {
    constexpr float BELOW_MIDDLE = 50;
    const size_t count = rows.size();
    if (count == 0)
        return 0;
    if (justification == MathValue::BASE_CENTER && count % 2 == 0)
        return height / 2 + BELOW_MIDDLE;
    const MathArgument& row = justification == MathValue::BASE_TOP      ? rows.front()
                              : justification == MathValue::BASE_BOTTOM ? rows.back()
                                                                        : rows[count / 2];
    return row.layout->GetY() + row.ascent;
}

// How far a cell stands from the left of its column, as a part of the room that it leaves.
float GetShift(const std::vector<MathMNode::MatrixColumnProp>& columns, size_t column) {
    size_t end = 0;
    for (const MathMNode::MatrixColumnProp& alike : columns) {
        end += static_cast<size_t>(std::max(alike.count, 0));
        if (column < end) {
            return alike.justification == MathValue::COLUMN_LEFT    ? 0
                   : alike.justification == MathValue::COLUMN_RIGHT ? 1
                                                                    : 0.5f;
        }
    }
    return 0.5f;
}

}  // namespace

void MathStructureBounds::UpdateMathEqArrChildBounds(AbstractMathLayout& array,
                                                     const MathEqArrNode& node) const {
    const std::vector<MathArgument> rows = GetArguments(array, LayoutType::MATH_E);
    float width = 0;
    float height = 0;
    for (const MathArgument& row : rows) {
        row.Place(0, height);
        width = std::max(width, row.width);
        height += row.height;
    }
    const int justification = node.GetBaseJustification();
    array.SetSize(width, height, GetBaseLine(rows, justification, height));
}

void MathStructureBounds::UpdateMathMChildBounds(AbstractMathLayout& matrix,
                                                 const MathMNode& node) const {
    constexpr float ROW_GAP = 5;
    constexpr float COLUMN_GAP = 50;
    std::vector<MathArgument> rows = GetArguments(matrix, LayoutType::MATH_MR);
    std::vector<std::vector<MathArgument>> cells;
    std::vector<float> widths;
    for (const MathArgument& row : rows) {
        cells.push_back(GetArguments(*row.layout, LayoutType::MATH_E));
        widths.resize(std::max(widths.size(), cells.back().size()));
        for (size_t column = 0; column < cells.back().size(); ++column)
            widths[column] = std::max(widths[column], cells.back()[column].width);
    }
    float width = std::accumulate(widths.begin(), widths.end(), 0.f);
    if (widths.size() > 1)
        width += COLUMN_GAP * static_cast<float>(widths.size() - 1);

    float height = 0;
    for (size_t index = 0; index < rows.size(); ++index) {
        float ascent = 0;
        float descent = 0;
        for (const MathArgument& cell : cells[index]) {
            ascent = std::max(ascent, cell.ascent);
            descent = std::max(descent, cell.descent);
        }
        float x = 0;
        for (size_t column = 0; column < cells[index].size(); ++column) {
            const MathArgument& cell = cells[index][column];
            const float room = widths[column] - cell.width;
            cell.Place(x + room * GetShift(node.GetMcPrs(), column), ascent - cell.ascent);
            x += widths[column] + COLUMN_GAP;
            if (node.GetHidePlaceHolders() && cell.layout->IsEmpty())
                cell.layout->Hide();
        }
        if (index > 0)
            height += ROW_GAP;
        rows[index].layout->SetSize(width, ascent + descent, ascent);
        rows[index] = MathArgument(*rows[index].layout);
        rows[index].Place(0, height);
        height += rows[index].height;
    }
    matrix.SetSize(width, height, GetBaseLine(rows, node.GetBaseJustification(), height));
}

void MathStructureBounds::UpdateMathDChildBounds(AbstractMathLayout& delimiters,
                                                 const MathDNode& node) const {
    const std::vector<MathArgument> arguments = GetArguments(delimiters, LayoutType::MATH_E);
    const float em = GetEm(arguments.empty() ? MathArgument() : arguments.front());
    float ascent = 0;
    float descent = 0;
    for (const MathArgument& argument : arguments) {
        ascent = std::max(ascent, argument.ascent);
        descent = std::max(descent, argument.descent);
    }

    const float height = ascent + descent;
    float x = 0;
    const auto addSign = [&](char32_t character) {
        if (!character)
            return;
        delimiters.GetSigns().push_back({character, {x, 0, em, height}});
        x += em;
    };
    addSign(node.GetBegCharacter());
    for (size_t index = 0; index < arguments.size(); ++index) {
        if (index > 0)
            addSign(node.GetSepCharacter());
        arguments[index].Place(x, ascent - arguments[index].ascent);
        x += arguments[index].width;
    }
    addSign(node.GetEndCharacter());
    delimiters.SetSize(x, height, ascent);
}

void MathStructureBounds::UpdateMathAccChildBounds(AbstractMathLayout& accent,
                                                   const MathAccNode& node) const {
    constexpr float ACCENTS_PER_EM = 6;
    const MathArgument base(accent, LayoutType::MATH_E);
    const float side = GetEm(base) / ACCENTS_PER_EM;
    const float width = std::max(base.width, side);
    base.Place((width - base.width) / 2, 0);
    accent.SetSize(width, base.height, base.ascent);
    accent.GetSigns().push_back({node.GetCharacter(), {(width - side) / 2, 0, side, side}});
}

// The sign reaches over the radicand. The degree ends at a third of its height.
void MathStructureBounds::UpdateMathRadicalChildBounds(AbstractMathLayout& root,
                                                       const MathRadNode& node) const {
    constexpr char32_t SQUARE_ROOT = U'\u221A';
    constexpr float DEGREE_END = 0.33f;
    const MathArgument radicand(root, LayoutType::MATH_E);
    MathArgument degree(root, LayoutType::MATH_DEG);
    if (node.GetDegHide())
        degree.Hide();
    const float em = GetEm(radicand);
    const float overhang = degree.height - DEGREE_END * radicand.height;
    const float top = std::max(overhang, 0.f);

    degree.Place(0, top - overhang);
    radicand.Place(degree.width + em, top);
    root.SetSize(degree.width + em + radicand.width, top + radicand.height, top + radicand.ascent);
    root.GetSigns().push_back({SQUARE_ROOT,
                               {degree.width, top, em + radicand.width, radicand.height},
                               Sign::RADICAL,
                               em});
}

// The operator is a square as large as the font, whatever the size of the operand.
void MathStructureBounds::UpdateMathNaryChildBounds(AbstractMathLayout& nary,
                                                    const MathNaryNode& node) const {
    constexpr float BASELINE = 0.8f;
    const MathArgument operand(nary, LayoutType::MATH_E);
    MathArgument lower(nary, LayoutType::MATH_SUB);
    MathArgument upper(nary, LayoutType::MATH_SUP);
    if (node.GetSubHide())
        lower.Hide();
    if (node.GetSupHide())
        upper.Hide();
    const float em = GetEm(operand);

    const bool beside = node.GetLimitLocation() == MathValue::LIMIT_SUB_SUP;
    // From the top of the operator with its limits.
    const float signTop =
        beside ? std::max(upper.ascent / 2, upper.height - BASELINE / 2 * em) : upper.height;
    const float lowerTop =
        beside ? signTop + std::max(BASELINE / 2 * em, em - lower.ascent) : signTop + em;
    const float ascent = std::max(signTop + BASELINE * em, operand.ascent);
    const float top = ascent - signTop - BASELINE * em;

    const float limitWidth = std::max(lower.width, upper.width);
    const float signWidth = beside ? em + limitWidth : std::max(em, limitWidth);
    const float signX = beside ? 0 : (signWidth - em) / 2;
    lower.Place(beside ? em : (signWidth - lower.width) / 2, top + lowerTop);
    upper.Place(beside ? em : (signWidth - upper.width) / 2, top);
    operand.Place(signWidth, ascent - operand.ascent);

    const float height =
        std::max({top + signTop + em, top + lowerTop + lower.height, ascent + operand.descent});
    nary.SetSize(signWidth + operand.width, height, ascent);
    nary.GetSigns().push_back({node.GetCharacter(), {signX, top + signTop, em, em}});
}

}  // namespace qro_math_ctrl
