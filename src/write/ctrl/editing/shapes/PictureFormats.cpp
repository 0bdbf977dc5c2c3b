/*
 * Changes the pictures that shapes show, and uses pictures as fills. The recolouring functions
 * work on the formats of one shape and pass through a common guard that skips shapes without a
 * picture. The commands find the formatted shapes of the session and hand a change for each of
 * them to the shape formatting, which gives the answer. Pictures from files first go into the
 * image store of the document, and the formats refer to them by index.
 */
#include "write/ctrl/editing/shapes/PictureFormats.h"

#include "drawing/model/AutoShape.h"
#include "drawing/model/ImageManager.h"
#include "drawing/model/PictureFiles.h"
#include "write/ctrl/editing/shapes/ShapeFormatRoad.h"
#include "write/ctrl/editing/shapes/ShapeStyles.h"
#include "write/ctrl/story/ShapeUtils.h"
#include "write/model/drawing/DrawingGroupContainer.h"

namespace qro_write_ctrl {

using qro_common::ColorValue;
using qro_common::FillFormat;
using qro_common::ImageFill;
using qro_drawing::CreateSizeLimitedImage;
using qro_drawing::ImageFormat;
using qro_drawing::readPictureFile;
using qro_drawing::ShapeFormats;

namespace {

// Runs the change only when the shape has an image format with an index of 0 or more. Without this
// guard, Modify could give a picture format to a shape that has no picture.
template <typename Change>
void modifyPicture(const ShapeFormats& shape, const Change& change) {
    const ImageFormat* picture = shape.Get<ImageFormat>();
    if (picture && picture->GetImageIndex() >= 0)
        shape.Modify<ImageFormat>(change);
}

// The cast keeps the bits: an opaque colour such as 0xFF000000 is negative as an int, but has to
// be read as unsigned.
qro_common::Color makeColor(int argb) {
    return ColorValue::ARgb::FromArgb32(static_cast<uint32_t>(argb));
}

// The picture would be lost in saved files, which have the chart in its place.
bool isChart(const qro_drawing::Shape& shape) {
    const qro_drawing::AutoShape* autoShape = shape.AsAutoShape();
    return autoShape && autoShape->GetShapeType() == qro_drawing::ShapeValue::HOST_CONTROL;
}

// The image store takes over the picture; what remains for the caller is the index to put into
// formats.
int addPicture(EditScope& scope, std::unique_ptr<qro_drawing::Image> picture) {
    return scope.GetSession().GetDocument()->GetDrawingGroupContainer().GetImageManager().AddImage(
        std::move(picture));
}

}  // namespace

void setGrayscale(const ShapeFormats& shape) {
    modifyPicture(shape,
                  [](ImageFormat& picture) { picture.SetEffectKind(ImageFormat::GRAYSCALE); });
}

// The threshold belongs to the effect, so both are set in one change.
void setBiLevel(const ShapeFormats& shape, float threshold) {
    modifyPicture(shape, [&](ImageFormat& picture) {
        picture.SetEffectKind(ImageFormat::BI_LEVEL);
        picture.SetBiLevelThreshold(threshold);
    });
}

// The order of the pair matters: the dark colour comes first, then the light one.
void setDuotone(const ShapeFormats& shape, int dark, int light) {
    modifyPicture(shape, [&](ImageFormat& picture) {
        picture.SetEffectKind(ImageFormat::DUOTONE);
        picture.SetDuotoneColors({makeColor(dark), makeColor(light)});
    });
}

// Brightness and contrast are kept apart from the effect kind, so a grayscale picture stays
// grayscale here. Only the luminance effect is taken off, together with its two values.
void setLuminance(const ShapeFormats& shape, float brightness, float contrast) {
    modifyPicture(shape, [&](ImageFormat& picture) {
        // A washed-out picture would only get paler.
        if (picture.GetEffectKind() == ImageFormat::LUMINANCE) {
            picture.SetEffectKind(ImageFormat::NONE);
            picture.SetLuminanceBrightness(0);
            picture.SetLuminanceContrast(0);
        }
        picture.SetBrightness(brightness);
        picture.SetContrast(contrast);
    });
}

void clearPictureEffects(const ShapeFormats& shape) {
    modifyPicture(shape, [](ImageFormat& picture) { picture.ResetImageEffects(); });
}

// The fractions go into the crop in the order top, left, bottom, right: 0.1, 0, 0.1, 0 cuts a
// tenth off the top and a tenth off the bottom.
bool cropPictures(EditScope& scope, float top, float left, float bottom, float right,
                  bool keepOutOfUndo) {
    const auto crop = [&](const ShapeFormats& shape) {
        modifyPicture(shape, [&](ImageFormat& picture) {
            picture.SetCrop({top, left, bottom, right});
        });
    };
    const std::vector<Range> shapes = getFormattedShapes(scope.GetSession());
    if (!keepOutOfUndo)
        return formatShapes(scope, shapes, crop);
    // No edit is passed here, hence the null pointer. The formats do change, although the answer
    // is false.
    changeShapeFormats(scope.GetSession(), shapes, nullptr, crop);
    return false;
}

bool changePicture(EditScope& scope, const std::string& path) {
    // The file is read before anything else, so one that can't be read leaves the document as it
    // was.
    std::unique_ptr<qro_drawing::Image> file = readPictureFile(path);
    if (!file)
        return false;
    const int index = addPicture(scope, std::move(file));
    return formatShapes(scope, getFormattedShapes(scope.GetSession()),
                        [&](const ShapeFormats& shape) {
                            // Shapes with a text box and charts are passed over here, one by one,
                            // while the others in the same selection still change. An ordinary
                            // shape without a picture does get one, as this doesn't go through the
                            // guard above.
                            if (!HasTextbox(&shape.GetShape()) && !isChart(shape.GetShape()))
                                shape.Modify<ImageFormat>(
                                    [&](ImageFormat& picture) { picture.SetImageIndex(index); });
                        });
}

bool fillWithPicture(EditScope& scope, const std::string& path) {
    constexpr int PIXEL_LIMIT = 512 * 512;
    std::unique_ptr<qro_drawing::Image> file = readPictureFile(path);
    if (!file)
        return false;
    // The limit is 262144 pixels in all, not a limit for each side. When no smaller picture comes
    // back, the one from the file is used.
    if (auto smaller = CreateSizeLimitedImage(*file, PIXEL_LIMIT))
        file = std::move(smaller);
    const int index = addPicture(scope, std::move(file));
    auto& pictures = scope.GetSession()
                         .GetDocument()
                         ->GetDrawingGroupContainer()
                         .GetFormatManager()
                         .GetImageFormats();
    return formatShapes(scope, getFormattedShapes(scope.GetSession()),
                        [&](const ShapeFormats& shape) {
                            const ImageFormat* own = shape.Get<ImageFormat>();
                            // Starts from a copy of the shape's own image format, so that its
                            // other settings carry over to the fill and only the index is new. The
                            // shape's own format is not touched.
                            ImageFormat picture = own ? *own : ImageFormat();
                            picture.SetImageIndex(index);
                            shape.Modify<FillFormat>([&](FillFormat& fill) {
                                ImageFill part;
                                // An image fill that is already there keeps its mode and other
                                // settings; a new one is stretched.
                                if (fill.GetImageFill())
                                    part = *fill.GetImageFill();
                                else
                                    part.SetMode(ImageFill::STRETCH);
                                // The fill refers to the new picture twice: through the registered
                                // image format and, below, directly by image index. Both have to
                                // name the same picture.
                                part.SetImageFormatIndex(pictures.Register(picture));
                                fill.SetFilled(true);
                                fill.SetFillType(FillFormat::PICTURE);
                                fill.SetImageId(index);
                                fill.SetImageFill(part);
                            });
                        });
}

bool changePictureStyle(EditScope& scope, int style) {
    const WriteSelection& selection = scope.GetSession().GetSelection();
    if (selection.GetType() != WriteSelection::SHAPES)
        return false;
    std::vector<Range> shapes = getFormattedShapes(scope.GetSession());
    // Of the selected shapes, only the one whose range starts where the focus range starts is
    // kept, so the others don't take the style.
    std::erase_if(shapes, [&](const Range& shape) {
        return shape.GetLow() != selection.GetFocusRange()->GetLow();
    });
    return formatShapes(scope, shapes,
                        [&](const ShapeFormats& shape) { setPictureStyle(shape, style); });
}

}  // namespace qro_write_ctrl
