#pragma once

#include "common/graphics/Shader.h"

namespace qro_graphics {

// Tiles a picture.
class BitmapShader : public Shader {
public:
    // Adopts the bitmap unless it is shared. A bitmap whose configuration can't be tiled is not
    // taken at all: the shader stays empty and the bitmap the caller's.
    BitmapShader(Bitmap* bitmap, const AffineTransform& matrix, TILE_MODE tileX, TILE_MODE tileY,
                 bool shared);
    BitmapShader(const BitmapShader&) = delete;
    BitmapShader& operator=(const BitmapShader&) = delete;
    ~BitmapShader() override;

    // Null for an empty shader.
    Bitmap* GetBitmap() const { return bitmap_; }
    bool IsBitmapReady() const { return bitmap_ != nullptr; }
    TILE_MODE GetTileX() const { return tileX_; }
    TILE_MODE GetTileY() const { return tileY_; }
    bool IsShared() const { return shared_; }

private:
    Bitmap* bitmap_ = nullptr;
    TILE_MODE tileX_;
    TILE_MODE tileY_;
    bool shared_;
};

}  // namespace qro_graphics
