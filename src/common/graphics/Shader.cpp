/*
 * Creates bitmap shaders out of line, so that the Shader header needs only a forward declaration
 * of BitmapShader.
 */
#include "common/graphics/Shader.h"

#include "common/graphics/BitmapShader.h"

namespace qro_graphics {

BitmapShader* Shader::CreateBitmapShader(Bitmap* bitmap, const AffineTransform& matrix,
                                         TILE_MODE tileX, TILE_MODE tileY, bool shared) {
    return new BitmapShader(bitmap, matrix, tileX, tileY, shared);
}

}  // namespace qro_graphics
