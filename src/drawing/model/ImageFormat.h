#pragma once

#include <utility>
#include <vector>

#include "base/Clonable.h"
#include "common/Existent.h"
#include "common/FormatProperty.h"
#include "common/colors/Color.h"
#include "common/graphics/ImageFormat.h"
#include "drawing/model/ShapeValue.h"

namespace qro_drawing {

// The picture of a shape: which one, how much of it, and with what effects.
class ImageFormat : public qro_base::Clonable, public qro_common::Existent32 {
public:
    enum EffectKind : int { NONE = 0, BI_LEVEL = 1, GRAYSCALE = 2, LUMINANCE = 3, DUOTONE = 4 };

    static constexpr int DUOTONE_COLORS = 11;  // the mask bit

    ImageFormat* Clone() const override { return new ImageFormat(*this); }
    void Reset() { *this = ImageFormat(); }
    // Takes all recolouring back, and marks that there is none. The crop stays.
    void ResetImageEffects();

    auto operator<=>(const ImageFormat&) const = default;

    // By the kind of the picture's data, without a dot.
    const char* GetImageExtension() const;

    // From dark to light.
    const std::vector<qro_common::Color>& GetDuotoneColors() const { return duotoneColors_; }
    void SetDuotoneColors(std::vector<qro_common::Color> colors) {
        duotoneColors_ = std::move(colors);
        Mark(DUOTONE_COLORS);
    }
    bool HasDuotoneColors() const { return IsMarked(DUOTONE_COLORS); }
    void ClearDuotoneColors() {
        ResetDuotoneColors();
        Unmark(DUOTONE_COLORS);
    }
    // Leaves the mask alone.
    void ResetDuotoneColors() { duotoneColors_.clear(); }

    // clang-format off
    QRO_FORMAT_PROPERTY(0, bool, RotateWithShape, rotateWithShape_, false)
    // Into the image manager; -1 is none.
    QRO_FORMAT_PROPERTY(1, int, ImageIndex, imageIndex_, -1)
    QRO_FORMAT_PROPERTY(2, EffectKind, EffectKind, effectKind_, NONE)
    QRO_FORMAT_PROPERTY(3, qro_graphics::ImageFormat::IFORMAT, ImageKind, imageKind_,
                        qro_graphics::ImageFormat::NONE)
    // The outline to which the picture is cut.
    QRO_FORMAT_PROPERTY(4, ShapeValue::ShapeType, PresetShapeType, presetShapeType_,
                        ShapeValue::RECT)
    // Fractions from -1 to 1. The first two belong to the luminance effect.
    QRO_FORMAT_PROPERTY(5, float, LuminanceBrightness, luminanceBrightness_, 0)
    QRO_FORMAT_PROPERTY(6, float, LuminanceContrast, luminanceContrast_, 0)
    QRO_FORMAT_PROPERTY(7, float, Brightness, brightness_, 0)
    QRO_FORMAT_PROPERTY(8, float, Contrast, contrast_, 0)
    // Of the bi-level effect: the lightness from which a pixel is white.
    QRO_FORMAT_PROPERTY(9, float, BiLevelThreshold, biLevelThreshold_, 0.5f)
    // The colour of the picture that is transparent.
    QRO_FORMAT_PROPERTY(10, qro_common::Color, EffectColor, effectColor_, qro_common::Color())
    // What is cut away on each side, as fractions of the picture.
    QRO_FORMAT_PROPERTY(12, qro_graphics::Insets, Crop, crop_, qro_graphics::Insets())
    // How opaque the picture is. Only other programs show it.
    QRO_FORMAT_PROPERTY(13, float, Alpha, alpha_, 1)
    // clang-format on

    std::vector<qro_common::Color> duotoneColors_;
};

}  // namespace qro_drawing
