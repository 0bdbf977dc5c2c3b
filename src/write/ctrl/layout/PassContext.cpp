/*
 * Takes the document, view, body node and compatibility settings from the session once, when the
 * context of a pass is built, and fetches the view's and the document's own stores on request.
 */
#include "write/ctrl/layout/PassContext.h"

#include "common/renderer/CompatSpaceWidth.h"
#include "write/ctrl/layout/PagedSession.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/settings/CompatibilityProperties.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_ctrl {

// Members are initialised in the order of the header, so document_ is set before bodyNode_ and
// compatSettings_ are read through it.
PassContext::PassContext(PagedSession& session, Mode mode)
    : mode(mode),
      session_(session),
      document_(*session.GetDocument()),
      view_(*session.GetDocumentView()),
      bodyNode_(document_.GetMainStory()->GetRootNode()),
      compatSettings_(document_.GetDocProperties().GetCompatibilityProperties()) {
    if (compatSettings_ && compatSettings_->GetBalanceSingleByteDoubleByteWidth())
        compatSpaceWidth_ = std::make_unique<qro_renderer::CompatSpaceWidth>();
}

// Defined here, where CompatSpaceWidth is complete, as deleting it through unique_ptr requires.
PassContext::~PassContext() = default;

qro_write::FormatManager& PassContext::GetFormatManager() const {
    return document_.GetFormatManager();
}

qro_renderer::FontSizeStorage& PassContext::GetFontSizeStorage() const {
    return view_.GetFontSizeStorage();
}

ParagraphTabsCacheManager& PassContext::GetTabsCache() const {
    return view_.GetTabsCacheManager();
}

}  // namespace qro_write_ctrl
