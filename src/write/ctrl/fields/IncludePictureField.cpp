/*
 * Loads the picture that the first argument names and gives it to the shape that stands right
 * behind the field's separator. The way leads from the anchor node to the shape, from there to its
 * image format, and at last to the image. Update answers 0 on every path, so a picture that can't
 * be read leaves the shape as it was and reports no error.
 */
#include "write/ctrl/fields/IncludePictureField.h"

#include <memory>

#include "base/characters/Utf8.h"
#include "drawing/model/DocumentFolder.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/ImageManager.h"
#include "drawing/model/Shape.h"
#include "write/ctrl/fields/FieldContext.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingContainer.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

uint16_t IncludePictureField::Update(FieldContext& context, const FieldArguments& arguments,
                                     const FieldSwitches&) {
    if (!context.GetStory() || !GetSeparatorNode() || arguments.empty())
        return 0;
    const qro_write::ShapeNode* anchor = GetShapeNode(*context.GetStory(), GetSeparatorPos() + 1);
    const qro_write::DrawingContainer* drawing =
        GetDrawingContainer(context.GetDocument(), context.storyId);
    qro_drawing::Shape* shape =
        anchor && drawing ? drawing->FindShape(anchor->GetShapeId()) : nullptr;
    if (!shape)
        return 0;
    qro_write::DrawingGroupContainer& drawings = context.GetDocument().GetDrawingGroupContainer();
    auto& formats = drawings.GetFormatManager().GetImageFormats();
    qro_drawing::ImageFormat format;
    // This is a copy, so setting the image below doesn't alter the registered format, which other
    // shapes may use.
    if (shape->GetImageFormatIndex() >= 0)
        format = *formats.Get(shape->GetImageFormatIndex());
    // A format with an image ends the work, which keeps later updates from reading the file again.
    if (format.GetImageIndex() >= 0)
        return 0;
    std::unique_ptr<qro_drawing::Image> picture =
        qro_drawing::DocumentFolder(context.GetSession().GetFilePath())
            .ReadPicture(qro_base::ToUtf8(arguments.front()));
    if (!picture)
        return 0;
    format.SetImageIndex(drawings.GetImageManager().AddImage(std::move(picture)));
    shape->SetImageFormatIndex(formats.Register(format));
    return 0;
}

}  // namespace qro_write_ctrl
