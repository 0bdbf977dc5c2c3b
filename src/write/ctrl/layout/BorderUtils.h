#pragma once

#include <array>
#include <vector>

#include "common/graphics/Rect.h"
#include "text/formats/Border.h"
#include "text/formats/BorderLine.h"
#include "write/model/Forward.h"

namespace qro_common {
class ColorScheme;
}

namespace qro_write_ctrl {

class CellLayout;

// The lines of a border by BORDER_TYPE, as far as they are visible; null for the other sides.
using BorderLines = std::array<const qro_text::BorderLine*, 8>;

// A place in the grid of a table that is drawn. A merged cell covers several.
struct BorderCellInfo {
    const CellLayout* cell = nullptr;  // null for none
    qro_graphics::Rect rect;           // in pixels
    BorderLines lines = {};            // those around its cell; diagonals are in its first place
};
// Rows that follow each other, from the top. Each has a place for every column, from the left.
using BorderGrid = std::vector<std::vector<BorderCellInfo>>;

// The sizes and places of border lines. Many styles consist of several lines, and take more than
// the width of one.
class BorderUtils {
public:
    // The rectangles of the four outer sides, by BORDER_TYPE. A side without a line is empty.
    using SideRects = std::array<qro_graphics::Rect, 4>;

    enum Placement : int {
        INSIDE = 0,  // the box, the distance from its edge included
        OUTSIDE = 1
    };

    static BorderLines GetLines(const qro_write::Document& document,
                                const qro_text::Border& border);
    static BorderLines GetLines(const CellLayout& cell);

    // The whole thickness, in whole twips.
    static int CalcTwipBorderSize(qro_text::BORDER_STYLE::Enum style, float width);
    // The same in whole pixels, at least one for each line and gap. `grown` receives what was added
    // for that, if anything was.
    static int CalcZoomedPixelBorderSize(int width, qro_text::BORDER_STYLE::Enum style, float zoom,
                                         int& grown);
    // 0 for null.
    static int GetPixelSize(const qro_text::BorderLine* line, float zoom);

    // How the thickness is shared out among the lines of a style and the gaps between them, from
    // the top or the left. Empty for a style with a single line.
    static std::vector<int> GetMultiLineRatio(qro_text::BORDER_STYLE::Enum style, int width);
    // The same in whole pixels, which together are as thick as the total.
    static std::vector<int> GetMultiLineWidth(const std::vector<int>& ratio, int total);

    // Moves each edge to the nearest whole number.
    static qro_graphics::Rect RoundRect(const qro_graphics::Rect& rect);

    // Where the lines of a border around a box go. `shiftInward` moves each line inward by its own
    // thickness.
    static SideRects GetPixelBorderBounds(const qro_write::Document& document,
                                          const qro_text::Border& border, Placement placement,
                                          const qro_graphics::Rect& box, bool noShadow,
                                          bool noSpacing, bool shiftInward, float zoom);
    static SideRects GetPixelBorderBounds(const BorderLines& lines, Placement placement,
                                          const qro_graphics::Rect& box, bool noShadow,
                                          bool noSpacing, bool shiftInward, float zoom);
    static SideRects GetTwipBorderBounds(const qro_write::Document& document,
                                         const qro_text::Border& border, Placement placement,
                                         const qro_graphics::Rect& box, bool noShadow,
                                         bool noSpacing);
    // The same line on all sides of a text. The border receives it.
    static SideRects GetPixelTextBorderBounds(const qro_write::Document& document,
                                              const qro_text::BorderLine& line,
                                              const qro_graphics::Rect& box, float zoom,
                                              qro_text::Border& border);

    // Finds the lines of all places from those of their cells. Where cells meet, one line wins and
    // belongs to both. Gridlines stand in for missing ones.
    static void GetTableBordersBounds(BorderGrid& grid, const qro_common::ColorScheme* scheme,
                                      bool gridlines);
    // Whether the first line is drawn where the second one would be, too. Either may be null.
    static bool CompareBorderLine(const qro_text::BorderLine* line,
                                  const qro_text::BorderLine* other,
                                  const qro_common::ColorScheme* scheme);
};

}  // namespace qro_write_ctrl
