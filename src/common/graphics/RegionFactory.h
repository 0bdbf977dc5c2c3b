#pragma once

#include "base/NonCopyable.h"

namespace qro_graphics {

class Region;

// Makes every region of the engine. The platform installs it at start-up.
class RegionFactory : public qro_base::NonCopyable {
public:
    static RegionFactory* instance;

    // A new empty region; the caller's.
    virtual Region* Create() = 0;
};

}  // namespace qro_graphics
