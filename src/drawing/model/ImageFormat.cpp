#include "drawing/model/ImageFormat.h"

#include <tuple>

namespace qro_drawing {

auto ImageFormat::Key() const {
    return std::tuple(
        GetMask(),
        std::tie(rotateWithShape_, imageIndex_, effectKind_, imageKind_, presetShapeType_,
                 luminanceBrightness_, luminanceContrast_, brightness_, contrast_,
                 biLevelThreshold_, effectColor_, duotoneColors_, crop_, alpha_));
}

bool ImageFormat::operator==(const ImageFormat& other) const {
    return Key() == other.Key();
}

bool ImageFormat::operator<(const ImageFormat& other) const {
    return Key() < other.Key();
}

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
        default:
            return "png";
    }
}

}  // namespace qro_drawing
