#pragma once

#include <optional>

#include "common/graphics/Point.h"
#include "ctrl/layout/CompositeLayout.h"
#include "write/ctrl/layout/query/M2VParam.h"

namespace qro_write_ctrl {

class NavigationParam;
class PageFlowLayout;
class PageLayout;
class ParagraphLayout;
class SectionLayout;

// Moves the caret to the line above or below, as the page shows them, and keeps its place along the
// line. Text boxes, frames and floating tables hold it inside.
class LineMove {
public:
    using DIRECTION = qro_text::TextDirectionValue::DIRECTION;

    // Finds the line with the caret, from a page on.
    LineMove(NavigationParam& query, PageFlowLayout& pages, int startPage);

    // How the text flows there.
    DIRECTION GetDirection() const { return direction_; }
    void Move(bool forward);
    // Enters a page from above, and answers where its first line starts; -1 without text.
    int FindPageStart(int page);

private:
    using AbstractLayout = qro_ctrl::AbstractLayout;
    using CompositeLayout = qro_ctrl::CompositeLayout;
    using Point = qro_graphics::Point;

    void FindGoal();
    // Goes up from the line, until something beside the way leads to another one.
    void Leave();
    // From the cell at a depth of the way to those above or below. Without one there, the way goes
    // on from the table.
    bool LeaveCell(size_t& depth, Point& place);
    // Each looks for the nearest line on the way of the caret, and answers whether it has ended
    // there. What it comes from is null where a layout is entered from outside. Places are
    // absolute.
    bool Enter(AbstractLayout& layout, const Point& parentPlace);
    bool EnterChildren(const CompositeLayout& parent, const AbstractLayout* from,
                       const Point& place);
    bool EnterParts(const SectionLayout& section, const AbstractLayout* from, const Point& place);
    bool EnterCells(const AbstractLayout& table, float from, const Point& place);
    bool EnterLine(AbstractLayout& line, const ParagraphLayout& paragraph, const Point& place);
    bool LeaveHeaderFooter(const PageLayout& page, const AbstractLayout& from, const Point& place);
    bool EnterPage(int index);
    bool EnterOtherPages();
    // From upright text, the cell beside it.
    bool EnterCellBeside(const AbstractLayout& cell);
    // In the first and the last line, a selection goes on to the end of the text.
    void SelectRest();

    NavigationParam& query_;
    PageFlowLayout& pages_;
    const qro_write::Story* story_;
    M2VParam caret_;
    DIRECTION direction_ = qro_text::TextDirectionValue::LR_TB;
    bool forward_ = true;
    int page_ = 0;
    Point goal_;                        // where the caret wants to stand
    std::optional<Point> columnPlace_;  // of the column or notes that the goal is meant for
    int lineStart_ = -1;                // of the line that was entered
};

}  // namespace qro_write_ctrl
