/*
 * Lets a WriteShapeTextBoxRenderer draw the text of a shape outside the normal painting of a page.
 * It uses a context of its own, filled once from the session and its view, and passes on only
 * texts that consist of paragraphs.
 */
#include "write/ctrl/render/CachedShapeText.h"

#include "drawing/ctrl/layout/ShapeTextBoxLayout.h"
#include "write/ctrl/layout/PagedSession.h"

namespace qro_write_ctrl {

namespace {

WriteRenderContext& fillContext(PagedSession& session, WriteRenderContext& context) {
    // The view must exist, and it must outlive the context, which keeps pointers to its storages.
    WriteDocumentView& view = *session.GetDocumentView();
    context.session = &session;
    context.fontSizeStorage = &view.GetFontSizeStorage();
    context.runFontsSizeStorage = &view.GetRunFontsSizeStorage();
    context.tabsCacheManager = &view.GetTabsCacheManager();
    context.renderMode = WriteRenderContext::PAGE_OUTPUT;
    context.zoom = 1;
    return context;
}

// Anything but a paragraph counts as a table. A text without children has none and is drawn.
bool hasTables(const qro_drawing_ctrl::ShapeTextBoxLayout& textBox) {
    for (int index = 0; index < textBox.GetChildCount(); ++index) {
        if (textBox.GetChild(index)->GetType() != qro_ctrl::LayoutType::PARAGRAPH)
            return true;
    }
    return false;
}

}  // namespace

CachedShapeText::CachedShapeText(PagedSession& session)
    : renderer_(*session.GetDocument(), fillContext(session, context_)) {}

void CachedShapeText::DrawTextBox(qro_renderer::Canvas& canvas,
                                  const qro_drawing_ctrl::ShapeTextBoxLayout& textBox,
                                  const qro_drawing::ShapeStyle* style,
                                  const qro_graphics::Rect& frame, const qro_graphics::Rect& origin,
                                  float zoom) {
    if (!hasTables(textBox))
        renderer_.DrawTextBox(canvas, textBox, style, frame, origin, zoom);
}

}  // namespace qro_write_ctrl
