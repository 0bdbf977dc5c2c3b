/*
 * Takes a picture for tiling if its configuration is on a fixed list, and otherwise builds a
 * shader without one. The sharing flag then decides whether destruction deletes the picture.
 */
#include "common/graphics/BitmapShader.h"

#include "common/graphics/Bitmap.h"

namespace qro_graphics {

namespace {

bool CanTile(const Bitmap* bitmap) {
    if (!bitmap)
        return false;
    switch (bitmap->GetConfig()) {
        case BitmapType::ALPHA_8:
        case BitmapType::INDEX_8:
        case BitmapType::RGB_565:
        case BitmapType::ARGB_8888:
            return true;
        default:
            return false;
    }
}

}  // namespace

BitmapShader::BitmapShader(Bitmap* bitmap, const AffineTransform& matrix, TILE_MODE tileX,
                           TILE_MODE tileY, bool shared)
    : Shader(BITMAP, CLAMP), tileX_(tileX), tileY_(tileY), shared_(shared) {
    // Returning here also skips the local matrix and leaves the pointer null, which the destructor
    // may delete without effect.
    if (!CanTile(bitmap))
        return;
    bitmap_ = bitmap;
    SetLocalMatrix(matrix);
}

BitmapShader::~BitmapShader() {
    if (!shared_)
        delete bitmap_;
}

}  // namespace qro_graphics
