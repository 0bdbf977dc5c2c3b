/*
 * Stores pages as serialized SkPicture recordings instead of pixels. SaveAsPicturePage draws one
 * page at the size the caller gives, SaveAsPicture goes through the document and uses the paper
 * bounds of each page. Both take a session lease and hold the layout tree mutex while they check
 * the page number and call writePage, which records, serializes and replaces the file.
 */
#include "platform/graphics/WritePictureUtil.h"

#include <algorithm>
#include <mutex>

#include "base/Saturate.h"
#include "base/io/OutputStream.h"
#include "base/io/ReplaceFile.h"
#include "common/renderer/Stroke.h"
#include "ctrl/NativeInterface.h"
#include "ctrl/actions/ActionContext.h"
#include "fonts/FontManager.h"
#include "platform/graphics/SkiaCanvas.h"
#include "platform/graphics/WritePDFExport.h"
#include "platform/standin/skia/SkPicture.h"
#include "platform/standin/skia/SkStream.h"
#include "write/ctrl/session/MissingPages.h"
#include "write/ctrl/session/WriteNativeInterface.h"

namespace qro_ni {

namespace {

using qro_write_ctrl::WriteNativeInterface;
using qro_write_ctrl::WriteSessionLease;

constexpr int MODULE_TYPE = 0;

// Empty unless the document has pages.
WriteSessionLease getSession(qro_ctrl::NativeInterface& interface, int docId) {
    qro_ctrl::ActionContext* context = interface.GetActionContext(MODULE_TYPE);
    if (!context)
        return {};
    WriteSessionLease session(context->Acquire(docId));
    if (!session || !session->GetDocumentView()->GetPageFlowLayout())
        return {};
    return session;
}

bool writePage(WriteNativeInterface& facade, int docId, int page, float width, float height,
               const std::string& path) {
    constexpr int OUTPUT_MODE = 2;
    SkPicture picture;
    // Sizes beyond the range of int are saturated and negative ones become 0; DrawPage still gets
    // the floats as they came.
    SkCanvas* recorder = picture.beginRecording(std::max(qro_base::SaturateToInt(width), 0),
                                                std::max(qro_base::SaturateToInt(height), 0));
    {
        // The block ends the canvas before endRecording, since the recorder it draws on belongs to
        // the picture. Stroke and attribute are declared before the canvas, so they outlive it.
        qro_renderer::Stroke stroke;
        SkiaAttribute attribute;
        attribute.SetStroke(&stroke);
        SkiaCanvas canvas(*qro_common::FontManager::instance, true);
        canvas.SetSkCanvas(recorder);
        canvas.SetAttribute(&attribute);
        facade.DrawPage(docId, canvas, page, OUTPUT_MODE, width, height);
    }
    picture.endRecording();
    SkDynamicMemoryWStream data;
    // Serialized into memory first, so the file isn't touched when that fails.
    return picture.serialize(&data) &&
           qro_base::ReplaceFile(path, [&](qro_base::OutputStream& out) {
               return out.Write(reinterpret_cast<const char*>(data.getData()), data.getSize());
           });
}

}  // namespace

bool WritePictureUtil::SaveAsPicturePage(qro_ctrl::NativeInterface& interface, int docId,
                                         const std::string& path, unsigned int page, float width,
                                         float height) {
    const WriteSessionLease session = getSession(interface, docId);
    // Put this way, the test also turns away NaN, which compares false with everything.
    if (!session || !(width > 0 && height > 0))
        return false;
    // Declared after the lease, so the mutex is released before the session is given up.
    const std::lock_guard lock(session->GetLayoutTreeMutex());
    // A negative number converted to unsigned becomes huge and fails here too. What passes fits
    // the int cast below.
    if (page >= static_cast<unsigned int>(session->GetDocumentView()->GetPageCount()))
        return false;
    auto& facade =
        static_cast<WriteNativeInterface&>(*interface.GetModuleNativeInterface(MODULE_TYPE));
    return writePage(facade, docId, static_cast<int>(page), width, height, path);
}

bool WritePictureUtil::SaveAsPicture(qro_ctrl::NativeInterface& interface, int docId,
                                     const std::string& folder) {
    const WriteSessionLease session = getSession(interface, docId);
    // A stop request or a failed layout ends the call before the first file is written.
    if (!session || !qro_write_ctrl::layOutMissingPages(
                        *session, [&session] { return session->IsStopRequested(); }))
        return false;
    auto& facade =
        static_cast<WriteNativeInterface&>(*interface.GetModuleNativeInterface(MODULE_TYPE));
    for (int page = 0;; ++page) {
        // Taken anew for each page, so others can get at the tree in between. The count may change
        // meanwhile and is read again each time.
        const std::lock_guard lock(session->GetLayoutTreeMutex());
        if (page >= session->GetDocumentView()->GetPageCount())
            return true;
        const qro_graphics::Rect bounds = GetPaperBounds(facade, docId, page);
        const std::string path = folder + "page_" + std::to_string(page) + ".skia";
        // The files of earlier pages stay when a later page fails.
        if (!writePage(facade, docId, page, bounds.width, bounds.height, path))
            return false;
    }
}

}  // namespace qro_ni
