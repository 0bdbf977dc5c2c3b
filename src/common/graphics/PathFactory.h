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
    // The same, but every second outline around a place leaves a hole, whichever way they run.
    virtual Path* CreateEvenOdd() { return Create(); }
};

}  // namespace qro_graphics
