#pragma once

#include <memory>
#include <vector>

#include "base/NonCopyable.h"
#include "write/ctrl/render/TableHandler.h"

namespace qro_ctrl {
class AbstractLayout;
}

namespace qro_write_ctrl {

class PagedSession;
class WriteDocumentView;

// The place of a grip in the view, in pixels.
qro_graphics::Rect toScreen(const WriteDocumentView& view, const TableHandler& handler);

// The grips around the selected table and its cells. Drawing makes them, touches move them, and a
// command reads the one that was dragged. Whoever calls it holds the layout-tree mutex; points and
// distances are pixels of the view.
class TableHandlerManager : public qro_base::NonCopyable {
public:
    // For a table, a part of one, or a cell that is drawn there. Those that it has already stay.
    virtual void MakeHandler(const qro_graphics::Rect& bounds,
                             const qro_ctrl::AbstractLayout& layout) = 0;
    virtual void Clear() = 0;
    // Only those of cells are ever out of date alone.
    virtual void Invalidate(TableHandler::Type type) = 0;

    // Null when nothing is being dragged.
    virtual const TableHandler* GetActivatedHandler() const = 0;
    virtual std::vector<const TableHandler*> GetHandler(TableHandler::Type type) const = 0;

    // A touch begins at a point. Answers what lies there, null for nothing.
    virtual const TableHandler* OnDown(float x, float y) = 0;
    // It has come so far since. Answers what it drags.
    virtual const TableHandler* OnMove(float dx, float dy) = 0;
    virtual void OnUp() = 0;
};

// Installed by hosts with a touch screen before they open documents.
class TableHandlerManagerFactory {
public:
    // Null when there are no grips.
    static inline TableHandlerManagerFactory* instance = nullptr;

    virtual ~TableHandlerManagerFactory() = default;

    virtual std::unique_ptr<TableHandlerManager> CreateManager(PagedSession& session) = 0;
};

}  // namespace qro_write_ctrl
