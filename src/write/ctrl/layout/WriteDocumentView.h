#pragma once

#include <atomic>
#include <memory>
#include <mutex>

#include "base/Saturate.h"
#include "common/Position.h"
#include "common/ScrollInfo.h"
#include "common/graphics/Rect.h"
#include "ctrl/IDocumentView.h"
#include "drawing/ctrl/render/DrawingCacheManager.h"
#include "text/measure/FontSizeStorage.h"
#include "text/measure/RunFontsSizeStorage.h"
#include "write/ctrl/layout/LayoutCache.h"
#include "write/ctrl/readers/ParagraphTabsCacheManager.h"
#include "write/ctrl/story/WriteSelection.h"

namespace qro_ctrl {
class CompositeLayout;
}

namespace qro_write_ctrl {

class PageFlowLayout;

// The view of a document on the screen: its pages, which part of them the host shows at what zoom,
// and what layout and drawing keep for it. Scroll positions and sizes of the view are pixels.
//
// The host scrolls and draws while the pages are laid out, so everything that looks at the pages
// takes the session's layout-tree mutex; whoever walks through them holds it.
class WriteDocumentView : public qro_ctrl::IDocumentView {
public:
    static constexpr float MINIMUM_ZOOM = 0.25f;

    explicit WriteDocumentView(std::recursive_mutex& layoutTreeMutex);
    ~WriteDocumentView() override;

    const qro_common::Position& GetPosition() override;
    qro_ctrl::DOCUMENT_VIEW_MODE::Enum GetViewMode() const override { return viewMode_; }
    void SetViewMode(qro_ctrl::DOCUMENT_VIEW_MODE::Enum mode) override { viewMode_ = mode; }
    void Invalidate() override { drawn_ = false; }
    bool IsActivated() const override { return false; }
    void Close() override {}
    qro_renderer::FontSizeStorage& GetFontSizeStorage() override { return fontSizeStorage_; }

    // The area around the pages, as ARGB.
    virtual void SetDocumentViewBgColor(unsigned int color) { backgroundColor_ = color; }
    virtual unsigned int GetDocumentViewBgColor() { return backgroundColor_; }

    // Pages.

    // Null before the first layout.
    PageFlowLayout* GetPageFlowLayout() const;
    // Takes ownership, and deletes the pages before.
    void SetPageFlowLayout(PageFlowLayout* layout);
    // The page flow, as the only child of the document's layout.
    qro_ctrl::AbstractLayout* GetContentLayout() const;
    int GetPageCount() const;

    // Zoom, 1 for 100 %.

    // Accepts any zoom; whoever takes a request from the host checks it.
    void SetZoom(float zoom);
    float GetZoom() const { return zoom_; }

    // Where the view stands.

    int GetX() const { return qro_base::SaturateToInt(x_.load()); }
    int GetY() const { return qro_base::SaturateToInt(y_.load()); }
    int GetTwipX() const;
    int GetTwipY() const;
    // Whether a rectangle of the page flow, in twips, touches what the view shows.
    bool IsVisible(const qro_graphics::Rect& rectangle) const;
    // The same rectangle in pixels of the view.
    qro_graphics::Rect ToScreen(const qro_graphics::Rect& rectangle) const;
    void SetSize(float width, float height);
    float GetWidth() const { return width_; }
    float GetHeight() const { return height_; }
    int GetFirstVisiblePageIndex() const { return firstVisiblePage_; }
    int GetLastVisiblePageIndex() const { return lastVisiblePage_; }

    // Answer whether the position changed.
    bool MoveTo(int x, int y);
    bool MoveBy(int dx, int dy);

    // Computes the document's size, which is at least that of the view, from its pages.
    void UpdateDocumentSize();
    // Keeps the view inside the document, and centres a document that is narrower.
    void ConfirmLocation(qro_ctrl::AbstractLayout& layout);
    void UpdatePageIndex();
    // The page with a vertical position in twips, searched from a page on. The gap above a page
    // belongs to it.
    static int CalculatePageIndex(const PageFlowLayout& pageFlow, int start, float y);

