#pragma once

#include <cstdint>
#include <memory>

#include "write/ctrl/render/WriteBaseRenderer.h"

namespace qro_write_ctrl {

class ColumnLayout;
class FloatingShapeLayout;
class FrameLayout;
class NoteLayout;
class PageFlowLayout;
class PageLayout;
class SectionLayout;
class WriteShapeTextBoxRenderer;

// Draws the pages of a document.
class PageFlowRenderer : public WriteBaseRenderer {
public:
    // The rectangle is the part of the view to draw, in pixels. All must outlive the renderer.
    PageFlowRenderer(qro_write::Document& document, WriteRenderContext& context,
                     const qro_graphics::Rect& viewRect);
    ~PageFlowRenderer() override;

    void Draw(qro_renderer::Canvas& canvas, PageFlowLayout& flow);

private:
    // Pages: PageFlowRenderer.cpp.

    // Prepares a line for the canvas.
    void UseLine(uint32_t argb, float width);
    void FillBackground(const qro_graphics::Rect& firstPage);
    void DrawPage(PageLayout& page, const qro_graphics::Rect& rect);
    void DrawPageBorder(const PageLayout& page, const qro_graphics::Rect& rect);
    // Marks the corners of the text area.
    void DrawPageMargin(const PageLayout& page, const qro_graphics::Rect& rect);
    void InitDocumentGridInfo();
    void DrawDocumentGrid(const PageLayout& page, const qro_graphics::Rect& rect);
    void DrawHeadersAndFooters(PageLayout& page, const qro_graphics::Rect& rect);
    void DrawHeaderFooter(const qro_graphics::Rect& pageRect, const PageLayout& headerFooter,
                          bool isHeader);
    void DrawBody(PageLayout& page, const qro_graphics::Rect& rect);
    void DrawSection(const qro_graphics::Rect& pageRect, const SectionLayout& section,
                     const qro_graphics::Rect& rect);
    void DrawColumn(const ColumnLayout& column, const qro_graphics::Rect& rect);
    // Footnotes or endnotes.
    template <typename Notes>
    void DrawNotes(const qro_graphics::Rect& pageRect, const Notes& notes,
                   const qro_graphics::Rect& sectionRect);
    void DrawNote(const qro_graphics::Rect& pageRect, const NoteLayout& note,
                  const qro_graphics::Rect& rect);
    void DrawNoteSeparator(const NoteLayout& note, const qro_graphics::Rect& rect);

    // What floats on them: FloatingObjects.cpp.
    void DrawFrame(const FrameLayout& frame, const qro_graphics::Rect& rect);
    void DrawFloatingFrames(const PageLayout& page, const qro_graphics::Rect& rect);
    void DrawFloatingShape(const FloatingShapeLayout& shape, const qro_graphics::Rect& rect);
    // Those behind the text, or the others; of the body, or of the header and footer.
    void DrawFloatingShapes(PageLayout& page, const qro_graphics::Rect& rect, bool headerFooter,
                            bool behind);
    // Marks those whose anchors are selected with the text.
    void DrawShapeSelectionAreas(PageLayout& page, const qro_graphics::Rect& rect);

    // The lines that are drawn on the page to place shapes by. Lengths are pixels.
    struct DocumentGrid {
        float columnStep = 0;  // 0 for no lines
        float rowStep = 0;
        bool startsAtMargins = true;
        float originX = 0;  // otherwise, from the corner of the page
        float originY = 0;
    };

    const qro_graphics::Rect& viewRect_;
    DocumentGrid grid_;
    const std::unique_ptr<WriteShapeTextBoxRenderer> textBoxRenderer_;
};

}  // namespace qro_write_ctrl
