/*
 * Renews the numbers of lists after their definitions have changed. For each story, the stretches
 * of the affected definitions are joined into one, whose paragraphs are registered anew and which
 * is reported to the layout. What lies between two affected lists is therefore done again too.
 */
#include "write/ctrl/numbering/ListChanges.h"

#include <algorithm>
#include <optional>

#include "write/ctrl/numbering/NumberingContext.h"
#include "write/ctrl/numbering/ParagraphNumberingHandler.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_ctrl {

namespace {

// A definition that follows a numbering style may take its levels from a changed one.
void addFollowers(const qro_write::NumberingManager& numbering, std::set<int>& definitions) {
    const auto& all = numbering.GetNumberingDefs();
    for (int index = 0; index < all.GetSize(); ++index) {
        if (all.Get(index)->HasNumberingStyleLink())
            definitions.insert(index);
    }
}

}  // namespace

void RecountLists(WriteDocumentSession& session, std::set<int> definitions) {
    const qro_write::Document& document = *session.GetDocument();
    addFollowers(document.GetNumberingManager(), definitions);
    session.GetDocumentView()->GetTabsCacheManager().Reset();
    for (const auto& [storyId, story] : document.GetStories()) {
        std::optional<TextStretch> changed;
        for (int definition : definitions) {
            // Has to be asked before Deregister, as FindStretch knows only registered paragraphs.
            const auto stretch = session.GetNumberingContext(storyId)->FindStretch(definition);
            if (stretch)
                changed = {std::min(changed ? changed->start : stretch->start, stretch->start),
                           std::max(changed ? changed->end : stretch->end, stretch->end)};
        }
        if (!changed)
            continue;
        ParagraphNumberingHandler handler(session);
        // A stretch ends behind its last character, and the handler gets the position of that
        // character. Stretches of 10 to 20 and 40 to 55 give 10 to 54 here, and 10 to 55 for the
        // layout.
        handler.Deregister(storyId, changed->start, changed->end - 1);
        handler.Register(storyId, changed->start, changed->end - 1);
        session.GetLayoutChanges().Add(storyId, changed->start, changed->end);
    }
}

}  // namespace qro_write_ctrl
