#pragma once

#include "platform/standin/skia/SkPath.h"
#include "platform/standin/skia/SkRefCnt.h"

class SkPictureWriter;

/// Changes a path before it is stroked. Fills ignore it.
class SkPathEffect : public SkRefCnt {
public:
    enum class Kind { none, dash, stamp, compose };
    enum class Result {
        unchanged,  ///< the effect has nothing to say; stroke the source
        stroke,     ///< stroke the new path
        fill,       ///< the new path is the outline of the stroke
    };

    /// `scale` is how many pixels a unit of the path covers; it decides how finely curves are cut.
    virtual Result filterPath(const SkPath& source, float scale, SkPath* result) const = 0;

    /// For recorded pictures.
    virtual Kind kind() const = 0;
    virtual void write(SkPictureWriter& writer) const = 0;
};
