/*
 * Places the arguments of equation arrays, matrices, delimiters, accents, roots and operators with
 * limits, and adds the signs that belong to them. The Update methods read the measures of the
 * arguments, set their positions from the top left of the structure, and give the structure its
 * size and baseline; accents leave this to PlaceCover. Where a baseline is shared, heights are
 * first reckoned from it and then subtracted from the ascent to get a position. Signs go into the
 * sign list of the structure as boxes, which are shifted or scaled by the ink of the glyph, given
 * as parts of its box. For equation arrays the order matters: marks are aligned first, then
 * numbers are placed, then rows are stacked.
 */
#include "math/ctrl/layout/MathStructureBounds.h"

#include <algorithm>
#include <numeric>
#include <string_view>
#include <vector>

#include "math/ctrl/glyphs/MathGlyphs.h"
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

// Keeps the order of the children and skips those of other types. The check of the type is what
// allows the cast.
std::vector<MathArgument> GetArguments(const AbstractMathLayout& structure, int type) {
    std::vector<MathArgument> arguments;
    for (int index = 0; index < structure.GetChildCount(); ++index) {
        if (structure.GetChild(index)->GetType() == type)
            arguments.emplace_back(static_cast<AbstractMathLayout&>(*structure.GetChild(index)));
    }
    return arguments;
}

// Where the equation of a row ends, and its number begins.
int GetEquationEnd(const AbstractMathLayout& row) {
    // A negative start means that the row has no number, so all its children belong to the
    // equation.
    return row.GetNumberStart() < 0 ? row.GetChildCount() : row.GetNumberStart();
}

// The parts of a row between its marks, as widths.
std::vector<float> GetPartWidths(const AbstractMathLayout& row) {
    // One mark more makes one part more, so a row without marks has a single part.
    std::vector<float> widths(row.GetAlignmentMarks().size() + 1);
    size_t part = 0;
    for (int child = 0; child < GetEquationEnd(row); ++child) {
        // A mark is the index of the first child behind it. With marks 1 and 3 and children 5, 2,
        // 3 and 4 wide, the parts are 5, 2 + 3 = 5 and 4. This is a loop because several marks may
        // stand before the same child; the parts between them stay 0 wide.
        while (part < row.GetAlignmentMarks().size() && row.GetAlignmentMarks()[part] <= child)
            ++part;
        widths[part] += row.GetChild(child)->GetWidth();
    }
    return widths;
}

// The first mark of each pair stands in line with those of the other rows: what is before it ends
// there, and what is behind it begins there. The second one ends that part.
void AlignAtMarks(const std::vector<MathArgument>& rows) {
    std::vector<float> widths;
    for (const MathArgument& row : rows) {
        const std::vector<float> parts = GetPartWidths(*row.layout);
        // Rows without marks neither widen the columns nor are moved below.
        if (parts.size() == 1)
            continue;
        // Rows may have different numbers of marks. Parts that are new here start with a width of
        // 0.
        widths.resize(std::max(widths.size(), parts.size()));
        for (size_t part = 0; part < parts.size(); ++part)
            widths[part] = std::max(widths[part], parts[part]);
    }
    for (const MathArgument& row : rows) {
        const std::vector<int>& marks = row.layout->GetAlignmentMarks();
        if (marks.empty())
            continue;
        const std::vector<float> parts = GetPartWidths(*row.layout);
        float x = 0;
        int child = 0;
        for (size_t part = 0; part < parts.size(); ++part) {
            // The last part has no mark behind it and ends where the number begins, so the
            // children of the number are not moved here.
            const int end = part < marks.size() ? marks[part] : GetEquationEnd(*row.layout);
            // Even parts are pushed to the right and odd ones start at the left, so both meet at
            // the mark between them. With parts of 10 and 20 in one row and 30 and 5 in another,
            // the widths are 30 and 20: the first row begins at 20, the second at 0, and both have
            // their mark at 30.
            float childX = x + (part % 2 == 0 ? widths[part] - parts[part] : 0);
            for (; child < end; ++child) {
                row.layout->GetChild(child)->SetX(childX);
                childX += row.layout->GetChild(child)->GetWidth();
            }
            // Advances by the common width rather than that of this row, which keeps the next mark
            // in line.
            x += widths[part];
        }
        row.layout->SetWidth(x);
    }
}

