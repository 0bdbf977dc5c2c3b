/*
 * Creates empty SkiaPaths for code that knows only the PathFactory interface; the caller owns each
 * path, as the factory keeps no pointer.
 */
#pragma once

#include "common/graphics/PathFactory.h"
#include "platform/graphics/SkiaPath.h"

namespace qro_ni {

class SkiaPathFactory : public qro_graphics::PathFactory {
public:
    qro_graphics::Path* Create() override { return new SkiaPath; }
    qro_graphics::Path* CreateEvenOdd() override {
        auto* path = new SkiaPath;
        path->SetFillType(qro_graphics::PathType::EVEN_ODD);
        return path;
    }
};

}  // namespace qro_ni
