/*
 * Declares the manager of touch grips for one session and the factory that supplies it.
 * MakeHandler fills one of two maps, for tables or for cells; OnDown, OnMove and OnUp then take a
 * handler through being pressed, activated and released, while GetHandler and GetActivatedHandler
 * give out what is to be drawn. The maps own the handlers, and the pointers kept beside them lead
 * into the maps.
 */
#pragma once

#include <map>

#include "common/graphics/Point.h"
#include "write/ctrl/render/TableHandlerManager.h"

namespace qro_write_ctrl {
class TableLayout;
}

namespace qro_ni {

// Grips for fingers: at the corners of the table, and at the lower and right edge of each selected
// cell.
class WriteAndroidTableHandlerManager final : public qro_write_ctrl::TableHandlerManager {
public:
    // Keeps a reference, so the session has to outlive the manager.
    explicit WriteAndroidTableHandlerManager(qro_write_ctrl::PagedSession& session)
        : session_(session) {}

    void MakeHandler(const qro_graphics::Rect& bounds,
                     const qro_ctrl::AbstractLayout& layout) override;
    void Clear() override;
    void Invalidate(qro_write_ctrl::TableHandler::Type type) override;
    const qro_write_ctrl::TableHandler* GetActivatedHandler() const override { return activated_; }
    // The pointers hold until Clear or Invalidate empties the map they lead into.
    std::vector<const qro_write_ctrl::TableHandler*> GetHandler(
        qro_write_ctrl::TableHandler::Type type) const override;
    const qro_write_ctrl::TableHandler* OnDown(float x, float y) override;
    const qro_write_ctrl::TableHandler* OnMove(float dx, float dy) override;
    void OnUp() override;

private:
    using TableHandler = qro_write_ctrl::TableHandler;
    using HandlerMap = std::map<const qro_ctrl::AbstractLayout*, std::vector<TableHandler>>;

    std::vector<TableHandler> MakeTableHandlers(const qro_graphics::Rect& place,
                                                const qro_ctrl::AbstractLayout& layout) const;
    std::vector<TableHandler> MakeCellHandlers(const qro_graphics::Rect& place,
                                               const qro_ctrl::AbstractLayout& layout) const;
    qro_graphics::Rect GetCurrentPage() const;
    float GetPixelsPerTwip() const;  // at 100 %
    bool IsHit(const TableHandler& handler, float x, float y) const;
    void Drag(TableHandler& handler, qro_graphics::Point place) const;
    void MoveTable(TableHandler& handler, qro_graphics::Point place) const;

    qro_write_ctrl::PagedSession& session_;
    // Keyed by address: an entry has to go before its layout does, or a new layout at the same
    // address would be left with the old grips.
    HandlerMap tables_;
    HandlerMap cells_;
    TableHandler* pressed_ = nullptr;
    // Still null after a mere touch; OnMove sets it from pressed_.
    TableHandler* activated_ = nullptr;
    // What is being dragged, even while its handler is made anew.
    TableHandler::Type dragged_ = TableHandler::NONE;
};

class WriteAndroidTableHandlerManagerFactory final
    : public qro_write_ctrl::TableHandlerManagerFactory {
public:
    std::unique_ptr<qro_write_ctrl::TableHandlerManager> CreateManager(
        qro_write_ctrl::PagedSession& session) override {
        return std::make_unique<WriteAndroidTableHandlerManager>(session);
    }
};

}  // namespace qro_ni
