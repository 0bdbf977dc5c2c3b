/*
 * Builds column layouts for a section and rescales unequal columns when the line length changes.
 * GetLineLength is the common measure: MakeColumns divides it into a narrow and a wide column, and
 * callers of FitColumns take it before and after a change of the page. Equal columns store no
 * widths of their own here, so FitColumns leaves them as they are.
 */
#include "write/ctrl/editing/pages/SectionColumns.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "write/ctrl/editing/formats/WriteFormatStatus.h"
#include "write/ctrl/layout/LayoutTypes.h"
#include "write/model/formats/SectionProperties.h"

namespace qro_write_ctrl {

using qro_write::Col;
using qro_write::Cols;

namespace {

constexpr int SPACE = Cols::DEFAULT_SPACE;

// Two columns, of which one is about twice as wide as the other.
Cols makeUnequalColumns(int type, int textWidth) {
    constexpr int LAST = -1;
    // Two spaces are taken off before dividing, which makes the wide column two narrow ones and
    // the space between them. If SPACE were 720, a width of 9360 would give 2640 and 6000, and
    // with the gap they fill the line.
    const int narrow = (textWidth - 2 * SPACE) / 3;
    const int wide = textWidth - narrow - SPACE;
    // A line too short for this gets two equal columns instead of widths of zero or less.
    if (narrow <= 0)
        return Cols(false, true, SPACE, 2);
    Cols columns(false, false, SPACE, 2);
    const bool isLeft = type == ColumnsType::LEFT;
    columns.AddCol(Col(isLeft ? narrow : wide, SPACE));
    columns.AddCol(Col(isLeft ? wide : narrow, LAST));
    return columns;
}

}  // namespace

Cols MakeColumns(int type, const qro_write::SectionProperties& section, bool gutterAtTop) {
    // In this range the type itself serves as the number of columns.
    if (type >= ColumnsType::ONE && type <= ColumnsType::THREE)
        return Cols(false, true, SPACE, type);
    return makeUnequalColumns(type, GetLineLength(section, gutterAtTop));
}

int GetLineLength(const qro_write::SectionProperties& section, bool gutterAtTop) {
    const auto direction =
        static_cast<qro_text::TextDirectionValue::DIRECTION>(section.GetTextDirection());
    const bool isUpright = IsRightToLeftStack(direction);
    // The gutter counts only when it lies along the line: at the top for lines that run along the
    // page height, at the side for the others.
    const int gutter = gutterAtTop == isUpright ? section.GetGutter() : 0;
    // Margins may be negative, which tells something else.
    return isUpright ? section.GetPageHeight() - std::abs(section.GetTopMargin()) -
                           std::abs(section.GetBottomMargin()) - gutter
                     : section.GetPageWidth() - std::abs(section.GetLeftMargin()) -
                           std::abs(section.GetRightMargin()) - gutter;
}

bool FitColumns(Cols& columns, int oldLength, int length) {
    // The stated count and the stored columns may differ, and only columns that exist can be read.
    const int count = std::min(columns.GetCount(), columns.GetColCount());
    if (columns.GetEqualWidth() || oldLength <= 0 || length <= 0 || length == oldLength)
        return false;
    double widths = 0;
    double gaps = 0;
    for (int index = 0; index < count; ++index) {
        const Col& column = *columns.GetCol(static_cast<size_t>(index));
        widths += std::max(column.GetWidth(), 0);
        // What is stored after the last column is no gap and doesn't count.
        gaps += index + 1 < count ? std::max(column.GetSpaceAfter(), 0) : 0;
    }
    if (widths <= 0)
        return false;

    const double growth = static_cast<double>(length) / oldLength;
    // Columns that were too wide for the old line are cut to the new one here.
    const double room = std::min((widths + gaps) * growth, static_cast<double>(length));
    // Gaps don't grow, and they shrink only when they would take over half of the room, at most in
    // proportion to the line. Columns of 3000 and 5640 with a gap of 720, going from 9360 to 4680,
    // keep the gap, as half the room is 2340. The widths share the other 3960 and become 1375 and
    // 2585.
    const double newGaps = std::min(gaps, std::max(gaps * growth, room / 2));
    const double widthGrowth = (room - newGaps) / widths;
    const double gapGrowth = gaps > 0 ? newGaps / gaps : 1;
    Cols fitted(columns.GetSeparator(), false, columns.GetSpace(), columns.GetCount());
    double edge = 0;
    for (int index = 0; index < count; ++index) {
        const Col& column = *columns.GetCol(static_cast<size_t>(index));
        // Rounded edges, so that the widths still add up after many changes.
        const double end = edge + std::max(column.GetWidth(), 0) * widthGrowth;
        // A space that isn't positive, such as the -1 that makeUnequalColumns gives its last
        // column, is passed on unscaled.
        const int space = column.GetSpaceAfter();
        fitted.AddCol(Col(static_cast<int>(std::lround(end) - std::lround(edge)),
                          space > 0 && index + 1 < count
                              ? static_cast<int>(std::lround(space * gapGrowth))
                              : space));
        edge = end;
    }
    columns = fitted;
    return true;
}

}  // namespace qro_write_ctrl
