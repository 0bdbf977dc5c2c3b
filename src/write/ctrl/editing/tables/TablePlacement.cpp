#include "write/ctrl/editing/tables/TablePlacement.h"

#include <algorithm>

#include "ctrl/layout/LayoutType.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/ctrl/layout/query/V2MParam.h"
#include "write/ctrl/layout/table/TableLayout.h"
#include "write/ctrl/render/TableHandler.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

using qro_ctrl::AbstractLayout;
using qro_graphics::Point;
using qro_text::Node;
using qro_text::NodeUtils;
using qro_write::AnchorValue;
using qro_write::TablePosition;

namespace {

class Placement {
public:
    Placement(WriteDocumentSession& session, const qro_write::TableNode& table,
              const TableHandler& handler)
        : session_(session),
          pages_(*session.GetDocumentView()->GetPageFlowLayout()),
          table_(table),
          handler_(handler),
          corner_(handler.type == TableHandler::MOVE ? Point(handler.bounds.x, handler.bounds.y)
                                                     : Point(handler.target.x, handler.target.y)),
          page_(WriteDocumentView::CalculatePageIndex(pages_, 0, corner_.y)) {}

    TablePlacement Find() const {
        const Node* paragraph = FindParagraph();
        if (!paragraph)
            return ShiftToPage();
        const int start = NodeUtils::GetAbsStart(*paragraph);
        const Point container = GetContainerOrigin(*paragraph, start);
        TablePosition position = MakePosition();
        SetX(position, container.x);
        M2VParam place(session_, MakeRange(start), true);
        pages_.ModelToView(place, page_, true);
        const float gap = GetGap(*paragraph);
        const AbstractLayout* column = FindColumn(place);
        if (!column || (gap > 0 && column != FindOldColumn())) {
            // It begins on another page, or may be on another one soon.
            position.SetVerticalAnchor(AnchorValue::PAGE);
            position.SetY(corner_.y - container.y);
            return {position, FindParagraphThatStays(*paragraph, gap).value_or(start)};
        }
        position.SetVerticalAnchor(AnchorValue::PARAGRAPH);
        position.SetY(corner_.y - place.context.paragraph.origin.y + gap);
        return {position, start};
    }

private:
    Range MakeRange(int position) const {
        const int storyId = session_.GetDocument()->GetMainStory()->GetId();
        return {storyId, position, position, Range::FORWARD, Range::FORWARD, -1, -1};
    }

    // The one under the table's corner; null if the table still covers its old place, or has left
    // the text.
    const Node* FindParagraph() const {
        const qro_write::Story& body = *session_.GetDocument()->GetMainStory();
        const qro_graphics::Rect& old = handler_.pressedBounds;
        const bool coversOldPlace = corner_.x >= old.x && corner_.x < old.x + old.width &&
                                    corner_.y >= old.y && corner_.y < old.y + old.height;
        if (coversOldPlace || NodeUtils::GetRootNode(table_) != body.GetRootNode())
            return nullptr;
        V2MParam query(session_, corner_.x, corner_.y, session_.GetDocumentView()->GetZoom());
        query.selectShapes = false;
        query.enterTextBoxes = false;
        pages_.ViewToModel(query, page_);
        const Range* hit = query.result.GetFocusRange();
        if (!hit || session_.GetDocument()->GetStory(hit->storyId) != &body)
            return nullptr;
        const Node* paragraph = GetParagraphNode(body, hit->GetLow());
        return paragraph && !NodeUtils::CheckAncestor(paragraph, &table_) ? paragraph : nullptr;
    }

    // How far the paragraph moves up as soon as the table has left the text above it.
    float GetGap(const Node& paragraph) const {
        const TableLayout* layout = FindLayout();
        const auto* cell = NodeUtils::GetParentMatchedType(qro_text::NODE_CELL, &table_);
        const bool movesUp = !table_.GetTablePosition() &&
                             NodeUtils::GetAbsStart(table_) < NodeUtils::GetAbsStart(paragraph) &&
                             (!cell || NodeUtils::CheckAncestor(&paragraph, cell));
        return movesUp && layout ? layout->GetHeight() : 0;
    }

    // Of a page, where the query has found its position.
    static const AbstractLayout* FindColumn(const M2VParam& place) {
        const auto& path = place.context.hitPath;
        const auto column = std::ranges::find(path, qro_ctrl::LayoutType::COLUMN,
                                              [](const auto* layout) { return layout->GetType(); });
        return column == path.end() ? nullptr : *column;
    }
    const AbstractLayout* FindOldColumn() const {
        M2VParam place(session_, MakeRange(NodeUtils::GetAbsStart(table_)), true);
        pages_.ModelToView(place);
        return FindColumn(place);
    }

