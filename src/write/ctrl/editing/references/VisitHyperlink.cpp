#include "write/ctrl/editing/references/VisitHyperlink.h"

#include <mutex>

#include "write/ctrl/editing/references/Hyperlinks.h"
#include "write/ctrl/queries/HyperlinkQueries.h"
#include "write/ctrl/queries/SelectionQueries.h"
#include "write/ctrl/session/EditLock.h"
#include "write/ctrl/session/Relayout.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"

namespace qro_write_ctrl {

namespace {

// Null without a link, or when that shows nothing.
const qro_write::Field* findLink(WriteDocumentSession& session) {
    const qro_write::Story* story = getFocusStory(session);
    if (!story)
        return nullptr;
    Range start = *session.GetSelection().GetFocusRange();
    start.start = start.end = start.GetLow();
    const auto links = findHyperlinks(*story, start);
    return !links.empty() && links.front()->GetSeparatorNode() ? links.front() : nullptr;
}

}  // namespace

void visitHyperlink(WriteDocumentSession& session) {
    const int style = getFollowedHyperlinkStyleIndex(session.GetDocument()->GetStyleManager());
    {
        const std::lock_guard pages(session.GetLayoutTreeMutex());
        // Without the style a followed link would look like plain text.
        if (style < 0 || !findLink(session) || !EditLock::CanTake(session))
            return;
    }
    EditLock lock(session);
    if (const qro_write::Field* link = findLink(session))
        applyHyperlinkStyleAtResultRange(session, getFocusStory(session)->GetId(),
                                         link->GetSeparatorPos() + 1, link->GetEndPos(), style,
                                         nullptr);
    RelayoutOptions options;
    options.moveCaret = false;
    Relayout2(lock, session.GetActionListeners(), nullptr, options);
}

}  // namespace qro_write_ctrl
