/*
 * Draws one laid-out page into a bitmap. ShowPage fills a render context from the session's
 * layout, one DrawPage hands that context to a renderer, and the other chains both. The context
 * has to be filled first, because the picture's size and the drawn area come from it.
 */
#pragma once

#include <cmath>
#include <string>

#include "base/environment/Environment.h"
#include "support/TestLayout.h"
#include "support/TestPage.h"
#include "write/ctrl/render/WriteRenderContext.h"
#include "write/ctrl/render/WriteRenderer.h"

namespace test_support {

// Sets a context up for a page that has been laid out, with the page's corner at the origin.
inline void ShowPage(const TestLayout& layout, int pageIndex, float zoom,
                     qro_write_ctrl::WriteRenderContext& context) {
    // Static, so the listeners outlive this call, whatever the context keeps of them.
    static qro_ctrl::ActionListeners listeners;
    qro_write_ctrl::fillRenderContext(layout.session, listeners, context);
    const auto& flow = *context.pageFlowLayout;
    const auto& page = layout.GetPage(pageIndex);
    // Pixels per twip, with 1440 twips to the inch: at zoom 1 and 96 dots per inch, a page 12240
    // twips wide becomes 816 pixels.
    const float scale = zoom * qro_base::Environment::GetInstance()->GetScreenResolution() / 1440;
    context.zoom = zoom;
    context.pageIndex = pageIndex;
    context.twipX = flow.GetX() + page.GetX();
    context.twipY = flow.GetY() + page.GetY();
    // Rounded up, so a part of a pixel at the right or bottom edge still gets a whole one.
    context.viewWidth = std::ceil(page.GetWidth() * scale);
    context.viewHeight = std::ceil(page.GetHeight() * scale);
    context.renderMode = 2;
}

inline void DrawPage(const TestLayout& layout, qro_write_ctrl::WriteRenderContext& context,
                     qro_renderer::Canvas& canvas) {
    qro_write_ctrl::WriteRenderer renderer;
    renderer.SetDocument(layout.session.GetDocument());
    renderer.SetRenderContext(&context);
    renderer.Draw(canvas, 0, 0, context.viewWidth, context.viewHeight);
}

// A page as a picture, as it is printed.
inline TestPage DrawPage(const TestLayout& layout, int pageIndex, float zoom = 1) {
    qro_write_ctrl::WriteRenderContext context;
    ShowPage(layout, pageIndex, zoom, context);
    TestPage picture(static_cast<unsigned int>(context.viewWidth),
                     static_cast<unsigned int>(context.viewHeight));
    DrawPage(layout, context, picture.GetCanvas());
    return picture;
}

}  // namespace test_support
