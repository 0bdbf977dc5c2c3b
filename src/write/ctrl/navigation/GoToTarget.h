#pragma once

#include <optional>
#include <string>

#include "write/ctrl/story/WriteSelection.h"

namespace qro_write_ctrl {

class WriteDocumentSession;

// What the user can go to by its number.
enum class GoToKind : int {
    PAGE = 0,
    SECTION = 1,
    BOOKMARK = 2,  // by its name
    FOOTNOTE = 3,
    ENDNOTE = 4,
    COMMENT = 5,
    CONTENTS = 6  // the table of contents, which has no number
};

enum GoToMode : int {
    GO_TO_NUMBER = 0,  // counted from 1
    GO_TO_NEXT = 1,    // so many further than the caret
    GO_TO_PREVIOUS = 2
};

// Numbers beyond the last target mean the last one, and those below 1 the first. Nothing when the
// document has no such target. The session has pages and a focus range.
std::optional<Range> findGoToTarget(WriteDocumentSession& session, GoToKind kind, int number,
                                    int mode);

// Places that the user can select by name: what they cover, with the type of the selection.
struct NamedPlace {
    Range range;
    WriteSelection::Type type;
};
std::optional<NamedPlace> findBookmarkPlace(WriteDocumentSession& session,
                                            const std::u16string& name);
// The table of contents at the selection, or the first one.
std::optional<NamedPlace> findContentsPlace(WriteDocumentSession& session, bool atSelection);

}  // namespace qro_write_ctrl
