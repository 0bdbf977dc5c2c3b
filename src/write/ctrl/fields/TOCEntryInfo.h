#pragma once

#include <map>
#include <string>
#include <vector>

#include "write/model/Forward.h"

namespace qro_text {
class ParagraphNode;
}

namespace qro_write_ctrl {

class WriteDocumentSession;

// A paragraph that a table of contents lists. Levels count from 0.
struct TOCEntryInfo {
    int level = 0;
    int storyId = -1;
    int start = 0;  // in that story
    int length = 0;
    std::u16string text;
    std::u16string numberText;  // of its list; may be empty
    bool tabAfterNumber = false;
    int numberRunFormat = -1;
    bool rightToLeft = false;
    std::u16string bookmark;  // by which the table refers to it; empty until it has one
};

// Which paragraphs those are.
struct TOCLevels {
    int first;
    int last;
    // Whether a paragraph counts by its own outline level, too, not only by that of its style.
    bool useOutlineLevels;
    std::map<int, int> styles = {};  // further styles, with the levels that they stand for
};

// The headings in a range of the body, then those in the text boxes that are anchored there.
std::vector<TOCEntryInfo> findTOCEntryInfo(WriteDocumentSession& session, int start, int end,
                                           const TOCLevels& levels);
// Whether there is such a paragraph, even one without text.
bool isTOCEntryInfo(WriteDocumentSession& session, int start, int end, const TOCLevels& levels);

// What a heading shows, without its list number.
std::u16string readHeadingText(qro_write::Document& document, int storyId,
                               const qro_text::ParagraphNode& paragraph);

}  // namespace qro_write_ctrl
