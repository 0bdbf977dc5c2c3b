/*
 * Paints the table grips in screen pixels from the handlers that the manager holds. DrawHandlers
 * asks for them type by type and passes each to a GripPainter, which works out the place on
 * screen, skips what lies outside the clip and picks a shape by the type. The painter's shapes
 * share one attribute and one stroke, so fill or line is set anew before each of them. The
 * handlers themselves aren't changed.
 */
#include "platform/tables/WriteAndroidTableHandlerRenderer.h"

#include <algorithm>
#include <cmath>
#include <memory>

#include "base/environment/Environment.h"
#include "common/graphics/Path.h"
#include "common/graphics/PathFactory.h"
#include "common/renderer/Canvas.h"
#include "common/renderer/CanvasAttributeGuard.h"
#include "common/renderer/CanvasStateGuard.h"
#include "common/renderer/Stroke.h"
#include "write/ctrl/layout/WriteDocumentView.h"
#include "write/ctrl/render/TableHandlerManager.h"

namespace qro_ni {

using qro_graphics::Rect;
using qro_renderer::Attribute;
using qro_renderer::Canvas;
using qro_write_ctrl::TableHandler;

namespace {

constexpr uint32_t VEIL = 0x50000000;
constexpr uint32_t GRIP_RIM = 0x664ADBFE;
constexpr uint32_t GRIP = 0xFF074D6A;
constexpr uint32_t BORDER_GRIP = 0xFF41BDDC;
constexpr uint32_t WHITE = 0xFFFFFFFF;
constexpr uint32_t GUIDE = 0xFF000000;

// Draws one grip after the other.
class GripPainter {
public:
    GripPainter(Canvas& canvas, const qro_write_ctrl::WriteDocumentView& view,
                const TableHandler* active)
        : canvas_(canvas), attribute_(canvas), view_(view), active_(active) {
        attribute_.Get().SetPatternStyle(Attribute::PLAIN_PATTERN);
        attribute_.Get().SetAntiAlias(true);
        // The attribute gets a pointer, so widths set on stroke_ later need no further SetStroke.
        attribute_.Get().SetStroke(&stroke_);
    }

    void Draw(const TableHandler& handler) {
        const Rect place = toScreen(view_, handler);
        Rect seen;
        // Without clip bounds the grip is drawn in any case, and so is one that just touches the
        // edge of the clip.
        if (canvas_.GetClipBounds(seen) &&
            (place.x + place.width < seen.x || place.x > seen.x + seen.width ||
             place.y + place.height < seen.y || place.y > seen.y + seen.height))
            return;
        const bool isActive = &handler == active_;
        // The tests rest on the order of the enum: the corners come before MOVE, and the last
        // branch is left with the row and column borders.
        if (handler.type == TableHandler::MOVE)
            DrawTable(handler, place, isActive);
        else if (handler.type < TableHandler::MOVE)
            DrawCorner(handler, place, isActive);
        else if (handler.type == TableHandler::CELL_SELECTION)
            DrawSelectionCorner(place, isActive);
        else
            DrawBorder(handler, place, isActive);
    }

private:
    // In points.
    static float GetWidth(float points) {
        // At 160 dpi, 1.1 points are 2.44 pixels and become 2, and 2 points become 4.
        return std::round(points * qro_base::Environment::GetInstance()->GetScreenResolution() /
                          72);
    }
    void UseFill(uint32_t color) {
        attribute_.Get().SetPaintStyle(Attribute::FILL);
        attribute_.Get().SetColor(color);
        attribute_.Apply();
    }
    void UseLine(uint32_t color, float width) {
        stroke_.SetWidth(width);
        attribute_.Get().SetPaintStyle(Attribute::STROKE);
        attribute_.Get().SetColor(color);
        attribute_.Apply();
    }

    void DrawTable(const TableHandler& handler, const Rect& place, bool isActive) {
        if (isActive) {
            UseFill(VEIL);
            canvas_.FillRect(place);
        }
        // The place comes from bounds and the size from target, because moving the table changes
        // bounds alone.
        const Rect size = view_.ToScreen(handler.target);
        UseLine(GRIP, 1);
        canvas_.DrawRect(place.x, place.y, size.width, size.height);
    }

