/*
 * Sorts stories by what they are to the user and picks out those of wanted kinds. getStoryKind
 * goes by the story's own type, except that copies come out as NONE and a text box also depends on
 * the story that it is anchored in. findStories runs that test over the document's original
 * stories.
 */
#include "write/ctrl/story/StoryKinds.h"

#include <algorithm>
#include <iterator>

#include "write/model/Document.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

StoryKind getStoryKind(const qro_write::Story& story) {
    const qro_write::Story* owner = story.GetOwnerStory();
    // A text box in a copied header belongs to the copy as well, so the direct owner is asked too.
    if (story.GetCopiedInstance() || (owner && owner->GetCopiedInstance()))
        return StoryKind::NONE;
    switch (story.GetType()) {
        case qro_text::NODE_BODY:
            return StoryKind::BODY;
        case qro_text::NODE_HEADER:
            return StoryKind::HEADER;
        case qro_text::NODE_FOOTER:
            return StoryKind::FOOTER;
        case qro_text::NODE_COMMENT_STORY:
            return StoryKind::COMMENT;
        case qro_text::NODE_FOOTNOTE_STORY:
            return StoryKind::FOOTNOTE;
        case qro_text::NODE_ENDNOTE_STORY:
            return StoryKind::ENDNOTE;
        case qro_text::NODE_TEXTBOX:
            if (owner && owner->GetType() == qro_text::NODE_HEADER)
                return StoryKind::HEADER_TEXT_BOX;
            return owner && owner->GetType() == qro_text::NODE_FOOTER ? StoryKind::FOOTER_TEXT_BOX
                                                                      : StoryKind::TEXT_BOX;
        default:
            return StoryKind::NONE;
    }
}

std::vector<const qro_write::Story*> findStories(const qro_write::Document& document,
                                                 std::initializer_list<StoryKind> kinds) {
    std::vector<const qro_write::Story*> stories;
    const std::vector<const qro_write::Story*> originals = document.GetOriginalStories();
    // The kinds form the outer loop, so the result follows their order, and a kind given twice
    // yields its stories twice.
    for (const StoryKind kind : kinds) {
        std::ranges::copy_if(
            originals, std::back_inserter(stories),
            [kind](const qro_write::Story* story) { return getStoryKind(*story) == kind; });
    }
    return stories;
}

}  // namespace qro_write_ctrl
