/*
 * Joins two groups that give the same name into one bookmark: the start group leaves its place and
 * columns in the story's openBookmarks, and the end group takes that entry out and adds the
 * finished bookmark.
 */
#include "write/filter/rtf/annotations/BookmarkDestination.h"

#include "write/filter/rtf/RTFContext.h"
#include "write/filter/rtf/story/RTFStory.h"

namespace qro_write_filter {

void BookmarkDestination::OnWord(const ControlWord& word) {
    if (word.word == RTFWord::BKMKCOLF)
        firstColumn_ = word.value;
    else if (word.word == RTFWord::BKMKCOLL)
        lastColumn_ = word.value;
}

void BookmarkDestination::OnWholeText(std::u16string& name) {
    RTFStory& story = GetContext().GetStory();
    const StoryPlace place = story.builder.GetPlace();
    if (word_ == RTFWord::BKMKSTART) {
        story.openBookmarks[name] = {name, {place, {}}, firstColumn_, lastColumn_};
        return;
    }
    // Extracting uses the entry up, so a second end of this name adds nothing.
    const auto found = story.openBookmarks.extract(name);
    if (!found)
        return;
    StoryBookmark& bookmark = found.mapped();
    bookmark.range.end = place;
    story.builder.AddBookmark(bookmark.name, bookmark.range, bookmark.firstColumn,
                              bookmark.lastColumn);
}

}  // namespace qro_write_filter
