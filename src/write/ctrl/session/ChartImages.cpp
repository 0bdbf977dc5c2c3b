/*
 * Gets pictures of charts from the host and makes them the images of their shapes. loadChartImage
 * goes through the charts of an import, has ChartManager read them one by one and calls
 * updateChartImage, which has the picture drawn, stores it in the document and drops the cached
 * drawing. Two mutexes take turns: the ChartManager's while the host works, and that of the layout
 * tree while shapes are looked up or changed. The code here doesn't hold both at once, so a shape
 * is looked up again after the host's work.
 */
#include "write/ctrl/session/ChartImages.h"

#include <memory>
#include <mutex>

#include "ctrl/NativeInterface.h"
#include "ctrl/actions/ActionEvent.h"
#include "ctrl/actions/EventCodes.h"
#include "drawing/ctrl/ChartManager.h"
#include "drawing/ctrl/render/EffectDrawing.h"
#include "drawing/model/ChartImporter.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/ImageManager.h"
#include "drawing/model/Shape.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/drawing/DrawingContainer.h"
#include "write/model/drawing/DrawingGroupContainer.h"

namespace qro_write_ctrl {

using qro_ctrl::EventCode;
using qro_drawing_ctrl::ChartManager;
using qro_drawing_ctrl::DrawingCacheManager;
using qro_drawing_filter::ChartImporter;

namespace {

void notify(WriteDocumentSession& session, unsigned int code) {
    qro_ctrl::ActionEvent event(code, session.GetDocumentType(), session.GetDocumentId());
    session.GetNativeInterface().OnActionEnded(event);
}

// The shape may be changed or deleted while the host draws, but not while this mutex is held.
qro_drawing::Shape* findChart(WriteDocumentSession& session, int shapeId,
                              const std::lock_guard<std::recursive_mutex>&) {
    // The guard isn't read; a caller has to have one to call this at all.
    return session.GetDocument()->GetDrawingGroupContainer().FindShape(shapeId);
}

std::unique_ptr<qro_drawing::Image> drawChart(WriteDocumentSession& session, int shapeId) {
    constexpr float LARGEST = qro_drawing_ctrl::EffectDrawing::MAX_DRAWING_SIZE;
    ChartManager* const charts = ChartManager::instance;
    qro_drawing::ShapeBounds bounds;
    {
        const std::lock_guard lock(session.GetLayoutTreeMutex());
        if (const qro_drawing::Shape* chart = findChart(session, shapeId, lock))
            bounds = chart->GetBounds();
    }
    const float area = bounds.width * bounds.height;
    // LARGEST bounds the area, not the sides: a chart twice LARGEST wide passes when it is at most
    // half as high. Written with a negation, the test also turns down an area that isn't a number.
    if (!charts || !(area > 0 && area <= LARGEST * LARGEST))
        return nullptr;
    const std::lock_guard lock(charts->GetMutex());
    return std::unique_ptr<qro_drawing::Image>(
        charts->MakeByteArrayOfChartImage(&session, shapeId, bounds.width, bounds.height));
}

}  // namespace

void loadChartImage(WriteDocumentSession& session) {
    notify(session, EventCode::CHART_IMAGES_STARTED);
    const auto* importer =
        static_cast<const ChartImporter*>(session.GetData(ChartImporter::SESSION_DATA));
    ChartManager* const charts = ChartManager::instance;
    for (const qro_drawing_filter::ChartImportInfo& info : importer->charts) {
        if (session.IsClosing())
            break;
        {
            // Ends before updateChartImage, which takes this mutex again to draw.
            const std::lock_guard lock(charts->GetMutex());
            charts->ImportChart(session.GetActualPath(), info.partPath, {}, info.shapeId,
                                session.GetDocumentId());
        }
        if (!updateChartImage(session, info.shapeId))
            continue;
        const std::lock_guard lock(session.GetLayoutTreeMutex());
        session.GetDrawingCacheRequester().ValidateCache(findChart(session, info.shapeId, lock));
        session.GetDrawingCacheRequester().RequestCache(-1, -1);
    }
    // The importer points to this data, so it has to outlast the loop. After an early break it is
    // deleted as well, and the end is still announced.
    session.DeleteData(ChartImporter::SESSION_DATA);
    notify(session, EventCode::CHART_IMAGES_ENDED);
}

bool updateChartImage(WriteDocumentSession& session, int shapeId) {
    std::unique_ptr<qro_drawing::Image> picture = drawChart(session, shapeId);
    if (!picture)
        return false;
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    // If the chart was deleted meanwhile, the picture goes with its unique_ptr and the document
    // stays as it was.
    qro_drawing::Shape* chart = findChart(session, shapeId, lock);
    if (!chart)
        return false;
    qro_write::DrawingGroupContainer& container = session.GetDocument()->GetDrawingGroupContainer();
    qro_drawing::ImageFormat format;
    format.SetImageIndex(container.GetImageManager().AddImage(std::move(picture)));
    chart->SetImageFormatIndex(container.GetFormatManager().GetImageFormats().Register(format));
    // The shape has the new index now, but a drawing made from the old image may still be cached.
    session.GetDocumentView()->GetDrawingCacheManager().Invalidate(
        shapeId, DrawingCacheManager::IMAGE, false);
    return true;
}

}  // namespace qro_write_ctrl
