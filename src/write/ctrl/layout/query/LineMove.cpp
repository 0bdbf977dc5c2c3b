/*
 * Moves a caret one line up or down through the tree of layouts. The constructor looks up the
 * caret's line and records the path to it; Move then fixes a goal point, and Leave climbs that
 * path, trying what lies on the side of the move at each level. The Enter methods descend again
 * until EnterLine hit-tests a line at the goal and stores the answer in the query. They share
 * forward_, goal_ and page_, so these must be set before the descent; true from them ends the
 * search, even where no result was stored.
 */
#include "write/ctrl/layout/query/LineMove.h"

#include <algorithm>
#include <vector>

#include "text/nodes/NodeUtils.h"
#include "write/ctrl/layout/FlowAxis.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/PagedSession.h"
#include "write/ctrl/layout/lines/ParagraphLayout.h"
#include "write/ctrl/layout/pages/ColumnLayout.h"
#include "write/ctrl/layout/pages/HeaderFooterInstances.h"
#include "write/ctrl/layout/pages/NoteLayout.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/layout/pages/SectionLayout.h"
#include "write/ctrl/layout/query/CaretWalker.h"
#include "write/ctrl/layout/query/NavigationParam.h"
#include "write/ctrl/layout/query/ShownCells.h"
#include "write/ctrl/layout/query/V2MParam.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

using qro_ctrl::AbstractLayout;
using qro_ctrl::CompositeLayout;
using qro_ctrl::LayoutType;
using qro_graphics::Point;

namespace {

Point getPlace(const AbstractLayout& layout) {
    return {layout.GetX(), layout.GetY()};
}

// Collapses a range to its end, the side that moves: 5 to 9 becomes 9 to 9. The bias of the end
// goes to both sides, so a position at a line wrap stays on its line.
Range getDot(const Range& range) {
    return {range.storyId, range.end,     range.end,           range.endBias,
            range.endBias, range.shapeId, range.containerIndex};
}

bool find(M2VParam& query, PageFlowLayout& pages, int startPage) {
    pages.ModelToView(query, startPage, true);
    if (!query.IsSuccess()) {
        // The first attempt may have recorded layouts already. Leave and findColumnPlace read the
        // path as one unbroken way down, so it has to be empty before the second attempt.
        query.context.hitPath.clear();
        pages.ModelToView(query, startPage, false);
    }
    return query.IsSuccess();
}

// The kinds of layout that a goal is measured from. Going from one to another shifts the goal
// along.
bool isColumn(const AbstractLayout& layout) {
    const int type = layout.GetType();
    return type == LayoutType::COLUMN || type == LayoutType::FOOT_NOTE ||
           type == LayoutType::END_NOTE;
}

// Of the column or notes that hold a position; nothing for text beside them.
std::optional<Point> findColumnPlace(const M2VParam& query) {
    // Places are relative to the parent, so their sum along the path is absolute: layouts at (10,
    // 20) and (5, 30) give (15, 50).
    Point place;
    for (const AbstractLayout* layout : query.context.hitPath) {
        place = place + getPlace(*layout);
        if (isColumn(*layout))
            return place;
        // Text in a floating layout that comes before a column on the path has no column to
        // measure from, and its goal then stays unshifted.
        if (LayoutUtils::IsFloatingLayout(*layout))
            break;
    }
    return std::nullopt;
}

bool isNote(int storyType) {
    return storyType == qro_text::NODE_FOOTNOTE_STORY || storyType == qro_text::NODE_ENDNOTE_STORY;
}

}  // namespace

