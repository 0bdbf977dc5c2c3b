/*
 * Takes the effects off a picture format, and names the file extension that fits its kind.
 */
#include "drawing/model/ImageFormat.h"

namespace qro_drawing {

// The image index, kind, outline, rotation setting and alpha stay as well.
void ImageFormat::ResetImageEffects() {
    SetEffectKind(NONE);
    ClearLuminanceBrightness();
    ClearLuminanceContrast();
    ClearBrightness();
    ClearContrast();
    ClearBiLevelThreshold();
    ClearEffectColor();
    ClearDuotoneColors();
}

const char* ImageFormat::GetImageExtension() const {
    switch (GetImageKind()) {
        case qro_graphics::ImageFormat::BMP:
            return "bmp";
        case qro_graphics::ImageFormat::GIF:
            return "gif";
        case qro_graphics::ImageFormat::JPEG:
            return "jpeg";
        case qro_graphics::ImageFormat::WMF:
            return "wmf";
        case qro_graphics::ImageFormat::EMF:
            return "emf";
        case qro_graphics::ImageFormat::TIFF:
            return "tiff";
        // Besides PNG, this takes in NONE and other kinds without a case of their own.
        default:
            return "png";
    }
}

}  // namespace qro_drawing
