/*
 * Decides which line is drawn on each edge between the places of a table grid.
 * GetTableBordersBounds walks over the places, and EdgeResolver compares the lines of the two
 * cells that meet at an edge and stores the winner in both. CompareBorderLine holds the ranking:
 * bevels come last, then size, darkness and style decide. The result is a set of pointers in the
 * grid, which is what the painter gets.
 */
#include "write/ctrl/layout/BorderUtils.h"

#include "common/graphics/GraphicsUtil.h"
#include "write/ctrl/layout/table/CellLayout.h"

namespace qro_write_ctrl {

using qro_text::BORDER_STYLE;
using qro_text::BORDER_TYPE;
using qro_text::BorderLine;

namespace {

bool IsBevel(const BorderLine& line) {
    return line.GetStyle() == BORDER_STYLE::OUTSET || line.GetStyle() == BORDER_STYLE::INSET;
}

const BorderLine& GetGridline() {
    // Static because the grid keeps pointers to it after Resolve has returned.
    static const BorderLine line(BORDER_STYLE::DASH_SMALL_GAP, 1, 0, false,
                                 qro_common::ColorValue::Rgb(0x8A, 0xA2, 0xBF), false, false,
                                 false);
    return line;
}

// Goes by red, green and blue alone; alpha has no part in it.
float GetLightness(const qro_common::ColorValue::ARgb& color) {
    float hue = 0;
    float saturation = 0;
    float lightness = 0;
    qro_graphics::GraphicsUtil::RGB2HSL(color.red, color.green, color.blue, hue, saturation,
                                        lightness);
    return lightness;
}

// Finds the lines between places that follow each other. At the edge of the table, one is null.
class EdgeResolver {
public:
    using Side = BORDER_TYPE::Enum;

    EdgeResolver(const qro_common::ColorScheme* scheme, bool gridlines)
        : scheme_(scheme), gridlines_(gridlines) {}

    void Resolve(BorderCellInfo* first, Side firstSide, BorderCellInfo* second,
                 Side secondSide) const {
        const CellLayout* firstCell = first ? first->cell : nullptr;
        const CellLayout* secondCell = second ? second->cell : nullptr;
        // Equal cells mean the inside of a merged cell, and two nulls mean there is no cell on
        // either side. Neither has an edge to draw.
        if (firstCell == secondCell)
            return;
        const BorderLine* line =
            Choose(firstCell ? BorderUtils::GetLines(*firstCell)[firstSide] : nullptr,
                   secondCell ? BorderUtils::GetLines(*secondCell)[secondSide] : nullptr);
        if (firstCell)
            first->lines[firstSide] = line;
        if (secondCell)
            second->lines[secondSide] = line;
    }

private:
    // The second line has to be better than the first one.
    const BorderLine* Choose(const BorderLine* first, const BorderLine* second) const {
        // A gridline stands in where both sides have no line at all. A line with the style NONE is
        // still a line and keeps the gridline away.
        if (!first && !second)
            return gridlines_ ? &GetGridline() : nullptr;
        // Both directions are asked because CompareBorderLine says true either way for two bevels.
        // In such a tie, as for equal lines, the left or upper one stays.
        const bool secondWins = BorderUtils::CompareBorderLine(second, first, scheme_) &&
                                !BorderUtils::CompareBorderLine(first, second, scheme_);
        return secondWins ? second : first;
    }

    const qro_common::ColorScheme* const scheme_;
    const bool gridlines_;
};

}  // namespace

void BorderUtils::GetTableBordersBounds(BorderGrid& grid, const qro_common::ColorScheme* scheme,
                                        bool gridlines) {
    const EdgeResolver resolver(scheme, gridlines);
    const int rowCount = static_cast<int>(grid.size());
    // The first row sets the column count, so the rows must be equally long.
    const int columnCount = grid.empty() ? 0 : static_cast<int>(grid.front().size());
    const auto getPlace = [&](int row, int column) {
        const bool exists = row >= 0 && row < rowCount && column >= 0 && column < columnCount;
        return exists ? &grid[row][column] : nullptr;
    };
    // Both loops go one step past the end, where place is null, to reach the bottom and right
    // edges. With 2 rows and 3 columns, row 2 handles the bottom edge and column 3 the right one.
    for (int row = 0; row <= rowCount; ++row) {
        for (int column = 0; column <= columnCount; ++column) {
            BorderCellInfo* place = getPlace(row, column);
            BorderCellInfo* left = getPlace(row, column - 1);
            BorderCellInfo* above = getPlace(row - 1, column);
            resolver.Resolve(left, BORDER_TYPE::RIGHT, place, BORDER_TYPE::LEFT);
            resolver.Resolve(above, BORDER_TYPE::BOTTOM, place, BORDER_TYPE::TOP);

            const CellLayout* cell = place ? place->cell : nullptr;
            // Diagonals belong to the cell as a whole, so they are set just at its top left place.
            // Otherwise a merged cell would repeat them.
            if (!cell || (left && left->cell == cell) || (above && above->cell == cell))
                continue;
            const BorderLines lines = GetLines(*cell);
            for (const auto side :
                 {BORDER_TYPE::TOP_LEFT_TO_BOTTOM_RIGHT, BORDER_TYPE::TOP_RIGHT_TO_BOTTOM_LEFT})
                place->lines[side] = lines[side];
        }
    }
}

// Whether `line` beats `other`. A missing line loses to an existing one, even to one with the
// style NONE.
bool BorderUtils::CompareBorderLine(const BorderLine* line, const BorderLine* other,
                                    const qro_common::ColorScheme* scheme) {
    if (!line || !other)
        return line != nullptr;
    // Bevels give way to all others.
    if (IsBevel(*other))
        return true;
    // So NONE beats a bevel, but loses to the remaining styles.
    if (IsBevel(*line) || line->GetStyle() == BORDER_STYLE::NONE)
        return false;
    if (other->GetStyle() == BORDER_STYLE::NONE)
        return true;

    const int size = CalcTwipBorderSize(line->GetStyle(), line->GetWidth());
    const int otherSize = CalcTwipBorderSize(other->GetStyle(), other->GetWidth());
    if (size != otherSize)
        return size > otherSize;
    const auto color = line->GetColor().GetARGB(scheme, nullptr);
    const auto otherColor = other->GetColor().GetARGB(scheme, nullptr);
    // Of two equally wide lines the darker wins, such as black over red. Different colours of the
    // same lightness are a tie.
    if (color.ToArgb32() != otherColor.ToArgb32())
        return GetLightness(color) < GetLightness(otherColor);
    // With size and colour equal, SINGLE yields to other styles.
    return line->GetStyle() != BORDER_STYLE::SINGLE && other->GetStyle() == BORDER_STYLE::SINGLE;
}

}  // namespace qro_write_ctrl