// The last argument of caret_ asks for the path to be recorded, which Leave climbs later. If the
// position isn't found, page and direction keep their defaults and Move does nothing.
LineMove::LineMove(NavigationParam& query, PageFlowLayout& pages, int startPage)
    : query_(query),
      pages_(pages),
      story_(query.session.GetDocument()->GetStory(query.source.storyId)),
      caret_(query.session, getDot(query.source), true) {
    if (!find(caret_, pages, startPage))
        return;
    page_ = caret_.context.pageIndex;
    // The path runs from outside to inside, so the innermost paragraph decides, for instance that
    // of a table cell within other text.
    for (const AbstractLayout* layout : caret_.context.hitPath) {
        if (layout->GetType() == LayoutType::PARAGRAPH)
            direction_ = static_cast<const ParagraphLayout*>(layout)->GetDirection();
    }
}

void LineMove::Move(bool forward) {
    if (!caret_.IsSuccess())
        return;
    forward_ = forward;
    FindGoal();
    Leave();
    // Leave can end without a result, when it runs out of lines or when a selection would get into
    // another story. Then the selection may still reach the edge of its own text.
    if (query_.extend && !query_.IsSuccess())
        SelectRest();
}

// Moves through short lines keep the place where they began, in its distance from the column.
void LineMove::FindGoal() {
    // Used as it is when there is no origin, or when the origin can't be found on the pages.
    goal_ = {caret_.caretRect.x, caret_.caretRect.y};
    columnPlace_ = findColumnPlace(caret_);
    const WriteSelection& selection = query_.session.GetSelection();
    const Range* origin = selection.GetNavigationOrigin();
    if (!origin)
        return;
    M2VParam place(query_.session, getDot(*origin), true);
    if (!find(place, pages_, std::max(selection.GetNavigationOriginPageIndex(), 0)))
        return;
    goal_ = {place.caretRect.x, place.caretRect.y};
    const std::optional<Point> column = findColumnPlace(place);
    // Carries the distance from the column over to the caret's column. With the origin at x 130 in
    // a column at 100, and the caret's column at 400, the goal is 130 + 400 - 100 = 430.
    if (column && columnPlace_)
        goal_ = goal_ + *columnPlace_ - *column;
}

void LineMove::Leave() {
    const auto& path = caret_.context.hitPath;
    // Starts at the deepest line on the path, skipping what was recorded inside it.
    size_t depth = path.size() - 1;
    while (depth > 0 && path[depth]->GetType() != LayoutType::LINE)
        --depth;
    // The absolute place of path[depth], kept in step with depth. Taking off the child's relative
    // place gives that of its parent: a line at (120, 340) that stands at (0, 40) in its paragraph
    // puts the paragraph at (120, 300).
    Point place = caret_.context.line.origin;
    while (depth > 0) {
        const AbstractLayout& child = *path[depth];
        const AbstractLayout& parent = *path[depth - 1];
        const Point parentPlace = place - getPlace(child);
        switch (parent.GetType()) {
            // The climb ends here without a result, which keeps the caret inside.
            case LayoutType::FLOATING_TABLE:
            case LayoutType::FLOATING_FRAME:
                return;
            case LayoutType::PAGE_FLOW:
                EnterOtherPages();
                return;
            case LayoutType::SECTION:
                if (EnterParts(static_cast<const SectionLayout&>(parent), &child, parentPlace))
                    return;
                break;
            // The other cells of a row stand beside this one, not above or below, so the row's
            // children aren't tried in turn. LeaveCell has already set depth and place to the
            // table, hence the continue past the step at the end of the loop.
            case LayoutType::ROW:
            case LayoutType::CROSS_ROW:
                if (LeaveCell(depth, place))
                    return;
                continue;
            // A page within a page is a header or a footer. If the other one can't be entered, the
            // page's remaining children are tried like those of other layouts.
            case LayoutType::PAGE:
                if (child.GetType() == LayoutType::PAGE &&
                    LeaveHeaderFooter(static_cast<const PageLayout&>(parent), child, parentPlace))
                    return;
                [[fallthrough]];
            default:
                if (child.GetType() == LayoutType::SHAPE_TEXT_BOX)
                    return;
                if (EnterChildren(static_cast<const CompositeLayout&>(parent), &child, parentPlace))
                    return;
        }
        place = parentPlace;
        --depth;
    }
}

