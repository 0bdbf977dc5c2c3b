#pragma once

#include <memory>
#include <vector>

#include "write/filter/rtf/story/StoryDestination.h"
#include "write/model/Forward.h"

namespace qro_write_filter {

// \footnote: a note whose reference stands where the group begins. \ftnalt at its start makes it an
// endnote. \chftn, in front of the group or in it, gives it a number; otherwise the text around it
// brings the mark.
class NoteDestination final : public StoryDestination {
public:
    // Its group is skipped where the document can't have notes.
    static std::unique_ptr<Destination> Make(RTFContext& context, const ControlWord&);

    explicit NoteDestination(RTFContext& context);

    void OnWord(const ControlWord& word) override;
    void OnEnd() override;

    // A comment on the text of the note. Its mark stands behind the note's, as some programs open
    // no copy that has comments in notes.
    void AddComment(qro_write::Comment& comment) { comments_.push_back(&comment); }

private:
    // Answers the id of the story that text goes to from now on.
    int OpenStory(int type);
    void BeginText();
    void MakeEndnote();
    // The reference stands in front of the mark that the text brings for it.
    void PutBeforeMark();
    void AddCommentMarks();

    qro_write::Note* note_;                      // the document's
    std::vector<qro_write::Comment*> comments_;  // the document's
};

}  // namespace qro_write_filter