    // The next one that begins on this page when the text has moved up by the gap; or else the last
    // one, if any begins here or further down.
    std::optional<int> FindParagraphThatStays(const Node& first, float gap) const {
        const qro_text::CompositeNode& parent = *first.GetParent();
        std::optional<int> found;
        const AbstractLayout* column = nullptr;
        float above = 0;  // the columns between this page's start and the paragraph's
        for (int index = NodeUtils::GetIndexInParent(first); index < parent.GetChildCount();
             ++index) {
            const Node& node = *parent.GetChildNode(index);
            const int start = NodeUtils::GetAbsStart(node);
            M2VParam place(session_, MakeRange(start), true);
            pages_.ModelToView(place, page_, true);
            const LayoutParamContext& context = place.context;
            if (gap == 0 && context.pageIndex > page_)
                break;
            const AbstractLayout* shown = FindColumn(place);
            if (node.GetNodeType() != qro_text::NODE_PARAGRAPH || !shown)
                continue;
            if (!column)
                above = static_cast<float>(context.pageIndex - page_) * shown->GetHeight();
            else if (column != shown)
                above += column->GetHeight();
            column = shown;
            found = start;
            if (above + context.paragraph.origin.y - context.columnOrigin.y > gap)
                break;
        }
        return found;
    }

    // A table that covers its own continuation on a later page belongs to a paragraph there.
    TablePlacement ShiftToPage() const {
        const TableLayout* layout = FindLayout();
        const bool leavesPage =
            page_ > WriteDocumentView::CalculatePageIndex(pages_, 0, handler_.pressedBounds.y);
        // The text moves up a little more than by the table, which left the foot of its page empty.
        constexpr float FOOT = 500;
        const std::optional<int> paragraph =
            leavesPage ? FindParagraphThatStays(table_, (layout ? layout->GetHeight() : 0) + FOOT)
                       : std::nullopt;
        if (!paragraph)
            return {Shift(), std::nullopt};
        const Point container = GetContainerOrigin(table_, *paragraph);
        TablePosition position = MakePosition();
        SetX(position, container.x);
        position.SetVerticalAnchor(AnchorValue::PAGE);
        position.SetY(corner_.y - container.y);
        return {position, paragraph};
    }

    const TableLayout* FindLayout() const {
        return session_.GetDocumentView()->GetTableLayouts().Find(&table_);
    }

    // Keeps the distances to the text.
    TablePosition MakePosition() const {
        TablePosition position =
            table_.GetTablePosition() ? *table_.GetTablePosition() : TablePosition();
        position.SetXAlignment(AnchorValue::X_NONE);
        position.SetYAlignment(AnchorValue::Y_NONE);
        return position;
    }

    // Moves the table as far as the grip. A place that was an alignment becomes a distance.
    TablePosition Shift() const {
        const TablePosition* old = table_.GetTablePosition();
        const Point distance = GetDistance();
        TablePosition position = MakePosition();
        const int end = NodeUtils::GetAbsStart(table_) + static_cast<int>(table_.GetSize());
        const Point container = GetContainerOrigin(table_, end);
        // At 0 the text of the table is aligned, not its border.
        if (old && old->GetXAlignment() == AnchorValue::X_NONE && old->GetX() != 0)
            position.SetX(old->GetX() + distance.x);
        else
            SetX(position, container.x);
        if (!old) {
            position.SetVerticalAnchor(AnchorValue::PARAGRAPH);
            position.SetY(distance.y);
        } else if (old->GetYAlignment() == AnchorValue::Y_NONE) {
            position.SetY(old->GetY() + distance.y);
        } else {
            position.SetVerticalAnchor(AnchorValue::PAGE);
            position.SetY(corner_.y - container.y);
        }
        return position;
    }

    Point GetDistance() const {
        const bool moves = handler_.type == TableHandler::MOVE;
        return {moves || handler_.IsAtLeft() ? handler_.bounds.x - handler_.pressedBounds.x : 0,
                moves || handler_.IsAtTop() ? handler_.bounds.y - handler_.pressedBounds.y : 0};
    }

    void SetX(TablePosition& position, float containerX) const {
        const TableLayout* layout = FindLayout();
        position.SetHorizontalAnchor(AnchorValue::PAGE);
        position.SetX(corner_.x - containerX + (layout ? layout->GetTextInset() : 0));
    }

    // Of the cell around a node, or else of the page. The position has to be in that cell.
    Point GetContainerOrigin(const Node& node, int position) const {
        if (NodeUtils::GetParentMatchedType(qro_text::NODE_CELL, &node)) {
            M2VParam query(session_, MakeRange(position), true);
            pages_.ModelToView(query, page_, true);
            const qro_ctrl::AbstractLayout* cell = query.context.container;
            if (cell)
                return query.context.containerOffset + Point(cell->GetX(), cell->GetY());
        }
        const PageLayout& page = *pages_.GetPage(page_);
        return {pages_.GetX() + page.GetX(), pages_.GetY() + page.GetY()};
    }

    WriteDocumentSession& session_;
    PageFlowLayout& pages_;
    const qro_write::TableNode& table_;
    const TableHandler& handler_;
    const Point corner_;  // of the table, where it is now
    const int page_;
};

}  // namespace

TablePlacement placeTable(WriteDocumentSession& session, const qro_write::TableNode& table,
                          const TableHandler& handler) {
    return Placement(session, table, handler).Find();
}

}  // namespace qro_write_ctrl
