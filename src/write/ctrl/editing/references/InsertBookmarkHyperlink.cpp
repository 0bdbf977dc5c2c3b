/*
 * Turns a bookmark's name into a link request and hands it on, either to change the selected link
 * or to place a new one. The bookmark has to be there before the request is made.
 */
#include "write/ctrl/editing/references/InsertBookmarkHyperlink.h"

#include "write/ctrl/editing/references/Bookmarks.h"
#include "write/ctrl/editing/references/HyperlinkPlacement.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

bool InsertBookmarkHyperlink::CanEdit(const WriteDocumentSession& session, bool /*keepText*/,
                                      const std::u16string& /*name*/,
                                      const std::u16string& /*text*/, bool /*updateExisting*/) {
    return session.GetSelection().GetType() == WriteSelection::TEXT;
}

bool InsertBookmarkHyperlink::Edit(EditScope& scope, bool keepText, const std::u16string& name,
                                   const std::u16string& text, bool updateExisting) {
    WriteDocumentSession& session = scope.GetSession();
    qro_write::Document& document = *session.GetDocument();
    // An unknown name fails before anything has changed. Only "_top" is made when it is missing,
    // as an empty range at position 0 of the main story.
    if (!findBookmark(document, name)) {
        if (name != u"_top")
            return false;
        insertBookmark(session, {document.GetMainStory()->GetId(), -1, -1, 0, 0, name},
                       &scope.GetEdit());
    }
    // Only the location is set, so the link points into this document.
    const HyperlinkRequest request = {{.location = name}, keepText, text};
    return updateExisting ? changeSelectedHyperlink(scope, request)
                          : placeHyperlink(scope, request);
}

}  // namespace qro_write_ctrl