// Numbers stand at the end of the line, and the equations together in its middle.
void PlaceNumbers(const std::vector<MathArgument>& rows, float lineWidth, float gap) {
    // The right edge of the child before the given one, or 0 if there is none. It reads positions,
    // so the marks must have been aligned before.
    const auto getEnd = [](const AbstractMathLayout& row, int child) {
        return child <= 0 ? 0
                          : row.GetChild(child - 1)->GetX() + row.GetChild(child - 1)->GetWidth();
    };
    float width = 0;
    bool hasNumber = false;
    for (const MathArgument& row : rows) {
        width = std::max(width, getEnd(*row.layout, GetEquationEnd(*row.layout)));
        hasNumber |= row.layout->GetNumberStart() >= 0;
    }
    if (!hasNumber)
        return;
    // One indent for all rows, taken from the widest, so that centring doesn't undo the alignment
    // at the marks. Equations wider than the line start at 0.
    const float indent = std::max((lineWidth - width) / 2, 0.f);
    for (const MathArgument& row : rows) {
        AbstractMathLayout& line = *row.layout;
        const int numberStart = GetEquationEnd(line);
        for (int child = 0; child < numberStart; ++child)
            line.GetChild(child)->SetX(line.GetChild(child)->GetX() + indent);
        float numberWidth = 0;
        for (int child = numberStart; child < line.GetChildCount(); ++child)
            numberWidth += line.GetChild(child)->GetWidth();
        // The number ends at the line's end unless the equation comes too close. In a line of 400
        // with a gap of 12, a number of 30 starts at 370; behind an equation that ends at 390 it
        // starts at 402, and the row grows to 432.
        float x = std::max(lineWidth - numberWidth, getEnd(line, numberStart) + gap);
        for (int child = numberStart; child < line.GetChildCount(); ++child) {
            line.GetChild(child)->SetX(x);
            x += line.GetChild(child)->GetWidth();
        }
        // Rows without a number become as wide as the line too.
        line.SetWidth(std::max(lineWidth, x));
    }
}

// The baseline of rows that have their places.
float GetBaseLine(const std::vector<MathArgument>& rows, int justification, float height,
                  float axis) {
    const size_t count = rows.size();
    if (count == 0)
        return 0;
    // An even number of rows has no middle one, so the middle of the whole height is put on the
    // axis. As the baseline is counted from the top, it lies below the middle: 60 high with an
    // axis of 3 gives 33.
    if (justification == MathValue::BASE_CENTER && count % 2 == 0)
        return height / 2 + axis;
    // Any other justification than top or bottom takes the middle row, which is index 1 of 3.
    const MathArgument& row = justification == MathValue::BASE_TOP      ? rows.front()
                              : justification == MathValue::BASE_BOTTOM ? rows.back()
                                                                        : rows[count / 2];
    // Reads the position of the row, so the rows must be placed before this is called.
    return row.layout->GetY() + row.ascent;
}

// A sign that is as wide as its ink, but for a little room at its sides. Answers its width.
float AddSign(AbstractMathLayout& structure, char32_t character, float x, float y, float side,
              float height, float gap) {
    const qro_graphics::Rect ink = MathGlyphs::GetInk(character);
    // The box is moved left by the empty part of the glyph, so that the ink itself begins at x +
    // gap. With x = 100, gap = 2, side = 20 and ink.x = 0.1 the box starts at 100 and the ink at
    // 102.
    structure.GetSigns().push_back({character, {x + gap - ink.x * side, y, side, height}});
    return ink.width * side + 2 * gap;
}

