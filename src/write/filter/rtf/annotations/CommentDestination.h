#pragma once

#include <memory>

#include "write/filter/rtf/story/StoryDestination.h"
#include "write/model/Forward.h"

namespace qro_write_filter {

class NoteDestination;

// \annotation: a comment with its text. Its mark stands where the group begins,
// or behind that of the note whose text it is on.
class CommentDestination final : public StoryDestination {
public:
    // Its group is skipped where the document can't have comments.
    static std::unique_ptr<Destination> Make(RTFContext& context, const ControlWord&);

    explicit CommentDestination(RTFContext& context);

    void OnEnd() override;

    // \atnref: the number that its range has, too. The comment's own mark stands there.
    void SetNumber(int number);

private:
    static constexpr int NO_NUMBER = -1;

    NoteDestination* const note_;  // null for a comment on other text
    qro_write::Comment* comment_;  // the document's
    int number_ = NO_NUMBER;
};

}  // namespace qro_write_filter
