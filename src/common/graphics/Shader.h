#pragma once

#include "common/graphics/AffineTransform.h"

namespace qro_graphics {

class Bitmap;
class BitmapShader;

// Describes a fill that is no plain colour; the platform's canvas makes it real.
class Shader {
public:
    enum TILE_MODE : int { CLAMP = 0, REPEAT = 1, MIRROR = 2 };
    enum Kind : int { BITMAP = 0, LINEAR = 1, RADIAL = 2, SWEEP = 3 };

    virtual ~Shader() = default;

    // A new shader; the caller's.
    static BitmapShader* CreateBitmapShader(Bitmap* bitmap, const AffineTransform& matrix,
                                            TILE_MODE tileX, TILE_MODE tileY, bool shared);

    Kind GetKind() const { return kind_; }
    TILE_MODE GetTileMode() const { return tileMode_; }
    const AffineTransform& GetLocalMatrix() const { return localMatrix_; }
    void SetLocalMatrix(const AffineTransform& matrix) { localMatrix_ = matrix; }

protected:
    Shader(Kind kind, TILE_MODE tileMode) : tileMode_(tileMode), kind_(kind) {}

private:
    TILE_MODE tileMode_;
    Kind kind_;
    AffineTransform localMatrix_;
};

}  // namespace qro_graphics
