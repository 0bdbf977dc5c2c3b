/*
 * Makes pictures smaller by removing their cropped parts, by redrawing them at the size in which
 * they are shown, or both. Edit collects the picture shapes, and groupByFormat gathers those with
 * the same image format, so that each image is worked on once. compress then registers a new
 * format for the group, and ChangeShape points each shape to it. Pictures that would gain nothing
 * keep their format.
 */
#include "write/ctrl/editing/shapes/CompressPicture.h"

#include <algorithm>
#include <cmath>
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

using qro_drawing::cropPicture;
using qro_drawing::decodePicture;
using qro_drawing::Image;
using qro_drawing::ImageFormat;
using qro_drawing::PixelSize;
using qro_drawing::redrawPicture;
using qro_drawing::Shape;
using qro_graphics::Bitmap;
using qro_graphics::Insets;

namespace {

// With all set, this covers the drawing container that belongs to the selection; otherwise only
// selected shapes count, and a selection of text yields nothing. Null pointers and shapes other
// than picture frames are dropped.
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

// At a resolution of 96, a layout 1440 twips wide counts as 96 pixels at zoom 1 or less, and as
// 192 at zoom 2.
std::map<int, EqualPictures> groupByFormat(WriteDocumentSession& session,
                                           const std::vector<Shape*>& pictures, bool onlyShown) {
    constexpr float TWIPS_PER_INCH = 1440;
    WriteDocumentView& view = *session.GetDocumentView();
    // Whoever has made the pages small will look closer again.
    const float scale = std::max(view.GetZoom(), 1.0f) *
                        qro_base::Environment::GetInstance()->GetScreenResolution() /
                        TWIPS_PER_INCH;
    std::map<int, EqualPictures> groups;
    for (Shape* shape : pictures) {
        const qro_ctrl::AbstractLayout* layout = view.GetShapeLayouts().Find(shape);
        // A shape without a layout has no known size, so it is left out when the resolution shall
        // be reduced. It then keeps the old format even if others that share it get a new one. For
        // mere cutting the size doesn't matter.
        if (shape->GetImageFormatIndex() < 0 || (onlyShown && !layout))
            continue;
        EqualPictures& group = groups[shape->GetImageFormatIndex()];
        group.shapes.push_back(shape);
        if (layout) {
            // Width and height are compared separately and may come from different shapes.
            group.width = std::max(group.width, layout->GetWidth() * scale);
            group.height = std::max(group.height, layout->GetHeight() * scale);
        }
    }
    return groups;
}

// What is cut away. A side below 0 is a margin around the picture.
Insets getCut(const Insets& crop) {
    // The sides are fractions of the picture: a crop of 0.2 on the left and -0.1 on the right cuts
    // 0.2 on the left and nothing on the right.
    return {std::max(0.0f, crop.top), std::max(0.0f, crop.left), std::max(0.0f, crop.bottom),
            std::max(0.0f, crop.right)};
}

// The margins stay, as fractions of what is left of the picture.
Insets getMargins(const Insets& crop, const Insets& cut) {
    // After that cut 0.8 of the width is left, so the right margin of -0.1 becomes -0.125 and
    // keeps its real size.
    const float width = 1 - cut.left - cut.right;
    const float height = 1 - cut.top - cut.bottom;
    return {std::min(0.0f, crop.top) / height, std::min(0.0f, crop.left) / width,
            std::min(0.0f, crop.bottom) / height, std::min(0.0f, crop.right) / width};
}

// As large as it is shown. Null for one that would gain nothing.
std::unique_ptr<Image> reduce(const Bitmap& picture, const Insets& cut, const EqualPictures& shown,
                              size_t oldSize) {
    constexpr float SMALLEST = 200;
    const auto width = static_cast<float>(picture.GetWidth());
    const auto height = static_cast<float>(picture.GetHeight());
    const bool isCut = cut != Insets();
    // An uncut picture is left alone if it is narrower than 200 pixels or no larger than shown in
    // both directions. A cut one goes on in any case, since its cropped parts have to disappear.
    if (!isCut && (width < SMALLEST || (width <= shown.width && height <= shown.height)))
        return nullptr;
    // The height follows from the picture's own proportions: 2000 by 1000 pixels, uncut and shown
    // 400 wide, become 400 by 200.
    std::unique_ptr<Image> smaller =
        redrawPicture(picture,
                      {qro_base::SaturateToInt(shown.width),
                       qro_base::SaturateToInt(shown.width * height / width)},
                      cut);
    // A photograph may take more room as a PNG, although it has fewer pixels.
    return smaller && (isCut || smaller->GetSize() < oldSize) ? std::move(smaller) : nullptr;
}

// The new format of a picture; -1 for one that stays as it is.
int compress(qro_write::DrawingGroupContainer& drawings, int index, const EqualPictures& shown,
             bool removeCropped, bool reduceResolution) {
    auto& formats = drawings.GetFormatManager().GetImageFormats();
    // A copy, because shapes that are not in this group may still use the registered format.
    ImageFormat format = *formats.Get(index);
    const Insets cut = removeCropped ? getCut(format.GetCrop()) : Insets();
    const bool isCut = cut != Insets();
    const Image* old = drawings.GetImageManager().GetImage(format.GetImageIndex());
    // Decoding is left out when there is nothing to cut or reduce. A missing image and one that
    // can't be decoded both end in -1.
    const std::unique_ptr<Bitmap> picture =
        old && (isCut || reduceResolution) ? decodePicture(*old) : nullptr;
    if (!picture)
        return -1;
    // cropPicture is reached only with something to cut, as the picture would not have been
    // decoded otherwise.
    std::unique_ptr<Image> smaller = reduceResolution ? reduce(*picture, cut, shown, old->GetSize())
                                                      : cropPicture(*picture, cut, old->GetKind());
    if (!smaller)
        return -1;
    format.SetImageIndex(drawings.GetImageManager().AddImage(std::move(smaller)));
    // The new image no longer contains the cut parts; with the old crop, it would be cropped a
    // second time. Without a cut the crop stays, as fractions hold at any resolution.
    if (isCut)
        format.SetCrop(getMargins(format.GetCrop(), cut));
    return formats.Register(format);
}

}  // namespace

bool CompressPicture::Edit(EditScope& scope, bool removeCropped, bool reduceResolution, bool all) {
    WriteDocumentSession& session = scope.GetSession();
    const std::vector<Shape*> pictures = findPictures(session, all);
    // Reducing the resolution needs a shown size, so the same flag restricts the groups to
    // pictures with a layout.
    for (const auto& [index, group] : groupByFormat(session, pictures, reduceResolution)) {
        const int smaller = compress(session.GetDocument()->GetDrawingGroupContainer(), index,
                                     group, removeCropped, reduceResolution);
        for (const Shape* picture : group.shapes) {
            // Taken from the focus for its story; the id of the picture then replaces the one in
            // it.
            Range range = *session.GetSelection().GetFocusRange();
            range.shapeId = picture->GetShapeId();
            if (smaller >= 0)
                ChangeShape(session, range, &scope.GetEdit(),
                            [&](Shape& shape, qro_write::ShapeNode*) {
                                shape.SetImageFormatIndex(smaller);
                            });
        }
    }
    // Reports success as soon as there were pictures, even if none of them could be made smaller.
    return !pictures.empty();
}

}  // namespace qro_write_ctrl
