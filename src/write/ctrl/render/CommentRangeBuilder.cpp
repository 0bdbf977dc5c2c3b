/*
 * Works out which stretches of document positions a page shows, then picks the comments whose text
 * meets one of them. The page's own span comes first, followed by its floating tables and the text
 * continued on it. Each comment that passes gets two colours chosen from its author's name, and
 * the result is sorted by start.
 */
#include "write/ctrl/render/CommentRangeBuilder.h"

#include <algorithm>
#include <numeric>
#include <utility>

#include "text/nodes/Node.h"
#include "text/nodes/NodeRange.h"
#include "write/ctrl/layout/floating/FloatingTableLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/layout/query/ContinuedText.h"
#include "write/model/annotations/CommentManager.h"

namespace qro_write_ctrl {

using qro_common::Color;
using Rgb = qro_common::ColorValue::Rgb;

namespace {

struct AuthorColors {
    Color line;
    Color fill;
};

// Ranges hold references into this table, which lives as long as the program, so they can outlast
// the builder.
const AuthorColors AUTHOR_COLORS[CommentRangeBuilder::COLOR_COUNT] = {
    {Rgb(1, 1, 255), Rgb(194, 194, 255)},     {Rgb(128, 0, 128), Rgb(255, 194, 255)},
    {Rgb(200, 81, 0), Rgb(255, 219, 194)},    {Rgb(0, 131, 128), Rgb(194, 255, 254)},
    {Rgb(128, 0, 0), Rgb(255, 194, 194)},     {Rgb(164, 160, 0), Rgb(255, 254, 194)},
    {Rgb(128, 128, 128), Rgb(224, 224, 224)}, {Rgb(255, 1, 1), Rgb(255, 194, 194)},
};

}  // namespace

// Adds up the UTF-16 units of the name in unsigned arithmetic, where an overflow wraps and the
// remainder stays within 0 to 7. "AB" gives 65 + 66 = 131, and 131 % 8 = 3. An empty name gives 0.
int CommentRangeBuilder::GenerateColorIndex(const std::u16string& author) {
    return static_cast<int>(std::accumulate(author.begin(), author.end(), 0u) % COLOR_COUNT);
}

// The index goes straight into the table, so it has to lie within 0 to COLOR_COUNT - 1, as
// GenerateColorIndex returns it.
const Color& CommentRangeBuilder::GetLineColor(int index) {
    return AUTHOR_COLORS[index].line;
}

const Color& CommentRangeBuilder::GetFillColor(int index) {
    return AUTHOR_COLORS[index].fill;
}

CommentRangeBuilder::CommentRanges CommentRangeBuilder::MakeCommentRanges(
    const PageLayout& page) const {
    CommentRanges ranges;
    if (comments_.GetCommentCount() == 0)
        return ranges;

    // A floating table may have been anchored on an earlier page.
    std::vector<std::pair<int, int>> stretches{{page.GetPos(), page.GetPos() + page.GetSize()}};
    for (const FloatingTableLayout* table : page.GetFloatingTableLayouts())
        stretches.emplace_back(table->GetPos(), table->GetPos() + table->GetSize());
    for (const TextStretch& text : FindContinuedText(page))
        stretches.emplace_back(text.start, text.end);

    for (const qro_write::Comment* comment : comments_.GetComments()) {
        const qro_text::Node* root = comment->GetCommentedRoot();
        if (!root || root->GetNodeType() != qro_text::NODE_BODY)
            continue;
        const qro_text::NodeRange& text = comment->GetRange();
        // A comment that lacks either end node shrinks to the single position of the comment
        // itself.
        const bool hasText = text.GetStartNodePos() && text.GetEndNodePos();
        const int start = hasText ? text.GetStart() : comment->GetPos();
        const int end = hasText ? text.GetEnd() : comment->GetPos();
        // Both ends count as touching: for a stretch from 100 to 200, a comment that starts at 200
        // is kept and one that starts at 201 isn't. Empty stretches match nothing.
        const auto isTouched = [=](const std::pair<int, int>& stretch) {
            return stretch.first < stretch.second && start <= stretch.second &&
                   stretch.first <= end;
        };
        if (start < 0 || std::none_of(stretches.begin(), stretches.end(), isTouched))
            continue;
        const int color = GenerateColorIndex(comment->GetAuthor());
        auto range =
            std::make_unique<CommentRange>(*comment, GetLineColor(color), GetFillColor(color));
        range->start = start;
        range->end = end;
        ranges.push_back(std::move(range));
    }
    // Stable, so comments with the same start keep the order in which the manager lists them.
    std::stable_sort(ranges.begin(), ranges.end(),
                     [](const auto& a, const auto& b) { return a->start < b->start; });
    return ranges;
}

}  // namespace qro_write_ctrl
