/*
 * Holds the installed effects object and views picture memory without copying it.
 */
#include "common/renderer/ImageEffects.h"

#include "common/graphics/Bitmap.h"

namespace qro_renderer {

ImageEffects* ImageEffects::instance = nullptr;

ImageEffects::Pixels::Pixels(void* data, unsigned int width, unsigned int height)
    : data(data), width(static_cast<int>(width)), height(static_cast<int>(height)) {}

// The size is filled in even when the data is null, so check the data.
ImageEffects::Pixels::Pixels(const qro_graphics::Bitmap& bitmap)
    : Pixels(
          bitmap.GetConfig() == qro_graphics::BitmapType::ARGB_8888 ? bitmap.GetPixels() : nullptr,
          bitmap.GetWidth(), bitmap.GetHeight()) {}

}  // namespace qro_renderer