// The ink of a sign over or under something else, in font sizes. One without a width is as wide as
// what it belongs to, or grows with it.
struct Cover {
    char32_t character;
    float width;
    float height;
    bool grows = false;
};

// Searched by character after GetCoverSign, so the order is free. A sign that isn't listed takes
// the measures of ANY_SIGN in PlaceCover.
constexpr Cover COVERS[] = {
    {U'\u0300', 0.2f, 0.18f},        {U'\u0301', 0.2f, 0.18f},  {U'\u0302', 0.4f, 0.16f, true},
    {U'\u0303', 0.42f, 0.13f, true}, {U'\u0305', 0, 0.05f},     {U'\u0306', 0.36f, 0.15f},
    {U'\u0307', 0.11f, 0.11f},       {U'\u0308', 0.34f, 0.11f}, {U'\u030C', 0.4f, 0.16f, true},
    {U'\u033F', 0, 0.14f},           {U'\u20DB', 0.5f, 0.11f},
};

// Signs that look like one of the built-in ones.
char32_t GetCoverSign(char32_t character) {
    // Changes the glyph, not the side on which it stands: U+0332 becomes an overline here, but its
    // place below has been chosen from the original character. The arrows have no entry in COVERS
    // and so become as wide as the base.
    switch (character) {
        case U'\u00AF':
        case U'\u0304':
        case U'\u0332':
            return U'\u0305';
        case U'^':
            return U'\u0302';
        case U'~':
            return U'\u0303';
        case U'\u2190':
            return U'\u20D6';
        case U'\u2192':
            return U'\u20D7';
        case U'\u2194':
            return U'\u20E1';
        default:
            return character;
    }
}

