#pragma once

#include "platform/standin/skia/SkBitmap.h"
#include "platform/standin/skia/SkColor.h"
#include "platform/standin/skia/SkMatrix.h"
#include "platform/standin/skia/SkRefCnt.h"

class SkColorFilter;
class SkPictureReader;
class SkPictureWriter;
struct _cairo_pattern;

/// A colour for every point: a gradient or a repeated bitmap.
class SkShader : public SkRefCnt {
public:
    enum class Kind { none, bitmap, linear, radial, sweep };
    enum TileMode : int { kClamp_TileMode = 0, kRepeat_TileMode = 1, kMirror_TileMode = 2 };

    /// What a pattern is made for.
    struct PatternRequest {
        /// The surface holds red where cairo expects blue.
        bool swapsRedBlue = false;
        /// 0 to 255, on top of the shader's own alpha.
        unsigned alpha = 255;
        const SkColorFilter* filter = nullptr;
        bool smooth = false;
        /// What will be painted, in the units of the drawing, and how many pixels a unit covers.
        SkRect area;
        float scale = 1;
    };

    static SkShader* CreateBitmapShader(const SkBitmap& bitmap, TileMode tileX, TileMode tileY);

    const SkMatrix& getLocalMatrix() const { return localMatrix_; }
    void setLocalMatrix(const SkMatrix& matrix) { localMatrix_ = matrix; }

    /// A new pattern in the units of the drawing; null when there is nothing to paint.
    virtual _cairo_pattern* createPattern(const PatternRequest& request) const = 0;
    /// A new shader that no longer needs pixels of others; null when this one never does.
    virtual SkShader* createSnapshot() const { return nullptr; }

    /// For recorded pictures. The local matrix is the caller's business.
    virtual Kind kind() const = 0;
    virtual void write(SkPictureWriter& writer) const = 0;
    static SkShader* ReadBitmapShader(SkPictureReader& reader);

protected:
    /// False when it has no inverse that is of use.
    bool invertLocalMatrix(SkMatrix* inverse) const;
    /// Gives the pattern the local matrix; false when that has no inverse.
    bool placePattern(_cairo_pattern* pattern) const;

private:
    SkMatrix localMatrix_;
};
