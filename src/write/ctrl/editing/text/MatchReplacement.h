#pragma once

#include <string_view>
#include <vector>

#include "write/ctrl/story/Range.h"
#include "write/model/Forward.h"

namespace qro_write_ctrl {

class EditScope;
class FindContext;
class WriteDocumentSession;

// The search whose matches may be replaced now, or null. A host that hears of an event may end it.
FindContext* findReplaceableMatches(WriteDocumentSession& session);

// Puts a text in the place of matches, each in the format of its first character. Of a match that
// is a whole field, only what that shows is replaced, unless the text is empty. A field that a
// match cuts becomes text first, and comments in a match stay.
class MatchReplacement {
public:
    // The matches of each story stand in the order of the text. A caret follows what happens before
    // it.
    MatchReplacement(EditScope& scope, std::vector<Range> matches, const Range& caret)
        : scope_(scope), matches_(std::move(matches)), caret_(caret) {}

    // False as soon as a match can't be replaced.
    bool Replace(std::u16string_view text);
    const Range& GetCaret() const { return caret_; }

private:
    void KeepFields();
    // The first of the matches up to `end` that are nothing but letters.
    size_t FindLetters(size_t end) const;
    void ReplaceLetters(size_t first, size_t end, std::u16string_view text);
    bool ReplaceMatch(Range match, std::u16string_view text);
    bool DissolveCutFields(size_t index);
    // The match has another text of that length.
    void MoveCaret(const Range& match, int length);
    // The text between two offsets has gone.
    void CloseGap(int storyId, int start, int end, size_t matchCount);

    EditScope& scope_;
    std::vector<Range> matches_;
    Range caret_;
};

}  // namespace qro_write_ctrl
