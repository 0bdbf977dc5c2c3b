#include "ctrl/filter/ImportFilter.h"

#include "ctrl/DocumentSession.h"

namespace qro_filter {

int ImportFilter::GetDocId() {
    return session_->GetDocumentId();
}

}  // namespace qro_filter
