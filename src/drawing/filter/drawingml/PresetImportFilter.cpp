/*
 * Runs the preset handler over the session's file and turns its outcome into a result code.
 */
#include "drawing/filter/drawingml/PresetImportFilter.h"

#include "base/xml/XMLSource.h"
#include "ctrl/DocumentSession.h"
#include "ctrl/filter/IFilterListener.h"
#include "drawing/filter/drawingml/DrawingMLPresetContext.h"
#include "drawing/filter/drawingml/DrawingMLPresetHandler.h"

namespace qro_drawing_filter {

using qro_filter::IFilterListener;

int PresetImportFilter::Read(const qro_filter::ImportRequest&, const qro_filter::FilterProgress&) {
    const DrawingMLPresetContext context;
    qro_xml::XMLSource source(session_->GetFilePath().c_str());
    DrawingMLPresetHandler handler(source, context);
    const bool isRead = handler.Handle() && !handler.IsTruncated();
    // CloseOutputs comes first because && would skip it after a failed read; this way the outputs
    // are closed in both cases, and either failure gives BAD_CONTENT.
    return handler.CloseOutputs() && isRead ? IFilterListener::SUCCESS
                                            : IFilterListener::BAD_CONTENT;
}

}  // namespace qro_drawing_filter