// Changes depth and place for the caller: when it answers false for lack of a cell, the climb
// resumes with the table as the child.
bool LineMove::LeaveCell(size_t& depth, Point& place) {
    const auto& path = caret_.context.hitPath;
    const AbstractLayout& cell = *path[depth];
    // Lines of upright text stand side by side, so the next one after the cell's last is in the
    // cell beside it.
    if (qro_text::TextDirectionValue::IsVertical(direction_) && EnterCellBeside(cell))
        return true;
    while (path[depth]->GetType() != LayoutType::TABLE_REF &&
           path[depth]->GetType() != LayoutType::CROSS_TABLE_REF)
        --depth;
    const std::vector<ShownCell> cells = FindShownCells(*path[depth]);
    const auto shown = std::ranges::find(cells, &cell, &ShownCell::layout);
    if (shown == cells.end())
        return false;
    const qro_graphics::Rect& bounds = shown->bounds;
    // The bounds are relative to the table, so this turns the cell's absolute place into the
    // table's.
    place = place - Point(bounds.x, bounds.y);
    // The search starts at the edge that the caret leaves by. A cell at y 50 with height 30 is
    // left at 80 going down and at 50 going up.
    return EnterCells(*path[depth], bounds.y + (forward_ ? bounds.height : 0), place);
}

bool LineMove::Enter(AbstractLayout& layout, const Point& parentPlace) {
    const Point place = parentPlace + getPlace(layout);
    // A table is entered at its near edge: the top going down, the bottom going up.
    if (layout.GetType() == LayoutType::TABLE_REF ||
        layout.GetType() == LayoutType::CROSS_TABLE_REF)
        return EnterCells(layout, forward_ ? 0 : layout.GetHeight(), place);
    if (layout.GetType() == LayoutType::SECTION)
        return EnterParts(static_cast<const SectionLayout&>(layout), nullptr, place);
    // The shift below holds for this layout alone. After a failed attempt the old goal is back, so
    // shifts don't add up from column to column.
    const qro_base::ScopedValue goal(goal_);
    if (isColumn(layout) && columnPlace_)
        goal_ = goal_ + place - *columnPlace_;
    return EnterChildren(static_cast<const CompositeLayout&>(layout), nullptr, place);
}

// Without a child to come from, it begins at the near end, the first child going down and the last
// going up.
bool LineMove::EnterChildren(const CompositeLayout& parent, const AbstractLayout* from,
                             const Point& place) {
    const int step = forward_ ? 1 : -1;
    int index = forward_ ? 0 : parent.GetChildCount() - 1;
    if (from) {
        // If the child isn't found, the index runs past the end, nothing is tried and the answer
        // is false. The loops rely on GetChild giving null outside the range.
        while (parent.GetChild(index) && parent.GetChild(index) != from)
            index += step;
        index += step;
    }
    for (; AbstractLayout* child = parent.GetChild(index); index += step) {
        // The caret isn't led into floating layouts from outside, and a separator is no place for
        // it to stop.
        if (LayoutUtils::IsFloatingLayout(*child) || child->GetType() == LayoutType::NOTE_SEPARATOR)
            continue;
        // The children of a paragraph are its lines, where the descent ends in a hit test.
        const bool isFound =
            parent.GetType() == LayoutType::PARAGRAPH
                ? EnterLine(*child, static_cast<const ParagraphLayout&>(parent), place)
                : Enter(*child, place);
        if (isFound)
            return true;
    }
    return false;
}

