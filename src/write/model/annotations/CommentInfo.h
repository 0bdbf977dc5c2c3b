#pragma once

#include <optional>
#include <string>

namespace qro_write {

// What the host is told about one comment.
struct CommentInfo {
    virtual ~CommentInfo() = default;

    int total = -1;  // comments in the document
    int index = -1;
    std::optional<std::u16string> author;
    std::optional<std::u16string> initial;
    std::optional<std::u16string> data;  // the comment's text
};

}  // namespace qro_write
