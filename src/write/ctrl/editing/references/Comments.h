#pragma once

#include <memory>
#include <string_view>

#include "write/model/Forward.h"

namespace qro_write_ctrl {

// The text of a comment is a story of its own, with one paragraph.
std::unique_ptr<qro_write::Story> makeCommentStory(qro_write::Document& document, int id,
                                                   std::u16string_view text);

}  // namespace qro_write_ctrl