// The columns, and below them the notes. A selection stays in one of the two.
bool LineMove::EnterParts(const SectionLayout& section, const AbstractLayout* from,
                          const Point& place) {
    std::vector<AbstractLayout*> parts;
    const bool isInNote = isNote(caret_.GetEffectiveStoryType());
    for (int index = 0; AbstractLayout* column = section.GetColumn(index); ++index) {
        if (!query_.extend || !isInNote)
            parts.push_back(column);
    }
    // Counted before the notes are added, so that sorting leaves the columns in their order at the
    // front.
    const auto columnCount = static_cast<std::ptrdiff_t>(parts.size());
    const auto addNotes = [&](const auto& areas) {
        for (const auto& area : areas) {
            if (!query_.extend || isInNote)
                parts.push_back(area.get());
        }
    };
    addNotes(section.GetFootNoteLayouts());
    addNotes(section.GetEndNoteLayouts());
    const FlowAxis axis(direction_);
    // Notes at offsets 700 and 650 are tried as 650, 700 after the columns. Being stable, the sort
    // keeps footnotes before endnotes at equal offsets.
    std::stable_sort(parts.begin() + columnCount, parts.end(),
                     [axis](const AbstractLayout* a, const AbstractLayout* b) {
                         return axis.GetOffset(*a) < axis.GetOffset(*b);
                     });
    // Reversed before the search for the starting part, so that what follows it in the list is
    // what comes next in the direction of the move.
    if (!forward_)
        std::reverse(parts.begin(), parts.end());
    auto part = from ? std::find(parts.begin(), parts.end(), from) : parts.begin();
    if (from && part != parts.end())
        ++part;
    return std::any_of(part, parts.end(),
                       [&](AbstractLayout* layout) { return Enter(*layout, place); });
}

bool LineMove::EnterCells(const AbstractLayout& table, float from, const Point& place) {
    std::vector<ShownCell> cells = FindShownCells(table);
    std::erase_if(cells, [&](const ShownCell& cell) {
        const qro_graphics::Rect& bounds = cell.bounds;
        // How far the cell's near side lies beyond the edge. Going down from 80, a cell at 80
        // gives 0 and stays, one at 50 gives -30 and is dropped. The small tolerance keeps
        // neighbours whose edges differ by rounding.
        const float way = forward_ ? bounds.y - from : from - bounds.y - bounds.height;
        return cell.isRepeated || way < -LayoutUtils::TWIP_EPSILON;
    });
    // The goal is absolute and the bounds are relative to the table, so the table's place is taken
    // off. The nearest cell comes first; if it has no line to enter, the next is tried.
    SortByDistance(cells, {goal_.x - place.x, from});
    return std::any_of(cells.begin(), cells.end(), [&](const ShownCell& cell) {
        return EnterChildren(*cell.layout, nullptr, place + Point(cell.bounds.x, cell.bounds.y));
    });
}

bool LineMove::EnterCellBeside(const AbstractLayout& cell) {
    // Goes by positions in the text instead of places on the page: back from the start of the cell
    // for the left key, otherwise on from behind its end.
    const int start = qro_text::NodeUtils::GetAbsStart(*cell.GetNode());
    CaretWalker walker(query_.session, *story_, page_);
    const bool isFound =
        query_.key == qro_ctrl::NAVIGATION_LEFT
            ? walker.MoveBackward(start)
            : walker.MoveToStart(start + static_cast<int>(cell.GetNode()->GetSize()));
    if (isFound)
        walker.Answer(query_);
    return isFound;
}

