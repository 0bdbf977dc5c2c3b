/*
 * Makes SkiaRegion objects on the heap for callers that know only the qro_graphics interfaces.
 */
#pragma once

#include "common/graphics/RegionFactory.h"
#include "platform/graphics/SkiaRegion.h"

namespace qro_ni {

class SkiaRegionFactory : public qro_graphics::RegionFactory {
public:
    qro_graphics::Region* Create() override { return new SkiaRegion; }
};

}  // namespace qro_ni
