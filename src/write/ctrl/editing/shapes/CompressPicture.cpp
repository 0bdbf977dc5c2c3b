#include "write/ctrl/editing/shapes/CompressPicture.h"

#include <algorithm>
#include <map>

#include "base/Saturate.h"
#include "base/environment/Environment.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/ImageManager.h"
#include "drawing/model/PictureFiles.h"
#include "write/ctrl/editing/edits/ShapeEdit.h"
#include "write/ctrl/editing/shapes/ShapeTargets.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/drawing/DrawingGroupContainer.h"

namespace qro_write_ctrl {

using qro_drawing::decodePicture;
using qro_drawing::ImageFormat;
using qro_drawing::PixelSize;
using qro_drawing::redrawPicture;
using qro_drawing::Shape;

namespace {

std::vector<Shape*> findPictures(WriteDocumentSession& session, bool all) {
    const qro_write::Document& document = *session.GetDocument();
    std::vector<Shape*> pictures;
    const auto add = [&](Shape* shape) {
        const qro_drawing::AutoShape* autoShape = shape ? shape->AsAutoShape() : nullptr;
        if (autoShape && autoShape->GetShapeType() == qro_drawing::ShapeValue::PICTURE_FRAME)
            pictures.push_back(shape);
    };
    if (all) {
        const auto* drawing = GetDrawingContainer(document, session.GetSelection());
        for (const auto& [id, shape] : drawing->GetShapeMap())
            add(shape);
    } else if (session.GetSelection().GetType() == WriteSelection::SHAPES) {
        for (const Range& range : getTargetShapes(session))
            add(document.GetDrawingGroupContainer().FindShape(range.shapeId));
    }
    return pictures;
}

// Pictures that share a format, which will share the new one, too.
struct EqualPictures {
    std::vector<Shape*> shapes;
    // The largest size at which the view shows one of them, in pixels.
    float width = 0;
    float height = 0;
};

std::map<int, EqualPictures> groupByFormat(WriteDocumentSession& session,
                                           const std::vector<Shape*>& pictures) {
    constexpr float TWIPS_PER_INCH = 1440;
    WriteDocumentView& view = *session.GetDocumentView();
    const float scale = view.GetZoom() *
                        qro_base::Environment::GetInstance()->GetScreenResolution() /
                        TWIPS_PER_INCH;
    std::map<int, EqualPictures> groups;
    for (Shape* shape : pictures) {
        const qro_ctrl::AbstractLayout* layout = view.GetShapeLayouts().Find(shape);
        if (!layout || shape->GetImageFormatIndex() < 0)
            continue;
        EqualPictures& group = groups[shape->GetImageFormatIndex()];
        group.shapes.push_back(shape);
        group.width = std::max(group.width, layout->GetWidth() * scale);
        group.height = std::max(group.height, layout->GetHeight() * scale);
    }
    return groups;
}

bool isCropped(const ImageFormat& format) {
    const qro_graphics::Insets& crop = format.GetCrop();
    return crop.top > 0 || crop.left > 0 || crop.bottom > 0 || crop.right > 0;
}

// The new format of a picture; -1 for one that stays as it is.
int compress(qro_write::DrawingGroupContainer& drawings, int index, const EqualPictures& shown,
             bool removeCropped, bool reduceResolution) {
    constexpr float SMALLEST = 200;
    auto& formats = drawings.GetFormatManager().GetImageFormats();
    ImageFormat format = *formats.Get(index);
    const qro_drawing::Image* old = drawings.GetImageManager().GetImage(format.GetImageIndex());
    const std::unique_ptr<qro_graphics::Bitmap> picture = old ? decodePicture(*old) : nullptr;
    if (!picture)
        return -1;
    const bool isCut = removeCropped && isCropped(format);
    const auto width = static_cast<float>(picture->GetWidth());
    const auto height = static_cast<float>(picture->GetHeight());
    const bool isSmall = width < SMALLEST || (width <= shown.width && height <= shown.height);
    if (reduceResolution && !isCut && isSmall)
        return -1;
    const PixelSize size{
        qro_base::SaturateToInt(shown.width),
        qro_base::SaturateToInt(reduceResolution ? shown.width * height / width : shown.height)};
    std::unique_ptr<qro_drawing::Image> smaller =
        redrawPicture(*picture, size, isCut ? format.GetCrop() : qro_graphics::Insets());
    // A photograph may take more room as a PNG, although it has fewer pixels.
    if (!smaller || (!removeCropped && smaller->GetSize() >= old->GetSize()))
        return -1;
    format.SetImageIndex(drawings.GetImageManager().AddImage(std::move(smaller)));
    if (removeCropped)
        format.SetCrop({});
    return formats.Register(format);
}

}  // namespace

bool CompressPicture::Edit(EditScope& scope, bool removeCropped, bool reduceResolution, bool all) {
    WriteDocumentSession& session = scope.GetSession();
    const std::vector<Shape*> pictures = findPictures(session, all);
    for (const auto& [index, group] : groupByFormat(session, pictures)) {
        const int smaller = compress(session.GetDocument()->GetDrawingGroupContainer(), index,
                                     group, removeCropped, reduceResolution);
        for (const Shape* picture : group.shapes) {
            Range range = *session.GetSelection().GetFocusRange();
            range.shapeId = picture->GetShapeId();
            if (smaller >= 0)
                ChangeShape(session, range, &scope.GetEdit(),
                            [&](Shape& shape, qro_write::ShapeNode*) {
                                shape.SetImageFormatIndex(smaller);
                            });
        }
    }
    return !pictures.empty();
}

}  // namespace qro_write_ctrl
