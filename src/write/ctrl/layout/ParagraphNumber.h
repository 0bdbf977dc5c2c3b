#pragma once

#include <optional>
#include <string>

namespace qro_write_ctrl {

class PagedSession;

// The number or bullet in front of a list paragraph.
struct ParagraphNumber {
    int definitionIndex;  // of the list
    int level;            // from 0
    int formatIndex;      // of the level format that holds for it
    int outermostLevel;   // whose number the text shows, as 1.2.3 shows the first one
    // Without what follows it; empty where the level shows none.
    std::u16string text;
};

// Nothing for a paragraph outside of lists. A negative story id is the main story.
std::optional<ParagraphNumber> findParagraphNumber(PagedSession& session, int storyId,
                                                   int position);

}  // namespace qro_write_ctrl
