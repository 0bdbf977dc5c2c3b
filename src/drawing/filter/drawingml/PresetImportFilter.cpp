#include "drawing/filter/drawingml/PresetImportFilter.h"

#include "base/xml/XMLSource.h"
#include "ctrl/DocumentSession.h"
#include "ctrl/filter/IFilterListener.h"
#include "drawing/filter/drawingml/DrawingMLPresetContext.h"
#include "drawing/filter/drawingml/DrawingMLPresetHandler.h"

namespace qro_drawing_filter {

using qro_filter::IFilterListener;

void PresetImportFilter::Init(qro_filter::DocumentSession* session, qro_common::Params*,
                              IFilterListener* listener) {
    session_ = session;
    listener_ = listener;
}

bool PresetImportFilter::DoFilter() {
    constexpr int MODULE_TYPE = 0;
    const int documentId = session_->GetDocumentId();
    if (listener_)
        listener_->OnFilterStarted(MODULE_TYPE, documentId, GetStepTotal(),
                                   IFilterListener::IMPORT);
    const bool isComplete = WriteSourceCode();
    if (listener_)
        listener_->OnFilterEnded(
            MODULE_TYPE, documentId, IFilterListener::IMPORT,
            isComplete ? IFilterListener::SUCCESS : IFilterListener::BAD_CONTENT);
    return isComplete;
}

bool PresetImportFilter::WriteSourceCode() {
    const DrawingMLPresetContext context;
    qro_xml::XMLSource source(session_->GetFilePath().c_str());
    DrawingMLPresetHandler handler(source, context);
    const bool isRead = handler.Handle() && !handler.IsTruncated();
    return handler.CloseOutputs() && isRead;
}

}  // namespace qro_drawing_filter
