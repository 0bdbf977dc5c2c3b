/*
 * Puts a picture into the headers as a watermark, or changes the look of those already there. With
 * keepPicture, Edit leaves the work to changeLook, which visits the headers and resizes each
 * watermark whose picture it can measure. Otherwise it loads the file, removes the old watermarks
 * and inserts a new shape section by section. Look holds the scale and washout for both ways, so
 * that a picture comes out the same whichever is taken.
 */
#include "write/ctrl/editing/shapes/InsertPictureWaterMark.h"

#include <algorithm>

#include "base/environment/Environment.h"
#include "drawing/model/ImageManager.h"
#include "drawing/model/PictureFiles.h"
#include "drawing/model/ShapeFormats.h"
#include "write/ctrl/editing/edits/ShapeEdit.h"
#include "write/ctrl/editing/shapes/ShapeSelection.h"
#include "write/ctrl/editing/shapes/WaterMarkEditing.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/story/WaterMarks.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteShapeBounds.h"

namespace qro_write_ctrl {

using qro_drawing::getPictureSize;
using qro_drawing::ImageFormat;
using qro_drawing::PixelSize;
using qro_drawing::readPictureFile;
using qro_drawing::Shape;
using qro_drawing::ShapeFormats;

namespace {

// The space between the margins, less the gutter, of the page at the selection. A negative page
// index falls back to the first page; without a page the width is 0.
float getTextWidth(WriteDocumentSession& session) {
    const PageLayout* page = session.GetDocumentView()->GetPageFlowLayout()->GetPage(
        std::max(session.GetSelection().GetAdjacentPageIndex(), 0));
    return page ? page->GetWidth() - page->GetLeftMargin() - page->GetRightMargin() -
                      page->GetGutter()
                : 0;
}

// How a picture looks as a watermark.
class Look {
public:
    Look(WriteDocumentSession& session, int scale, bool washout)
        : pools_(session.GetDocument()->GetDrawingGroupContainer().GetFormatManager()),
          textWidth_(getTextWidth(session)),
          scale_(static_cast<float>(scale)),
          washout_(washout) {}

    void Apply(const PixelSize& picture, Shape& shape) const {
        constexpr float TWIPS_PER_INCH = 1440;
        const float twipsPerPixel =
            TWIPS_PER_INCH / qro_base::Environment::GetInstance()->GetScreenResolution();
        const auto pixelWidth = static_cast<float>(picture.width);
        // At 100 percent and 96 pixels per inch, a picture of 480 by 240 pixels becomes 480 * 15 =
        // 7200 twips wide, and the next line makes it 3600 high, which keeps its proportions.
        const float width = scale_ == 0 ? textWidth_ : pixelWidth * scale_ / 100 * twipsPerPixel;
        shape.SetSize(width, width / pixelWidth * static_cast<float>(picture.height));
        ShapeFormats(shape, pools_).Modify<ImageFormat>([&](ImageFormat& format) {
            // NONE is set explicitly, because changeLook also comes here with pictures that were
            // washed out before.
            format.SetEffectKind(washout_ ? ImageFormat::LUMINANCE : ImageFormat::NONE);
            if (washout_) {
                // More brightness and less contrast make the picture pale.
                format.SetLuminanceBrightness(0.7f);
                format.SetLuminanceContrast(-0.7f);
            }
        });
    }

private:
    const qro_drawing::FormatManager& pools_;
    const float textWidth_;
    const float scale_;
    const bool washout_;
};

// Of the pictures that are there.
bool changeLook(EditScope& scope, const Look& look) {
    WriteDocumentSession& session = scope.GetSession();
    const qro_write::Document& document = *session.GetDocument();
    const auto& drawings = document.GetDrawingGroupContainer();
    const WaterMarkEditing waterMarks(scope);
    bool isChanged = false;
    // Each step may come up empty: a header without a watermark, a watermark without an image
    // format, an image that isn't there or has no known size. Such headers are skipped and the
    // rest still get the new look.
    for (const int storyId : waterMarks.GetHeaders()) {
        const qro_write::ShapeNode* anchor = findWaterMark(document, storyId);
        Shape* shape = anchor ? getAnchoredShape(document, *anchor) : nullptr;
        const ImageFormat* format =
            shape ? ShapeFormats(*shape, drawings.GetFormatManager()).Get<ImageFormat>() : nullptr;
        const qro_drawing::Image* picture =
            format ? drawings.GetImageManager().GetImage(format->GetImageIndex()) : nullptr;
        // Measured from the image and not from the shape, so that scales don't pile up: choosing
        // 50 percent twice still gives 50 percent of the picture.
        const std::optional<PixelSize> size = picture ? getPictureSize(*picture) : std::nullopt;
        if (!size)
            continue;
        isChanged |= ChangeShape(
            session, getShapeRange(document, *anchor), &scope.GetEdit(),
            [&](Shape& changed, qro_write::ShapeNode*) {
                look.Apply(*size, changed);
                // The frame keeps bounds of its own, which have to follow the size that Look has
                // just set.
                if (auto* frame =
                        static_cast<qro_write::WriteShapeBounds*>(changed.GetClientBounds()))
                    frame->SetBounds({0, 0, changed.GetBounds().width, changed.GetBounds().height});
            });
    }
    return isChanged;
}

}  // namespace

bool InsertPictureWaterMark::CanEdit(const WriteDocumentSession& /*session*/, int scale,
                                     bool /*washout*/, bool keepPicture,
                                     std::optional<std::string> path) {
    // Edit uses the path without asking again when the picture isn't kept, so it must be there. A
    // scale of 0 is valid and means the text width.
    return scale >= 0 && (keepPicture || path);
}

bool InsertPictureWaterMark::Edit(EditScope& scope, int scale, bool washout, bool keepPicture,
                                  std::optional<std::string> path) {
    WriteDocumentSession& session = scope.GetSession();
    const Look look(session, scale, washout);
    if (keepPicture)
        return changeLook(scope, look);

    std::unique_ptr<qro_drawing::Image> picture = readPictureFile(*path);
    // The file is read before the old watermarks are removed, so a failure here leaves them in
    // place.
    if (!picture)
        return false;
    const PixelSize size = *getPictureSize(*picture);
    auto& drawings = session.GetDocument()->GetDrawingGroupContainer();
    ImageFormat format;
    // The image is stored once; the shapes of all sections refer to it by this index.
    format.SetImageIndex(drawings.GetImageManager().AddImage(std::move(picture)));

    // A maker instead of a finished shape, since each header needs a shape of its own.
    const auto makeShape = [&] {
        auto shape = std::make_unique<qro_drawing::AutoShape>(
            qro_drawing::ShapeValue::PICTURE_FRAME, true, false);
        ShapeFormats(*shape, drawings.GetFormatManager()).Set(format);
        look.Apply(size, *shape);
        return shape;
    };
    WaterMarkEditing waterMarks(scope);
    // Removing counts as a change by itself, even if no section takes a new shape. The |= below
    // doesn't cut the loop short, so later sections are still handled after the first success.
    bool isChanged = waterMarks.RemoveAll();
    for (int section = 0; section < waterMarks.GetSectionCount(); ++section)
        isChanged |= waterMarks.InsertInSection(section, makeShape);
    return isChanged;
}

}  // namespace qro_write_ctrl