bool LineMove::EnterLine(AbstractLayout& line, const ParagraphLayout& paragraph,
                         const Point& place) {
    V2MParam hit(query_.session, goal_.x, goal_.y, 0);
    // The goal keeps the height at which the move began, so it usually lies outside this line. A
    // strict hit would miss it.
    hit.strictHit = hit.selectShapes = hit.enterTextBoxes = false;
    // A selection takes in the line's last character; a caret stays in front of it.
    hit.keepParagraphEnd = query_.extend && forward_;
    hit.staysInLine = !hit.keepParagraphEnd;
    hit.context.pageIndex = page_;
    hit.context.textBoxShapeId = caret_.context.textBoxShapeId;
    // The line is entered without its ancestors, so the direction and the absolute place that the
    // hit needs have to be supplied first.
    const auto direction = hit.context.textFlowStack.Push(paragraph.GetDirection());
    const auto parent = hit.PushPlace(place);
    hit.Enter(line);
    const Range* found = hit.result.GetFocusRange();
    if (!found)
        return false;
    // Noted before the result is adjusted, so it is a position in the story that the page shows.
    // FindPageStart returns it.
    lineStart_ = line.GetPos();
    // Compared while both positions still belong to the shown story; the adjustment below may move
    // the result into the original one.
    const bool isAtStart = found->end == lineStart_;
    adjustHeaderFooterInstanceToOriginalStoryId(query_.session, hit.result);
    found = hit.result.GetFocusRange();
    const bool leavesStory = query_.extend && found->storyId != story_->GetId();
    // Ends the search but stores nothing, which lets Move fall back on SelectRest.
    if (leavesStory)
        return true;
    query_.SetResult(*found, page_);
    // The next move goes on from this line, not from the one before.
    if (isAtStart)
        query_.resultRange.endBias = Range::FORWARD;
    return true;
}

// Between the header and the footer of a page. A selection ends there.
bool LineMove::LeaveHeaderFooter(const PageLayout& page, const AbstractLayout& from,
                                 const Point& place) {
    // Going down leads from the header to the footer, going up the other way. From the footer down
    // there is nothing left on the page, as the other part is then the one it comes from.
    const auto* info = forward_ ? page.GetFooterInfo() : page.GetHeaderInfo();
    PageLayout* other = info ? info->GetLayout() : nullptr;
    return query_.extend || (other && other != &from && Enter(*other, place));
}

bool LineMove::EnterPage(int index) {
    const PageLayout& page = *pages_.GetPage(index);
    // EnterLine stores its result with page_, so the index has to be in place during the descent.
    // The caret's own page is back afterwards.
    const qro_base::ScopedValue current(page_, index);
    const Point place = getPlace(pages_) + getPlace(page);
    const int type = caret_.GetEffectiveStoryType();
    // From a header or footer the caret goes to those of other pages: down to the next header, up
    // to the previous footer. A page without one answers false and is passed over.
    if (type != qro_text::NODE_HEADER && type != qro_text::NODE_FOOTER)
        return EnterChildren(page, nullptr, place);
    const auto* info = forward_ ? page.GetHeaderInfo() : page.GetFooterInfo();
    return info && info->GetLayout() && Enter(*info->GetLayout(), place);
}

bool LineMove::EnterOtherPages() {
    const int step = forward_ ? 1 : -1;
    // Goes on past pages without a line to enter, until there are no more.
    for (int index = page_ + step; pages_.GetPage(index); index += step) {
        if (EnterPage(index))
            return true;
    }
    return false;
}

// Goes through a real entry, so it also leaves forward_ set and can store a result in the query.
int LineMove::FindPageStart(int page) {
    forward_ = true;
    return pages_.GetPage(page) && EnterPage(page) ? lineStart_ : -1;
}

void LineMove::SelectRest() {
    const LayoutParamContext::Extent& line = caret_.context.line;
    const int size = static_cast<int>(story_->GetRootNode()->GetSize());
    // Line positions may come from a shown copy of a header or footer and are translated before
    // the comparison. In a text of size 200, a line that starts at 180 with length 20 reaches 200
    // and is the last.
    const bool isEdge = forward_ ? caret_.ToAskedStory(line.start + line.length) == size
                                 : caret_.ToAskedStory(line.start) == 0;
    if (!isEdge)
        return;
    // Starts from the old dot to keep its remaining fields, such as the shape that shows the text.
    Range edge = getDot(query_.source);
    edge.storyId = story_->GetId();
    edge.start = edge.end = forward_ ? size : 0;
    edge.textDirection = direction_;
    query_.SetResult(edge, page_);
}

}  // namespace qro_write_ctrl
