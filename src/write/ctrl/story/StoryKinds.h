#pragma once

#include <initializer_list>
#include <vector>

#include "write/model/Forward.h"

namespace qro_write_ctrl {

// What a story is to the user.
enum class StoryKind {
    NONE,  // a copy that layout has made for a page
    BODY,
    COMMENT,
    HEADER,
    FOOTER,
    FOOTNOTE,
    ENDNOTE,
    TEXT_BOX,
    HEADER_TEXT_BOX,
    FOOTER_TEXT_BOX
};
StoryKind getStoryKind(const qro_write::Story& story);

// The stories of these kinds, one kind after the other.
std::vector<const qro_write::Story*> findStories(const qro_write::Document& document,
                                                 std::initializer_list<StoryKind> kinds);

}  // namespace qro_write_ctrl
