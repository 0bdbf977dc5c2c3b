#pragma once

#include <memory>
#include <optional>
#include <string>

#include "common/graphics/Bitmap.h"
#include "common/graphics/Insets.h"
#include "drawing/model/Image.h"

namespace qro_drawing {

// Pictures as the host names them, and as the document keeps them.

struct PixelSize {
    int width;
    int height;
};

// The picture's own size; empty when it has none or can't be read.
std::optional<PixelSize> getPictureSize(const Image& picture);

// The picture in a kind that other programs know as well. It stays as it is when it can't be
// decoded.
std::unique_ptr<Image> makeKnownKind(std::unique_ptr<Image> picture);

// The same for a picture that a document brings along. Null when nobody can show it, or only with
// more memory than a stranger may ask for.
std::unique_ptr<Image> takeForeignPicture(std::unique_ptr<Image> picture);

// Null for a file that is missing or no picture.
std::unique_ptr<Image> readPictureFile(const std::string& path);

// Null for a picture that can't be decoded, and for metafiles, which have no pixels.
std::unique_ptr<qro_graphics::Bitmap> decodePicture(const Image& picture);

// These make a PNG or a JPEG; null when that fails.

std::unique_ptr<Image> encodePicture(
    qro_graphics::Bitmap& bitmap,
    qro_graphics::ImageFormat::IFORMAT kind = qro_graphics::ImageFormat::PNG);
// The picture at another size. What the crop leaves fills it; its sides are fractions of the
// picture.
std::unique_ptr<Image> redrawPicture(
    const qro_graphics::Bitmap& picture, const PixelSize& size, const qro_graphics::Insets& crop,
    qro_graphics::ImageFormat::IFORMAT kind = qro_graphics::ImageFormat::PNG);

// What the crop leaves of the picture, as one of its own, along whole pixels. Sides below 0 become
// a transparent margin. Null when nothing is left, or the picture can't be decoded.
std::unique_ptr<Image> cropPicture(const qro_graphics::Bitmap& picture,
                                   const qro_graphics::Insets& crop,
                                   qro_graphics::ImageFormat::IFORMAT kind);
std::unique_ptr<Image> cropPicture(const Image& picture, const qro_graphics::Insets& crop);

// A smaller copy of a picture that has so many pixels or more; null for others.
std::unique_ptr<Image> CreateSizeLimitedImage(const Image& picture, int pixelLimit);

}  // namespace qro_drawing
