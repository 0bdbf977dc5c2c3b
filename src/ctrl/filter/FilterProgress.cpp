#include "ctrl/filter/FilterProgress.h"

#include "ctrl/DocumentSession.h"

namespace qro_filter {

void FilterProgress::Start(int stepTotal) const {
    if (listener_)
        listener_->OnFilterStarted(session_.GetDocumentType(), session_.GetDocumentId(), stepTotal,
                                   kind_);
}

bool FilterProgress::Step(int step) const {
    if (IsStopRequested())
        return false;
    if (listener_)
        listener_->OnFiltering(session_.GetDocumentType(), session_.GetDocumentId(), step, kind_);
    return true;
}

void FilterProgress::End(int status) const {
    if (listener_)
        listener_->OnFilterEnded(session_.GetDocumentType(), session_.GetDocumentId(), kind_,
                                 status);
}

bool FilterProgress::IsStopRequested() const {
    return session_.IsStopRequested();
}

}  // namespace qro_filter
