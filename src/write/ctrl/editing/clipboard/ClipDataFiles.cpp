#include "write/ctrl/editing/clipboard/ClipDataFiles.h"

#include <memory>
#include <mutex>
#include <string>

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
#include "write/ctrl/editing/clipboard/ClipFolder.h"
#include "write/ctrl/editing/clipboard/ClipReferences.h"
#include "write/ctrl/editing/clipboard/ContentPaste.h"
#include "write/ctrl/editing/clipboard/SubDocument.h"
#include "write/ctrl/render/BitmapBuilder.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/ctrl/styles/DocumentDefaults.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingContainer.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_ctrl {

using qro_drawing::encodePicture;
using qro_drawing::Image;
using qro_filter::IExportFilterFactory;
using qro_filter::IImportFilterFactory;

namespace {

// True also for a format without a filter, in which there is nothing to write.
bool writeFile(qro_ctrl::ActionContext& context, WriteDocumentSession& copied, int format,
               const std::string& path) {
    const std::unique_ptr<qro_filter::ExportFilter> filter(
        context.GetExportFilterFactory()->Create(format));
    if (!filter)
        return true;
    // The filter keeps the permissions of a file that it replaces.
    if (!qro_base::WritePrivateFile(path, {}))
        return false;
    copied.SetFilePath(path);
    filter->Init(&copied, new BitmapBuilder, path, nullptr);
    return filter->DoFilter();
}

bool writePicture(const Image& picture) {
    return qro_base::WritePrivateFile(getClipPicturePath(), {picture.GetData(), picture.GetSize()});
}

// The first of the selected shapes as it looks, or else the picture that it holds. True also when
// there is neither.
bool saveSelectedShape(WriteDocumentSession& session) {
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    const qro_write::Document& document = *session.GetDocument();
    const int storyId = session.GetSelection().GetFocusRange()->storyId;
    const qro_write::Story* story = document.GetStory(storyId);
    const WriteSelection::Ranges* ranges = session.GetSelection().GetRanges(storyId);
    const qro_write::ShapeNode* anchor =
        story && ranges ? GetShapeNode(*story, (*ranges->begin())->GetLow()) : nullptr;
    qro_drawing::Shape* shape =
        anchor ? GetDrawingContainer(document, storyId)->FindShape(anchor->GetShapeId()) : nullptr;
    if (!shape)
        return true;
    const std::unique_ptr<qro_graphics::Bitmap> bitmap(
        BitmapBuilder().CreateBitmap(session, shape, storyId, true));
    if (const auto drawn = bitmap ? encodePicture(*bitmap) : nullptr)
        return writePicture(*drawn);
    const auto& drawings = document.GetDrawingGroupContainer();
    const auto* format = qro_drawing::ShapeFormats(*shape, drawings.GetFormatManager())
                             .Get<qro_drawing::ImageFormat>();
    const Image* picture =
        format ? drawings.GetImageManager().GetImage(format->GetImageIndex()) : nullptr;
    return !picture || writePicture(*picture);
}

// All that was copied.
bool saveDocument(qro_ctrl::ActionContext& context, WriteDocumentSession& copied, bool hasCells) {
    qro_write::Document& document = *copied.GetDocument();
    closeLastParagraph(document);
    // Whoever pastes isn't asked for the password of the source.
    document.GetDocProperties().SetOpenPassword({});
    return writeFile(context, copied, IExportFilterFactory::DOCX, findClipDocumentPath(hasCells));
}

bool saveFiles(qro_ctrl::ActionContext& context, WriteDocumentSession& session) {
    const ClipContents& clip = *session.GetClipContents();
    const auto copied = makeSubDocument(session, clip);
    const bool isSaved =
        session.GetSelection().GetType() == WriteSelection::SHAPES
            ? saveSelectedShape(session)
            : writeFile(context, *copied, IExportFilterFactory::HTML, getClipPagePath()) &&
                  writeFile(context, *copied, IExportFilterFactory::TEXT, getClipTextPath());
    return isSaved && saveDocument(context, *copied, clip.GetType() == ClipContents::CELLS);
}

// Reads a page, or else the document that was saved beside it.
std::unique_ptr<ClipContents> readFile(qro_ctrl::ActionContext& context,
                                       WriteDocumentSession& session, const std::string& path,
                                       bool isPage) {
    constexpr int NO_ID = -1;
    if (!qro_base::isFileExists(path.c_str()))
        return nullptr;
    const std::unique_ptr<qro_filter::ImportFilter> filter(context.GetImportFilterFactory()->Create(
        path, isPage ? IImportFilterFactory::HTML : IImportFilterFactory::DOCX));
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
    if (!filter->DoFilter())
        return nullptr;
    // The host draws its charts beside this, and the copies need their pictures.
    reading.WaitForWorkers(WriteDocumentSession::CHART_IMAGES);
    settleReferences(reading, target);
    return makeClipContents(*document, target, !isPage);
}

}  // namespace

bool saveClipData(qro_ctrl::ActionContext& context, WriteDocumentSession& session) {
    const std::string folder = getClipFolderPath();
    if (folder.empty())
        return true;
    if (!qro_base::confirmFilePathExists(folder.c_str()))
        return false;
    setClipFilesAside();
    const bool isSaved = saveFiles(context, session);
    settleClipFiles(isSaved);
    return isSaved;
}

std::unique_ptr<ClipContents> readHTMLClipData(qro_ctrl::ActionContext& context,
                                               WriteDocumentSession& session) {
    const Range* place = session.GetSelection().GetFocusRange();
    const qro_write::Story* story =
        place ? session.GetDocument()->GetStory(place->storyId) : nullptr;
    if (getClipFolderPath().empty() || !story)
        return nullptr;
    // Headers, boxes and notes take the words of a page, but not all that a document has.
    for (const bool hasCells : {true, false}) {
        auto clip = readFile(context, session, findClipDocumentPath(hasCells), false);
        if (!clip || !canPaste(*clip, *story))
            continue;
        if (hasCells)
            clip->SetType(ClipContents::CELLS);
        return clip;
    }
    return readFile(context, session, getClipPagePath(), true);
}

}  // namespace qro_write_ctrl