    void UpdateScrollInfo();
    // As computed last. The record belongs to the view.
    const qro_common::ScrollInfo& GetScrollInfo() const { return scrollInfo_; }

    // States.

    // Whether the view has been fitted to the canvas that it is drawn on.
    bool GetDrawn() const { return drawn_; }
    void SetDrawn(bool drawn) { drawn_ = drawn; }
    bool GetLayoutRunning() const { return layoutRunning_; }
    void SetLayoutRunning(bool running) { layoutRunning_ = running; }
    // Whether the zoom was applied to the pages of the last layout.
    bool GetZoomApplied() const { return zoomApplied_; }
    void SetZoomApplied(bool applied) { zoomApplied_ = applied; }
    // Whether a search is running.
    bool GetFindRunning() const { return findRunning_; }
    void SetFindRunning(bool running) { findRunning_ = running; }
    bool GetCaretBlink() const { return caretBlink_; }
    void SetCaretBlink(bool blink) { caretBlink_ = blink; }

    // The selection that the host has asked about, without selecting it.
    WriteSelection& GetInformedSelection() { return informedSelection_; }
    // What the last edit changed, in twips; empty when everything has to be drawn again.
    const qro_graphics::Rect& GetModifiedRectangle() const { return modifiedRectangle_; }
    void SetModifiedRectangle(const qro_graphics::Rect& rectangle) {
        modifiedRectangle_ = rectangle;
    }

    // What layout and drawing keep.

    qro_text_ctrl::RunFontsSizeStorage& GetRunFontsSizeStorage() { return runFontsSizeStorage_; }
    TableLayoutCache& GetTableLayouts() { return tableLayouts_; }
    ShapeLayoutCache& GetShapeLayouts() { return shapeLayouts_; }
    ParagraphTabsCacheManager& GetTabsCacheManager() { return tabsCacheManager_; }
    qro_drawing_ctrl::DrawingCacheManager& GetDrawingCacheManager() { return drawingCacheManager_; }

private:
    std::recursive_mutex& layoutTreeMutex_;

    qro_ctrl::DOCUMENT_VIEW_MODE::Enum viewMode_ = qro_ctrl::DOCUMENT_VIEW_MODE::DEFAULT;
    std::atomic<unsigned int> backgroundColor_ = 0xFFC1C1C1;
    std::atomic<float> zoom_ = 0.1f;
    std::atomic<float> x_ = 0;
    std::atomic<float> y_ = 0;
    std::atomic<float> width_ = 0;
    std::atomic<float> height_ = 0;
    std::atomic<int> firstVisiblePage_ = 0;
    std::atomic<int> lastVisiblePage_ = 0;
    std::atomic<bool> drawn_ = false;
    std::atomic<bool> layoutRunning_ = false;
    std::atomic<bool> zoomApplied_ = false;
    std::atomic<bool> findRunning_ = false;
    std::atomic<bool> caretBlink_ = false;

    qro_common::Position position_;
    qro_common::ScrollInfo scrollInfo_;
    WriteSelection informedSelection_;
    qro_graphics::Rect modifiedRectangle_;

    qro_renderer::FontSizeStorage fontSizeStorage_;
    qro_text_ctrl::RunFontsSizeStorage runFontsSizeStorage_;
    TableLayoutCache tableLayouts_;
    ShapeLayoutCache shapeLayouts_;
    ParagraphTabsCacheManager tabsCacheManager_;
    qro_drawing_ctrl::DrawingCacheManager drawingCacheManager_;

    // The document in twips. It owns the page flow, its only child.
    std::unique_ptr<qro_ctrl::CompositeLayout> documentLayout_;
};

}  // namespace qro_write_ctrl
