/*
 * Hands the pixels of a picture to the subclass, which changes them in place; without pixels or an
 * ImageEffects instance the picture stays as it is.
 */
#include "drawing/ctrl/render/ImageEffect.h"

#include "common/graphics/BitmapInfo.h"

namespace qro_renderer {

qro_graphics::Point ImageEffect::Apply(const qro_graphics::BitmapInfo& picture,
                                       const qro_graphics::Rect&,
                                       const qro_graphics::Point&) const {
    if (picture.data && ImageEffects::instance)
        Change(*ImageEffects::instance, {picture.data, picture.width, picture.height});
    return {};
}

}  // namespace qro_renderer
