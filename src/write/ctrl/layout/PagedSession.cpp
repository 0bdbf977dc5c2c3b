/*
 * Sets up the session's view and header and footer manager, and hands out one numbering context
 * per story, created on demand under a mutex.
 */
#include "write/ctrl/layout/PagedSession.h"

#include "write/ctrl/layout/pages/HeaderFooterInstanceManager.h"
#include "write/ctrl/numbering/NumberingContext.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

PagedSession::PagedSession(int documentId, const std::string& path, qro_common::Document* document,
                           qro_ctrl::NativeInterface& facade)
    : ModuleDocumentSession(documentId, path, document, facade),
      view_(GetLayoutTreeMutex()),
      headerFooterInstanceManager_(std::make_unique<HeaderFooterInstanceManager>()) {}

// Defined here, where the types that the unique_ptr members delete are complete.
PagedSession::~PagedSession() = default;

NumberingContext* PagedSession::GetNumberingContext(int storyId) {
    if (storyId < 0)
        storyId = GetDocument()->GetMainStory()->GetId();
    const std::lock_guard lock(numberingMutex_);
    // Indexing adds an empty entry for a new story, which is filled while the lock is still held,
    // so two threads can't both create it.
    std::unique_ptr<NumberingContext>& context = numberingContexts_[storyId];
    if (!context)
        context = std::make_unique<NumberingContext>(GetDocument()->GetNumberingManager());
    return context.get();
}

// Destroys the context, so a pointer obtained earlier for this story must no longer be used.
void PagedSession::RemoveNumberingContext(int storyId) {
    const std::lock_guard lock(numberingMutex_);
    numberingContexts_.erase(storyId);
}

}  // namespace qro_write_ctrl
