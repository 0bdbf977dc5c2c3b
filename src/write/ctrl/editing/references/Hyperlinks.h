#pragma once

namespace qro_ctrl {
class CompoundEdit;
}
namespace qro_write {
class FieldManager;
class StyleManager;
}  // namespace qro_write

namespace qro_write_ctrl {

class WriteDocumentSession;

// A link is a field whose result looks like one by its character style.

// Whether the innermost field around a position is a link.
bool isInTheHyperlinkField(const qro_write::FieldManager& fields, int position);

// -1 when the document has no such style.
int getHyperlinkStyleIndex(const qro_write::StyleManager& styles);
int getFollowedHyperlinkStyleIndex(const qro_write::StyleManager& styles);

// Removes the link that begins at a position. Its text stays, and no longer looks like a link;
// `resultEnd` receives where it ends then. False when there is none, or when it can't go.
bool removeHyperlink(WriteDocumentSession& session, int storyId, int begin,
                     qro_ctrl::CompoundEdit* edit, int& resultEnd);

}  // namespace qro_write_ctrl
