/*
 * Frames an import around the Read of a subclass: Init must come first, as DoFilter takes the
 * session, the listener and the request from it, reports the start, reads and reports the end.
 */
#include "ctrl/filter/ImportFilter.h"

#include "common/Params.h"
#include "ctrl/DocumentSession.h"
#include "ctrl/filter/FilterProgress.h"
#include "ctrl/filter/IFilterListener.h"

namespace qro_filter {

void ImportFilter::Init(DocumentSession* session, const qro_common::Params* params,
                        IFilterListener* listener) {
    constexpr size_t PASSWORD = 2;
    constexpr size_t ENCODING = 3;
    session_ = session;
    listener_ = listener;
    // Starting from an empty request matters when a filter is initialised again: a shorter
    // parameter list then leaves no old password or encoding behind.
    request_ = {};
    if (params && params->GetCount() > PASSWORD)
        request_.password = *params->GetString(PASSWORD);
    if (params && params->GetCount() > ENCODING)
        request_.encoding = *params->GetString(ENCODING);
}

bool ImportFilter::DoFilter() {
    const FilterProgress progress(*session_, listener_, IFilterListener::IMPORT);
    progress.Start(GetStepTotal());
    int status = Read(request_, progress);
    // Only a success becomes STOPPED; a read that failed keeps its own status.
    if (status == IFilterListener::SUCCESS && progress.IsStopRequested())
        status = IFilterListener::STOPPED;
    // The document may be closed at once.
    progress.End(status);
    return status == IFilterListener::SUCCESS;
}

int ImportFilter::GetDocId() {
    return session_->GetDocumentId();
}

}  // namespace qro_filter
