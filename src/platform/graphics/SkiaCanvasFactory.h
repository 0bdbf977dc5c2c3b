/*
 * Declares the factory through which the engine gets Skia canvases, either with a font manager,
 * opacity and flag or from a bitmap alone.
 */
#pragma once

#include "common/renderer/CanvasFactory.h"

namespace qro_ni {

class SkiaCanvasFactory : public qro_renderer::CanvasFactory {
public:
    qro_renderer::Canvas* CreateCanvas(qro_common::FontManager& fontManager,
                                       qro_graphics::Bitmap* bitmap, float opacity,
                                       bool flag) override;
    qro_renderer::Canvas* CreateCanvas(qro_graphics::Bitmap* bitmap) override;
};

}  // namespace qro_ni
