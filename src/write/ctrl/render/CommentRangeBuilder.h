#pragma once

#include <memory>
#include <string>
#include <vector>

#include "write/ctrl/render/CommentRange.h"

namespace qro_write_ctrl {

class PageLayout;

// Finds the commented text of a page, and colours it by author.
class CommentRangeBuilder {
public:
    static constexpr int COLOR_COUNT = 8;
    using CommentRanges = std::vector<std::unique_ptr<const CommentRange>>;

    explicit CommentRangeBuilder(const qro_write::CommentManager& comments) : comments_(comments) {}

    // The same in every document.
    static int GenerateColorIndex(const std::u16string& author);
    static const qro_common::Color& GetLineColor(int index);
    static const qro_common::Color& GetFillColor(int index);

    // In the order of their starts.
    CommentRanges MakeCommentRanges(const PageLayout& page) const;

private:
    const qro_write::CommentManager& comments_;
};

}  // namespace qro_write_ctrl
