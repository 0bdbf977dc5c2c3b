#pragma once

#include "ctrl/layout/NavigationKey.h"
#include "write/ctrl/story/Range.h"

namespace qro_write_ctrl {

class PagedSession;

// Asks where a key moves the end of a range to, at which the caret stands. Moves between characters
// follow the text: they go on in the next line, column, cell or page, and never leave its story
// but for the next note. Moves between lines follow the page.
class NavigationParam {
public:
    // `extend` leaves the start of the range where it is.
    NavigationParam(PagedSession& session, const Range& source, qro_ctrl::NavigationKey key,
                    bool extend)
        : session(session), source(source), key(key), extend(extend) {}

    bool IsSuccess() const { return resultRange.storyId >= 0; }
    // Takes over where the caret stands, and how the text flows there.
    void SetResult(const Range& caret, int page);

    PagedSession& session;
    const Range source;
    const qro_ctrl::NavigationKey key;
    const bool extend;

    // The answers. Without a place to go to, the story id stays negative.
    Range resultRange{-1, -1, -1, Range::FORWARD, Range::FORWARD, -1, -1};
    int pageIndex = 0;  // of the caret
};

}  // namespace qro_write_ctrl
