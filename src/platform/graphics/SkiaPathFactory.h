#pragma once

#include "common/graphics/PathFactory.h"
#include "platform/graphics/SkiaPath.h"

namespace qro_ni {

class SkiaPathFactory : public qro_graphics::PathFactory {
public:
    qro_graphics::Path* Create() override { return new SkiaPath; }
};

}  // namespace qro_ni
