#include "write/ctrl/editing/clipboard/ClipDataFiles.h"

#include <cstdio>
#include <memory>
#include <mutex>
#include <string>

#include "base/environment/Environment.h"
#include "base/io/File.h"
#include "base/io/WritePrivateFile.h"
#include "ctrl/actions/ActionContext.h"
#include "ctrl/filter/ExportFilter.h"
#include "ctrl/filter/IExportFilterFactory.h"
#include "ctrl/filter/IImportFilterFactory.h"
#include "ctrl/filter/ImportFilter.h"
#include "drawing/model/ImageManager.h"
#include "drawing/model/PictureFiles.h"
#include "drawing/model/ShapeFormats.h"
#include "write/ctrl/editing/clipboard/SubDocument.h"
#include "write/ctrl/render/BitmapBuilder.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/ctrl/styles/DocumentDefaults.h"
#include "write/model/drawing/DrawingContainer.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

using qro_drawing::encodePicture;
using qro_drawing::Image;
using qro_filter::IExportFilterFactory;

namespace {

constexpr char HTML_FILE[] = "clip_html.html";
constexpr char TEXT_FILE[] = "clip_text.txt";
constexpr char PICTURE_FILE[] = "clip_image.png";

// Ends in a slash; empty when the host has no clipboard folder.
std::string getClipFolderPath() {
    const std::string* clipboard = qro_base::Environment::GetInstance()->GetClipboardPath();
    return clipboard ? *clipboard + "clipData/" : "";
}

void removeClipDataFiles() {
    const std::string folder = getClipFolderPath();
    if (folder.empty())
        return;
    for (const char* name : {HTML_FILE, TEXT_FILE, PICTURE_FILE})
        std::remove((folder + name).c_str());
    // The HTML filter numbers the pictures that it writes beside its text.
    const auto removePicture = [&](int number) {
        const std::string name = "clip_html_html_image" + std::to_string(number) + ".png";
        return std::remove((folder + name).c_str()) == 0;
    };
    for (int number = 1; removePicture(number);)
        ++number;
}

// Writes nothing in a format without a filter.
void writeFile(qro_ctrl::ActionContext& context, WriteDocumentSession& copied, int format,
               const std::string& path) {
    const std::unique_ptr<qro_filter::ExportFilter> filter(
        context.GetExportFilterFactory()->Create(format));
    // The filter keeps the permissions of a file that it replaces.
    if (!filter || !qro_base::WritePrivateFile(path, {}))
        return;
    copied.SetFilePath(path);
    filter->Init(&copied, new BitmapBuilder, path, nullptr);
    if (!filter->DoFilter())
        std::remove(path.c_str());
}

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

void saveClipData(qro_ctrl::ActionContext& context, WriteDocumentSession& session) {
    removeClipDataFiles();
    const std::string folder = getClipFolderPath();
    if (folder.empty() || !qro_base::confirmFilePathExists(folder.c_str()))
        return;
    if (session.GetSelection().GetType() == WriteSelection::SHAPES) {
        const std::lock_guard lock(session.GetLayoutTreeMutex());
        saveSelectedShape(session, folder + PICTURE_FILE);
        return;
    }
    const auto copied = makeSubDocument(session, *session.GetClipContents());
    writeFile(context, *copied, IExportFilterFactory::HTML, folder + HTML_FILE);
    writeFile(context, *copied, IExportFilterFactory::TEXT, folder + TEXT_FILE);
}

std::unique_ptr<ClipContents> readHTMLClipData(qro_ctrl::ActionContext& context,
                                               WriteDocumentSession& session) {
    constexpr int NO_ID = -1;
    const std::string folder = getClipFolderPath();
    const std::string path = folder + HTML_FILE;
    if (folder.empty() || !qro_base::isFileExists(path.c_str()))
        return nullptr;
    const std::unique_ptr<qro_filter::ImportFilter> filter(
        context.GetImportFilterFactory()->Create(path, qro_filter::IImportFilterFactory::HTML));
    if (!filter)
        return nullptr;
    const qro_write::Document& target = *session.GetDocument();
    std::unique_lock lock(session.GetLayoutTreeMutex());
    auto* document = new qro_write::Document(target, true, false);
    lock.unlock();
    WriteDocumentSession reading(NO_ID, path, document, context.GetNativeInterface());
    reading.SetStoragePath(session.GetStoragePath());
    InitializeDocument(*document);
    filter->Init(&reading, nullptr, nullptr);
    return filter->DoFilter() ? makeClipContents(*document, target) : nullptr;
}

}  // namespace qro_write_ctrl
