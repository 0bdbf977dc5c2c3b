#include "ctrl/filter/ExportFilter.h"

#include "ctrl/DocumentSession.h"

namespace qro_filter {

void ExportFilter::Init(DocumentSession* session, IBitmapBuilder* bitmapBuilder, std::string path,
                        IFilterListener* listener) {
    session_ = session;
    bitmapBuilder_.reset(bitmapBuilder);
    path_ = std::move(path);
    listener_ = listener;
}

int ExportFilter::GetDocId() {
    return session_->GetDocumentId();
}

}  // namespace qro_filter