// How far a cell stands from the left of its column, as a part of the room that it leaves.
float GetShift(const std::vector<MathMNode::MatrixColumnProp>& columns, size_t column) {
    size_t end = 0;
    for (const MathMNode::MatrixColumnProp& alike : columns) {
        // Each entry stands for a run of columns. Two on the left followed by one on the right
        // give 0, 0 and 1; columns behind the last run are centred. A negative count is taken as
        // an empty run.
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
    AlignAtMarks(rows);
    PlaceNumbers(rows, settings_.width, GetEm(array));
    float width = 0;
    float height = 0;
    for (const MathArgument& row : rows) {
        row.Place(0, height);
        // Asks the layout for its width, because the alignment and the numbers may have changed it
        // since the arguments were collected.
        width = std::max(width, row.layout->GetWidth());
        height += row.height;
    }
    const int justification = node.GetBaseJustification();
    // Must follow the loop, since the baseline depends on the places of the rows.
    array.SetSize(width, height, GetBaseLine(rows, justification, height, AXIS * GetEm(array)));
}

void MathStructureBounds::UpdateMathMChildBounds(AbstractMathLayout& matrix,
                                                 const MathMNode& node) const {
    const float em = GetEm(matrix);
    const float rowGap = 0.1f * em;
    const float columnGap = 0.9f * em;
    std::vector<MathArgument> rows = GetArguments(matrix, LayoutType::MATH_MR);
    std::vector<std::vector<MathArgument>> cells;
    std::vector<float> widths;
    for (const MathArgument& row : rows) {
        cells.push_back(GetArguments(*row.layout, LayoutType::MATH_E));
        // Rows may have fewer cells than others; a column is as wide as its widest cell in the
        // rows that reach it.
        widths.resize(std::max(widths.size(), cells.back().size()));
        for (size_t column = 0; column < cells.back().size(); ++column)
            widths[column] = std::max(widths[column], cells.back()[column].width);
    }
    float width = std::accumulate(widths.begin(), widths.end(), 0.f);
    // Without columns, the unsigned size less one would wrap around to a huge number.
    if (widths.size() > 1)
        width += columnGap * static_cast<float>(widths.size() - 1);

    float height = 0;
    for (size_t index = 0; index < rows.size(); ++index) {
        float ascent = 0;
        float descent = 0;
        // The largest ascent and the largest descent may come from different cells, so a row can
        // be higher than each of its cells.
        for (const MathArgument& cell : cells[index]) {
            ascent = std::max(ascent, cell.ascent);
            descent = std::max(descent, cell.descent);
        }
        float x = 0;
        for (size_t column = 0; column < cells[index].size(); ++column) {
            const MathArgument& cell = cells[index][column];
            const float room = widths[column] - cell.width;
            // Puts the cells of a row on one baseline, and shares out the room left in the column:
            // a cell of 10 in a column of 30 starts at 0, 10 or 20.
            cell.Place(x + room * GetShift(node.GetMcPrs(), column), ascent - cell.ascent);
            x += widths[column] + columnGap;
            // Hidden after the columns have been measured, so an empty cell still takes its room.
            if (node.GetHidePlaceHolders() && cell.layout->IsEmpty())
                cell.layout->Hide();
        }
        if (index > 0)
            height += rowGap;
        rows[index].layout->SetSize(width, ascent + descent, ascent);
        // The argument holds the measures from before SetSize. It is made anew so that the height
        // added below and the ascent used by GetBaseLine are those of the finished row.
        rows[index] = MathArgument(*rows[index].layout);
        rows[index].Place(0, height);
        height += rows[index].height;
    }
    matrix.SetSize(width, height,
                   GetBaseLine(rows, node.GetBaseJustification(), height, AXIS * em));
}

void MathStructureBounds::UpdateMathDChildBounds(AbstractMathLayout& delimiters,
                                                 const MathDNode& node) const {
    const std::vector<MathArgument> arguments = GetArguments(delimiters, LayoutType::MATH_E);
    const float em = GetEm(delimiters);
    float ascent = 0;
    float descent = 0;
    for (const MathArgument& argument : arguments) {
        ascent = std::max(ascent, argument.ascent);
        descent = std::max(descent, argument.descent);
    }

    // As high as the ink, but never lower than a letter.
    float above = 0.72f * em;
    float below = 0.2f * em;
    // The signs follow the ink, while ascent and descent above follow the lines of text. For low
    // contents the signs are 0.76 + 0.24 = 1 em high.
    for (const MathArgument& argument : arguments) {
        above = std::max(above, GetInkAscent(argument));
        below = std::max(below, GetInkDescent(argument));
    }
    above += 0.04f * em;
    below += 0.04f * em;
    // The signs may reach beyond the lines of text, and the structure has to enclose both.
    ascent = std::max(ascent, above);
    descent = std::max(descent, below);

    float x = 0;
    const auto addSign = [&](char32_t character) {
        // A character of zero stands for no sign and takes no width.
        if (!character)
            return;
        const char32_t sign = character == U'<'   ? U'\u27E8'
                              : character == U'>' ? U'\u27E9'
                                                  : character;
        // Only the height is stretched to the contents; the width stays that of a box of one em.
        // The y puts the top of the sign at the height above the baseline found before.
        x += AddSign(delimiters, sign, x, ascent - above, em, above + below, 0.09f * em);
    };
    addSign(node.GetBegCharacter());
    for (size_t index = 0; index < arguments.size(); ++index) {
        if (index > 0)
            addSign(node.GetSepCharacter());
        arguments[index].Place(x, ascent - arguments[index].ascent);
        x += arguments[index].width;
    }
    addSign(node.GetEndCharacter());
    delimiters.SetSize(x, ascent + descent, ascent);
}

void MathStructureBounds::PlaceCover(AbstractMathLayout& structure, const MathArgument& base,
                                     char32_t character, bool above) const {
    constexpr float GAP = 0.07f;
    constexpr Cover ANY_SIGN = {0, 0, 0.2f};
    constexpr float NARROWEST = 0.45f;
    const float em = GetEm(structure);
    const char32_t sign = GetCoverSign(character);
    const auto* found = std::ranges::find(COVERS, sign, &Cover::character);
    const Cover& cover = found == std::end(COVERS) ? ANY_SIGN : *found;
    // With em = 20, a growing cover of 0.4 is 8 wide over a base of 10, and 24 over one of 30. A
    // cover without a width follows the base, but not below 9.
    const float width = cover.width == 0 ? std::max(base.width, NARROWEST * em)
                        : cover.grows    ? std::max(base.width * 0.8f, cover.width * em)
                                         : cover.width * em;
    const float height = cover.height * em;
    // Near and far are the distances of the sign's two edges from the baseline, far with a gap
    // added. They start at the ink, so a sign over low letters may fit into the line of text
    // without making the structure higher: with em = 20, an ink ascent of 10 and a height of 3.2,
    // far is 16, and a base ascent of 18 stays.
    const float near = GAP * em + (above ? GetInkAscent(base) : GetInkDescent(base));
    const float far = character ? near + height + GAP * em : 0;
    const float ascent = std::max(base.ascent, above ? far : 0);
    const float descent = std::max(base.descent, above ? 0 : far);
    const float fullWidth = std::max(base.width, character ? width : 0);

    // A sign wider than the base widens the structure, and the base is centred under or over it.
    base.Place((fullWidth - base.width) / 2, ascent - base.ascent);
    structure.SetSize(fullWidth, ascent + descent, ascent);
    if (!character)
        return;
    const qro_graphics::Rect ink = MathGlyphs::GetInk(sign);
    // Width and height are meant for the ink, so the box is enlarged until its inked part has that
    // size. Ink 8 wide that fills 0.4 of the box needs a box of 20.
    const float boxWidth = width / ink.width;
    const float boxHeight = height / ink.height;
    const float top = above ? ascent - near - height : ascent + near;
    structure.GetSigns().push_back({sign,
                                    {(fullWidth - width) / 2 - ink.x * boxWidth,
                                     top - ink.y * boxHeight, boxWidth, boxHeight}});
}

void MathStructureBounds::UpdateMathAccChildBounds(AbstractMathLayout& accent,
                                                   const MathAccNode& node) const {
    constexpr std::u32string_view BELOW = U"\u0332\u23B5\u23DD\u23DF";
    // Decided by the character of the node, before PlaceCover exchanges it for a sign that looks
    // alike.
    const bool above = BELOW.find(node.GetCharacter()) == std::u32string_view::npos;
    PlaceCover(accent, MathArgument(accent, LayoutType::MATH_E), node.GetCharacter(), above);
}

// The sign reaches over the radicand. The degree ends at a third of its height.
void MathStructureBounds::UpdateMathRadicalChildBounds(AbstractMathLayout& root,
                                                       const MathRadNode& node) const {
    constexpr char32_t SQUARE_ROOT = U'\u221A';
    constexpr float DEGREE_END = 0.4f;
    const float em = GetEm(root);
    const float side = 0.85f * em;
    const qro_graphics::Rect ink = MathGlyphs::GetInk(SQUARE_ROOT);
    const MathArgument radicand(root, LayoutType::MATH_E);
    MathArgument degree(root, LayoutType::MATH_DEG);
    // Has to come before the overhang and the place of the sign, which are derived from the
    // measures of the degree.
    if (node.GetDegHide())
        degree.Hide();
    // Puts the bottom of the degree 0.4 of the radicand's height under its top. For a radicand of
    // 30, a degree of 20 overhangs by 8, which moves the radicand down to 8. A degree of 10 gives
    // -2: the radicand stays at 0 and the degree moves down to 2.
    const float overhang = degree.height - DEGREE_END * radicand.height;
    const float top = std::max(overhang, 0.f);

    // The degree stands over the short stroke, which begins the ink.
    const float signX = std::max(degree.width - 0.4f * em, 0.f) - ink.x * side;
    // The right end of the ink, where the radicand begins. A degree up to 0.4 em wide fits over
    // the short stroke and doesn't push the sign to the right.
    const float content = signX + (ink.x + ink.width) * side;
    const float width = content + radicand.width + 0.05f * em;
    degree.Place(0, top - overhang);
    radicand.Place(content, top);
    root.SetSize(width, top + radicand.height, top + radicand.ascent);
    // The box reaches to the right end of the root and is as high as the radicand, so it no longer
    // tells the size of the glyph; the side is handed over for that.
    root.GetSigns().push_back(
        {SQUARE_ROOT, {signX, top, width - signX, radicand.height}, Sign::RADICAL, side});
}

// Operators are larger where the equation has lines of its own, whatever the size of the operand.
void MathStructureBounds::UpdateMathNaryChildBounds(AbstractMathLayout& nary,
                                                    const MathNaryNode& node) const {
    const float em = GetEm(nary);
    const MathArgument operand(nary, LayoutType::MATH_E);
    MathArgument lower(nary, LayoutType::MATH_SUB);
    MathArgument upper(nary, LayoutType::MATH_SUP);
    // Limits are hidden before any of their measures are used below.
    if (node.GetSubHide())
        lower.Hide();
    if (node.GetSupHide())
        upper.Hide();

    const char32_t sign = node.GetCharacter();
    const bool isIntegral = sign >= U'\u222B' && sign <= U'\u2233';
    const float side =
        em * (nary.IsDisplayed() ? (isIntegral ? 2 : 1.4f) : (isIntegral ? 1.3f : 1.05f));
    const float signWidth = sign ? MathGlyphs::GetInk(sign).width * side : 0;

    // All heights from the baseline, upwards.
    const float signTop = AXIS * em + side / 2;
    // The sign is centred on the axis. With em = 20, a displayed sum has a side of 28 and reaches
    // from 19 down to -9.
    const float signBottom = signTop - side;
    const bool beside = node.GetLimitLocation() == MathValue::LIMIT_SUB_SUP;
    // Lines of text are higher than their letters. Beside a small sign there must be room for two.
    const float closer = 0.12f * em;
    const float apart = (isIntegral ? 0.12f : 0.25f) * em;
    // Beside the sign, the top of the upper limit stands a little above the sign's top. Otherwise
    // the limit stands on the sign, its box overlapping it by closer.
    const float upperTop = beside ? signTop + apart : signTop + upper.height - closer;
    // Beside the sign, the baseline of the lower limit lies apart below the sign's bottom; adding
    // its ascent gives its top. Otherwise its box begins slightly inside the sign.
    const float lowerTop = beside ? signBottom + lower.ascent - apart : signBottom + closer;
    const float ascent = std::max({operand.ascent, signTop, upper.height > 0 ? upperTop : 0});
    // Depths are positive here, so heights below the baseline change their sign: a lower limit 12
    // high with its top at -6.6 reaches 18.6 down. A limit without height doesn't count.
    const float descent =
        std::max({operand.descent, -signBottom, lower.height > 0 ? lower.height - lowerTop : 0});

    const float limitWidth = std::max(lower.width, upper.width);
    const float width = beside ? signWidth + limitWidth : std::max(signWidth, limitWidth);
    const float signX = beside ? 0 : (width - signWidth) / 2;
    // The foot of an integral stands further left than its head.
    const float limitX = signWidth + 0.05f * em;
    // Limits above and below are centred on the wider of sign and limits, as the sign is.
    lower.Place(beside ? limitX - (isIntegral ? 0.15f * side : 0) : (width - lower.width) / 2,
                ascent - lowerTop);
    upper.Place(beside ? limitX : (width - upper.width) / 2, ascent - upperTop);
    const float operandX = width + em / 6;
    operand.Place(operandX, ascent - operand.ascent);
    nary.SetSize(operandX + operand.width, ascent + descent, ascent);
    // The gap is 0 because signWidth was reckoned from the ink alone; the width that AddSign
    // answers would be the same and isn't needed.
    if (sign)
        AddSign(nary, sign, signX, ascent - signTop, side, side, 0);
}

}  // namespace qro_math_ctrl
