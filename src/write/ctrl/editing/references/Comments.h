#pragma once

#include <memory>
#include <optional>
#include <string_view>

#include "write/ctrl/story/Range.h"
#include "write/model/Forward.h"

namespace qro_write_ctrl {

// The text of a comment is a story of its own, with one paragraph.
std::unique_ptr<qro_write::Story> makeCommentStory(qro_write::Document& document, int id,
                                                   std::u16string_view text);

// What a comment at a caret is about: the field around it, else the word there, or the last one
// before it if that isn't far. Nothing without one.
std::optional<Range> findCommentedText(qro_write::Document& document, const Range& caret);

}  // namespace qro_write_ctrl
