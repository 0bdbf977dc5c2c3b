/*
 * Makes, finds and drags the grips by which a finger resizes or moves a table. MakeHandler turns
 * the screen box of a table or cell layout into handlers in page flow twips; OnDown looks for one
 * under the finger, OnMove shifts it from where it was pressed, and OnUp lets go of it. The
 * pressed and activated pointers lead into the vectors of the two maps, so what empties a map has
 * to reset them too. Dragging changes the handlers alone, not the document.
 */
#include "platform/tables/WriteAndroidTableHandlerManager.h"

#include <algorithm>

#include "base/environment/Environment.h"
#include "text/nodes/CompositeNode.h"
#include "write/ctrl/layout/PagedSession.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/layout/table/CellLayout.h"
#include "write/ctrl/layout/table/CrossCellLayout.h"
#include "write/ctrl/layout/table/CrossTableLayoutRef.h"
#include "write/ctrl/layout/table/TableLayout.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/model/nodes/TableNode.h"

namespace qro_ni {

using qro_ctrl::AbstractLayout;
using qro_ctrl::LayoutType;
using qro_graphics::Point;
using qro_graphics::Rect;
using qro_write_ctrl::CellLayout;
using qro_write_ctrl::CrossTableLayoutRef;
using qro_write_ctrl::TableHandler;

namespace {

constexpr float TWIPS_PER_CM = 360000.0f / 635;
constexpr float TABLE_GRIP = 0.4f * TWIPS_PER_CM;
constexpr float TABLE_GRIP_MARGIN = 0.125f * TWIPS_PER_CM;
constexpr float BORDER_GRIP = 0.36f * TWIPS_PER_CM;
constexpr float SELECTION_GRIP = 0.28f * TWIPS_PER_CM;
constexpr float SELECTION_GRIP_MARGIN = 0.1f * TWIPS_PER_CM;

TableHandler makeGrip(TableHandler::Type type, Point center, float size, float zoom,
                      const Rect& target) {
    TableHandler grip;
    grip.type = type;
    // The size is kept as it is at 100 %, while the corner is a place in the page flow, so only
    // the offset is divided by the zoom. With a size of 200 at zoom 2, the corner lies 50 twips
    // from the centre.
    grip.bounds = {center.x - size / 2 / zoom, center.y - size / 2 / zoom, size, size};
    grip.target = target;
    return grip;
}

bool isCell(const AbstractLayout& layout) {
    return layout.GetType() == LayoutType::CELL || layout.GetType() == LayoutType::CROSS_CELL;
}

// The columns that a border between two of them may take width from: the last one of the cell, and
// the one beside it, or else the rest of the page.
void limitBorder(TableHandler& grip, const CellLayout& cell, const std::vector<float>& edges,
                 const Rect& page) {
    // edges[end] is taken as the cell's right border. With edges 0, 1000, 3000, 4500 and end 2,
    // the columns beside it are 2000 and 1500 wide, so the limit starts 2000 before the border and
    // is 3500 wide. Without edges, the left side gives nothing and the rest of the page counts.
    const auto end = static_cast<size_t>(cell.endGridColumn);
    const float border = grip.target.x + grip.target.width;
    const float before = end > 0 && end < edges.size() ? edges[end] - edges[end - 1] : 0;
    const float behind =
        end + 1 < edges.size() ? edges[end + 1] - edges[end] : page.x + page.width - border;
    grip.limit = {border - before, grip.target.y, before + std::max(behind, 0.0f),
                  grip.target.height};
}

TableHandler* findHandler(std::vector<TableHandler>& handlers, TableHandler::Type type) {
    const auto found = std::find_if(handlers.begin(), handlers.end(),
                                    [type](const auto& handler) { return handler.type == type; });
    return found != handlers.end() ? &*found : nullptr;
}

}  // namespace

void WriteAndroidTableHandlerManager::MakeHandler(const Rect& bounds,
                                                  const AbstractLayout& layout) {
    HandlerMap& handlers = isCell(layout) ? cells_ : tables_;
    // Existing handlers stay until Clear or Invalidate drops them, so a repeated call doesn't
    // replace one that is being dragged.
    if (handlers.contains(&layout))
        return;
    const qro_write_ctrl::WriteDocumentView& view = *session_.GetDocumentView();
    // Pixels per twip as shown: 160 dpi at 100 % give 0.111, so 100 pixels are 900 twips. The test
    // below also turns away NaN.
    const float scale = view.GetZoom() * GetPixelsPerTwip();
    if (!(scale > 0))
        return;
    const Point corner = toPageFlow(view, bounds.x, bounds.y);
    const Rect place(corner.x, corner.y, bounds.width / scale, bounds.height / scale);
    // A std::map doesn't move its entries when others are added, so pointers into vectors made
    // earlier stay valid.
    auto& made = handlers[&layout] =
        isCell(layout) ? MakeCellHandlers(place, layout) : MakeTableHandlers(place, layout);
    // The grip at the end of a selection stays under the finger that extends it.
    if (isCell(layout) && dragged_ == TableHandler::CELL_SELECTION)
        pressed_ = activated_ = findHandler(made, TableHandler::CELL_SELECTION);
}

std::vector<TableHandler> WriteAndroidTableHandlerManager::MakeTableHandlers(
    const Rect& place, const AbstractLayout& layout) const {
    const auto* part = layout.GetType() == LayoutType::CROSS_TABLE_REF
                           ? static_cast<const CrossTableLayoutRef*>(&layout)
                           : nullptr;
    // A table split over pages has its upper grips on the first part and its lower ones on the
    // last. A part in between gets just the handler for moving, and that one is disabled.
    const bool isFirst = !part || !part->IsContinuation();
    const bool isLast = !part || part->IsComplete();
    const float zoom = session_.GetDocumentView()->GetZoom();
    const float right = place.x + place.width;
    const float bottom = place.y + place.height;

    std::vector<TableHandler> grips;
    const auto add = [&](TableHandler::Type type, Point center) {
        grips.push_back(makeGrip(type, center, TABLE_GRIP, zoom, place));
        grips.back().hitMargin = TABLE_GRIP_MARGIN;
    };
    if (isFirst) {
        add(TableHandler::TOP_LEFT, {place.x, place.y});
        add(TableHandler::TOP_RIGHT, {right, place.y});
    }
    if (isLast) {
        add(TableHandler::BOTTOM_LEFT, {place.x, bottom});
        add(TableHandler::BOTTOM_RIGHT, {right, bottom});
    }
    // Pushed last because OnDown takes the first hit: its box is as large as the table and would
    // otherwise take touches meant for the corners.
    TableHandler whole;
    whole.type = TableHandler::MOVE;
    whole.enabled = isFirst;
    whole.screenFixed = false;
    whole.bounds = whole.target = place;
    whole.limit = GetCurrentPage();
    grips.push_back(whole);
    return grips;
}

std::vector<TableHandler> WriteAndroidTableHandlerManager::MakeCellHandlers(
    const Rect& place, const AbstractLayout& layout) const {
    const float zoom = session_.GetDocumentView()->GetZoom();
    const float right = place.x + place.width;
    const float bottom = place.y + place.height;
    // The order counts: grips[1] below has to be the column border and back() the selection grip,
    // and OnDown prefers the earlier one where they overlap in a small cell.
    std::vector<TableHandler> grips = {
        makeGrip(TableHandler::ROW_BORDER, {place.x + place.width / 2, bottom}, BORDER_GRIP, zoom,
                 place),
        makeGrip(TableHandler::COLUMN_BORDER, {right, place.y + place.height / 2}, BORDER_GRIP,
                 zoom, place),
        makeGrip(TableHandler::CELL_SELECTION, {right, bottom}, SELECTION_GRIP, zoom, place)};
    grips.back().hitMargin = SELECTION_GRIP_MARGIN;

    const auto& cell =
        layout.GetType() == LayoutType::CROSS_CELL
            ? static_cast<const qro_write_ctrl::CrossCellLayout&>(layout).GetCellLayout()
            : static_cast<const CellLayout&>(layout);
    const auto* table =
        static_cast<const qro_write::TableNode*>(cell.GetNode()->GetParent()->GetParent());
    const auto* tableLayout = session_.GetDocumentView()->GetTableLayouts().Find(table);
    const std::vector<float> edges =
        tableLayout ? tableLayout->GetColumnEdges() : std::vector<float>();
    limitBorder(grips[1], cell, edges, GetCurrentPage());
    return grips;
}

void WriteAndroidTableHandlerManager::Clear() {
    pressed_ = activated_ = nullptr;
    dragged_ = TableHandler::NONE;
    tables_.clear();
    cells_.clear();
}

void WriteAndroidTableHandlerManager::Invalidate(TableHandler::Type type) {
    if (type != TableHandler::CELL_SELECTION)
        return;
    // Relies on the enum placing the types kept in cells_ at ROW_BORDER or later and the others
    // before it.
    const auto isOfCell = [](const TableHandler* handler) {
        return handler && handler->type >= TableHandler::ROW_BORDER;
    };
    pressed_ = isOfCell(pressed_) ? nullptr : pressed_;
    activated_ = isOfCell(activated_) ? nullptr : activated_;
    // The grips of the borders go as well, since they share the vectors. dragged_ is left alone,
    // so that MakeHandler can carry on a selection drag with a new grip.
    cells_.clear();
}

std::vector<const TableHandler*> WriteAndroidTableHandlerManager::GetHandler(
    TableHandler::Type type) const {
    std::vector<const TableHandler*> found;
    for (const HandlerMap* map : {&cells_, &tables_}) {
        for (const auto& [layout, handlers] : *map) {
            for (const TableHandler& handler : handlers) {
                if (handler.type == type)
                    found.push_back(&handler);
            }
        }
    }
    return found;
}

const TableHandler* WriteAndroidTableHandlerManager::OnDown(float x, float y) {
    pressed_ = activated_ = nullptr;
    dragged_ = TableHandler::NONE;
    // Cells come before tables, so a cell's grip wins over the table it lies in.
    for (HandlerMap* map : {&cells_, &tables_}) {
        for (auto& [layout, handlers] : *map) {
            for (TableHandler& handler : handlers) {
                if (!IsHit(handler, x, y))
                    continue;
                // OnMove counts from this copy, since bounds itself changes during the drag.
                handler.pressedBounds = handler.bounds;
                return pressed_ = &handler;
            }
        }
    }
    return nullptr;
}

bool WriteAndroidTableHandlerManager::IsHit(const TableHandler& handler, float x, float y) const {
    if (!handler.enabled)
        return false;
    // Elsewhere in the table, a touch places the caret until all of it is selected.
    if (handler.type == TableHandler::MOVE &&
        session_.GetSelection().GetType() != qro_write_ctrl::WriteSelection::TABLE)
        return false;
    // The margin isn't scaled by the zoom: 0.125 cm is about 71 twips, or 8 pixels at 160 dpi, on
    // each side.
    const float margin = handler.hitMargin * GetPixelsPerTwip();
    const Rect place = toScreen(*session_.GetDocumentView(), handler);
    const Rect area(place.x - margin, place.y - margin, place.width + 2 * margin,
                    place.height + 2 * margin);
    return x >= area.x && y >= area.y && x - area.x < area.width && y - area.y < area.height;
}

const TableHandler* WriteAndroidTableHandlerManager::OnMove(float dx, float dy) {
    const float scale = session_.GetDocumentView()->GetZoom() * GetPixelsPerTwip();
    activated_ = activated_ ? activated_ : pressed_;
    if (!activated_ || !(scale > 0))
        return nullptr;
    dragged_ = activated_->type;
    // dx and dy are the whole way since OnDown, not steps since the last call. At 160 dpi and 200
    // %, 20 pixels are 90 twips.
    const Rect& start = activated_->pressedBounds;
    Drag(*activated_, {start.x + dx / scale, start.y + dy / scale});
    return activated_;
}

// What is resized stays as wide and high as a grip.
void WriteAndroidTableHandlerManager::Drag(TableHandler& handler, Point place) const {
    // The grip's width in document twips at this zoom. The right and lower edges are read before
    // target changes, so they stay put while the left or upper one moves.
    const float size = handler.bounds.width / session_.GetDocumentView()->GetZoom();
    Rect& target = handler.target;
    const float right = target.x + target.width;
    const float bottom = target.y + target.height;
    if (handler.IsAtLeft()) {
        target.x = std::min(place.x + size / 2, right - size);
        target.width = right - target.x;
        handler.bounds.x = target.x - size / 2;
    }
    if (handler.IsAtRight()) {
        // With target.x 1000 and size 200, a grip at 3400 has its centre at 3500 and gives a width
        // of 2500; one at 900 would give 0 and is held at 200.
        target.width = std::max(place.x + size / 2 - target.x, size);
        handler.bounds.x = target.x + target.width - size / 2;
    }
    if (handler.IsAtTop()) {
        target.y = std::min(place.y + size / 2, bottom - size);
        target.height = bottom - target.y;
        handler.bounds.y = target.y - size / 2;
    }
    if (handler.IsAtBottom()) {
        target.height = std::max(place.y + size / 2 - target.y, size);
        handler.bounds.y = target.y + target.height - size / 2;
    }
    if (handler.type == TableHandler::COLUMN_BORDER) {
        const Rect& limit = handler.limit;
        // Leaves a grip's width on both sides: with limit.x 0, a limit 3500 wide and size 200,
        // bounds.x goes from 100 to 3200 and the centre from 200 to 3300. The outer max keeps the
        // upper end from falling below the lower one, which std::clamp doesn't allow.
        const float last = std::max(limit.x + limit.width - 1.5f * size, limit.x + size / 2);
        handler.bounds.x = std::clamp(place.x, limit.x + size / 2, last);
    }
    if (handler.type == TableHandler::MOVE)
        MoveTable(handler, place);
}

// The table stays on the pages.
void WriteAndroidTableHandlerManager::MoveTable(TableHandler& handler, Point place) const {
    const auto* pages = session_.GetDocumentView()->GetPageFlowLayout();
    const AbstractLayout* last = pages ? pages->GetChild(pages->GetChildCount() - 1) : nullptr;
    if (!last)
        return;
    const Rect& limit = handler.limit;
    const float top = pages->GetY() + pages->GetChild(0)->GetY();
    const float bottom = pages->GetY() + last->GetY() + last->GetHeight();
    // The lower bound is applied last: a table 13000 wide on a page from 0 to 12000 gets -1000
    // from the min and is put back to the left edge. Downwards, the table may go beyond the
    // current page, as far as the last one.
    handler.bounds.x =
        std::max(std::min(place.x, limit.x + limit.width - handler.bounds.width), limit.x);
    handler.bounds.y = std::max(std::min(place.y, bottom - handler.bounds.height), top);
}

// The handlers stay where the drag left them, but GetActivatedHandler gives null from here on, so
// the result has to be read before.
void WriteAndroidTableHandlerManager::OnUp() {
    pressed_ = activated_ = nullptr;
    dragged_ = TableHandler::NONE;
}

Rect WriteAndroidTableHandlerManager::GetCurrentPage() const {
    const qro_write_ctrl::WriteDocumentView& view = *session_.GetDocumentView();
    const auto* pages = view.GetPageFlowLayout();
    const auto* page = pages ? pages->GetPage(view.GetFirstVisiblePageIndex()) : nullptr;
    if (!page)
        return {};
    return {pages->GetX() + page->GetX(), pages->GetY() + page->GetY(), page->GetWidth(),
            page->GetHeight()};
}

float WriteAndroidTableHandlerManager::GetPixelsPerTwip() const {
    return static_cast<float>(qro_base::Environment::GetInstance()->GetScreenResolution()) / 1440;
}

}  // namespace qro_ni
