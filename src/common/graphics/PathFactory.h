#pragma once

#include "base/NonCopyable.h"

namespace qro_graphics {

class Path;

// Makes every path of the engine. The platform installs it at start-up.
class PathFactory : public qro_base::NonCopyable {
public:
    static PathFactory* instance;

    // A new path; the caller's.
    virtual Path* Create() = 0;
};

}  // namespace qro_graphics
