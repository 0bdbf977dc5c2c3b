#pragma once

#include <string>
#include <vector>

#include "common/HyperlinkInfo.h"
#include "write/model/Forward.h"

namespace qro_text {
class CompositeNode;
}

namespace qro_write_ctrl {

class Range;
class WriteDocumentSession;

// What the host asks about links. The caller holds the layout-tree mutex.

// The links that a range meets, in text order. What lies in another field inside a link, as the
// page number in a table of contents, belongs to the link.
std::vector<qro_write::Field*> findHyperlinks(const qro_write::Story& story, const Range& range);

// Whether an address can be opened: one of the web, of mail, or of a file.
bool isUrl(const std::u16string& text);

// Whether just one link is selected.
bool isHyperlink(WriteDocumentSession& session);
// Describes the first selected link, or the text of which one could be made. False when no field is
// selected.
bool getHyperlinkInfo(WriteDocumentSession& session, bool readText,
                      qro_common::HyperlinkInfo& info);
// Tells where a link leads, and what it shows.
void describeHyperlink(qro_write::Document& document, int storyId, const qro_write::Field& link,
                       bool readText, qro_common::HyperlinkInfo& info);

// Where the text ends of which a link over a range is made: before the last mark.
int getHyperlinkEnd(const qro_text::CompositeNode& root, const Range& range);

}  // namespace qro_write_ctrl
