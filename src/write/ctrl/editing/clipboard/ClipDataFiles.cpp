#include "write/ctrl/editing/clipboard/ClipDataFiles.h"

#include <cstdio>
#include <memory>
#include <string>

#include "base/characters/Utf8.h"
#include "base/environment/Environment.h"
#include "base/io/File.h"
#include "base/io/WritePrivateFile.h"
#include "drawing/model/ImageManager.h"
#include "drawing/model/ShapeFormats.h"
#include "write/ctrl/editing/shapes/PictureFiles.h"
#include "write/ctrl/queries/TextQueries.h"
#include "write/ctrl/render/BitmapBuilder.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/drawing/DrawingContainer.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

using qro_drawing::Image;

namespace {

void writePicture(const std::string& path, const Image& picture) {
    qro_base::WritePrivateFile(path, {picture.GetData(), picture.GetSize()});
}

// The first of the selected shapes as it looks, or else the picture that it holds.
void saveSelectedShape(WriteDocumentSession& session, const std::string& path) {
    const qro_write::Document& document = *session.GetDocument();
    const int storyId = session.GetSelection().GetFocusRange()->storyId;
    const qro_write::Story* story = document.GetStory(storyId);
    const WriteSelection::Ranges* ranges = session.GetSelection().GetRanges(storyId);
    const qro_write::ShapeNode* anchor =
        story && ranges ? GetShapeNode(*story, (*ranges->begin())->GetLow()) : nullptr;
    qro_drawing::Shape* shape =
        anchor ? GetDrawingContainer(document, storyId)->FindShape(anchor->GetShapeId()) : nullptr;
    if (!shape)
        return;
    const std::unique_ptr<qro_graphics::Bitmap> bitmap(
        BitmapBuilder().CreateBitmap(session, shape, storyId, true));
    if (const auto drawn = bitmap ? encodePicture(*bitmap) : nullptr) {
        writePicture(path, *drawn);
        return;
    }
    const auto& drawings = document.GetDrawingGroupContainer();
    const auto* format = qro_drawing::ShapeFormats(*shape, drawings.GetFormatManager())
                             .Get<qro_drawing::ImageFormat>();
    const Image* picture =
        format ? drawings.GetImageManager().GetImage(format->GetImageIndex()) : nullptr;
    if (picture)
        writePicture(path, *picture);
}

}  // namespace

void saveClipData(WriteDocumentSession& session) {
    const std::string* clipboard = qro_base::Environment::GetInstance()->GetClipboardPath();
    if (!clipboard)
        return;
    const std::string folder = *clipboard + "clipData";
    const std::string textPath = folder + "/clip_text.txt";
    const std::string picturePath = folder + "/clip_image.png";
    std::remove(textPath.c_str());
    std::remove(picturePath.c_str());
    if (!qro_base::confirmFilePathExists(folder.c_str()))
        return;
    if (session.GetSelection().GetType() == WriteSelection::SHAPES)
        saveSelectedShape(session, picturePath);
    else
        qro_base::WritePrivateFile(textPath, qro_base::ToUtf8(getSelectedText(session)));
}

}  // namespace qro_write_ctrl
