#pragma once

#include "platform/standin/skia/SkPath.h"
#include "platform/standin/skia/SkRefCnt.h"

/// Changes a path before it is stroked. Fills ignore it.
class SkPathEffect : public SkRefCnt {
public:
    enum class Result {
        unchanged,  ///< the effect has nothing to say; stroke the source
        stroke,     ///< stroke the new path
        fill,       ///< the new path is the outline of the stroke
    };

    /// `scale` is how many pixels a unit of the path covers; it decides how finely curves are cut.
    virtual Result filterPath(const SkPath& source, float scale, SkPath* result) const = 0;
};