    void DrawCorner(const TableHandler& handler, const Rect& place, bool isActive) {
        // Dragging a corner resizes target, so the veil shows the size the table would get.
        if (isActive) {
            UseFill(VEIL);
            canvas_.FillRect(view_.ToScreen(handler.target));
        }
        const float radius = place.width / 2;
        UseFill(GRIP_RIM);
        canvas_.FillCircle(place.x + radius, place.y + radius, radius);
        UseFill(GRIP);
        // Drawn over the first disc, it leaves a rim of 45 % of the radius.
        canvas_.FillCircle(place.x + radius, place.y + radius, 0.55f * radius);
    }

    void DrawSelectionCorner(const Rect& place, bool isActive) {
        const float radius = place.width / 2;
        if (!isActive) {
            UseFill(BORDER_GRIP);
            canvas_.FillCircle(place.x + radius, place.y + radius, radius);
        }
        UseLine(BORDER_GRIP, GetWidth(isActive ? 2 : 1.1f));
        canvas_.DrawCircle(place.x + radius, place.y + radius, radius);
    }

    void DrawBorder(const TableHandler& handler, const Rect& place, bool isActive) {
        const bool isRow = handler.type == TableHandler::ROW_BORDER;
        const float radius = place.width / 2;
        const float x = place.x + radius;
        const float y = place.y + place.height / 2;
        if (isActive) {
            // The guide comes before the grip, which then covers the part of the line beneath it.
            UseLine(GUIDE, 1);
            if (isRow)
                canvas_.DrawLine(0, y, view_.GetWidth(), y);
            else
                canvas_.DrawLine(x, 0, x, view_.GetHeight());
        }
        UseFill(WHITE);
        canvas_.FillCircle(x, y, radius);
        UseFill(BORDER_GRIP);
        {
            // Ends the shift and the turn with this block; the ring below is placed in the
            // canvas's former coordinates.
            const qro_renderer::CanvasStateGuard state(canvas_);
            // The arrows are made for a box at the origin, pointing up and down. For a column, the
            // quarter turn is about the box's upper right corner, so that they land in the box
            // again, pointing sideways.
            canvas_.Translate(isRow ? place.x : place.x + place.width, place.y);
            if (!isRow)
                canvas_.Rotate(90);
            canvas_.DrawPath(MakeArrows(place.width, place.height).get());
        }
        UseLine(BORDER_GRIP, GetWidth(1.1f));
        canvas_.DrawCircle(x, y, radius);
    }

    // One up and one down.
    static std::unique_ptr<qro_graphics::Path> MakeArrows(float width, float height) {
        std::unique_ptr<qro_graphics::Path> path(qro_graphics::PathFactory::instance->Create());
        // In a box 18 high, the tips are at 3 and 15 and the bases at 8 and 10.
        const float gap = height / 18;
        path->MoveTo(width / 2, height / 6);
        path->LineTo(width * 3 / 4, height / 2 - gap);
        path->LineTo(width / 4, height / 2 - gap);
        path->Close();
        path->MoveTo(width / 2, height * 5 / 6);
        path->LineTo(width / 4, height / 2 + gap);
        path->LineTo(width * 3 / 4, height / 2 + gap);
        path->Close();
        return path;
    }

    Canvas& canvas_;
    // Declared before attribute_, which is given a pointer to it: members are destroyed in reverse
    // order, so the stroke outlives the guard.
    qro_renderer::Stroke stroke_;
    qro_renderer::CanvasAttributeGuard attribute_;
    const qro_write_ctrl::WriteDocumentView& view_;
    const TableHandler* const active_;
};

}  // namespace

void WriteAndroidTableHandlerRenderer::DrawHandlers(Canvas& canvas) {
    const TableHandler* active = manager_.GetActivatedHandler();
    GripPainter painter(canvas, view_, active);
    // From bottom to top, the reverse of the order in which OnDown tries the handlers of one
    // table: where two overlap, the one seen on top is tried first. The loop for the cells below
    // keeps to the same rule.
    for (const TableHandler::Type type :
         {TableHandler::MOVE, TableHandler::BOTTOM_RIGHT, TableHandler::BOTTOM_LEFT,
          TableHandler::TOP_RIGHT, TableHandler::TOP_LEFT}) {
        for (const TableHandler* handler : manager_.GetHandler(type))
            painter.Draw(*handler);
    }
    // The others would hide where a border goes.
    if (active && active->type >= TableHandler::ROW_BORDER) {
        painter.Draw(*active);
        return;
    }
    for (const TableHandler::Type type :
         {TableHandler::CELL_SELECTION, TableHandler::COLUMN_BORDER, TableHandler::ROW_BORDER}) {
        for (const TableHandler* handler : manager_.GetHandler(type))
            painter.Draw(*handler);
    }
}

}  // namespace qro_ni
