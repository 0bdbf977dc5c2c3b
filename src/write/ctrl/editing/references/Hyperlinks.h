#pragma once

#include <string>

#include "write/model/Forward.h"
#include "write/model/fields/HyperlinkTarget.h"

namespace qro_ctrl {
class CompoundEdit;
}

namespace qro_write_ctrl {

class Range;
class WriteDocumentSession;

// A link is a field whose result looks like one by its character style. The functions that change
// one record their own units, and answer false when the place doesn't take it.

using qro_write::HyperlinkTarget;

// Whether a text begins as a web address without its scheme, as in www.example.com.
bool isWebAddress(const std::u16string& text);
// An address as it was given, with the scheme that a web address needs: without one, other programs
// look for a file of that name.
std::u16string addScheme(const std::u16string& address);

// Whether the innermost field around a position is a link.
bool isInTheHyperlinkField(const qro_write::FieldManager& fields, int position);

// -1 when the document has no such style.
int getHyperlinkStyleIndex(const qro_write::StyleManager& styles);
int getFollowedHyperlinkStyleIndex(const qro_write::StyleManager& styles);
// A run format as it is for text in one of these styles. Without a style (-1) the text keeps the
// colour that it has itself, and isn't underlined.
int getHyperlinkStyleAppliedRunFormatIndex(const qro_write::FormatManager& formats, int styleIndex,
                                           int runFormatIndex);
void applyHyperlinkStyleAtResultRange(WriteDocumentSession& session, int storyId, int start,
                                      int end, int styleIndex, qro_ctrl::CompoundEdit* edit);

// Inserts a link that shows a text, in the look of a run format.
bool insertHyperlinkField(WriteDocumentSession& session, int storyId, int position,
                          const HyperlinkTarget& target, const std::u16string& text, int runFormat,
                          qro_ctrl::CompoundEdit* edit);
// Whether a range has words of one paragraph and no mark of a field.
bool hasOnlyWords(const qro_write::Story& story, const Range& range);
// Puts another text in the place of such words, which a link shows or is about to show. Comments
// and bookmarks on them stay. The range receives the new text.
bool replaceLinkedWords(WriteDocumentSession& session, Range& words, const std::u16string& text,
                        qro_ctrl::CompoundEdit* edit);
// Makes a link of text, and of the whole fields that the range cuts.
bool insertHyperlinkFieldAtSelection(WriteDocumentSession& session, const Range& range,
                                     const HyperlinkTarget& target, qro_ctrl::CompoundEdit* edit);
// Gives a link another address or location, and another text unless that is empty. The field is a
// new one then.
bool updateHyperlinkField(WriteDocumentSession& session, int storyId, const qro_write::Field& link,
                          const HyperlinkTarget& target, const std::u16string& text,
                          qro_ctrl::CompoundEdit* edit);
// Removes the link that begins at a position. Its text stays, and no longer looks like a link;
// `resultEnd` receives where it ends then. False when there is none, or when it can't go.
bool removeHyperlink(WriteDocumentSession& session, int storyId, int begin,
                     qro_ctrl::CompoundEdit* edit, int& resultEnd);

}  // namespace qro_write_ctrl
