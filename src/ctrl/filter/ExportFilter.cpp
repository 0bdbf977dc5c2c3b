#include "ctrl/filter/ExportFilter.h"

#include "ctrl/DocumentSession.h"

namespace qro_filter {

int ExportFilter::GetDocId() {
    return session_->GetDocumentId();
}

}  // namespace qro_filter
