/*
 * Finds new places for the comments on a field result that gives way to another, and moves their
 * marks there. The constructor splits both results into lines while both are in the story, pairs
 * each commented line with a new one, and sorts the places from back to front. Move then works
 * through them in that order. The targets are offsets from the time of construction, so the story
 * must not change before Move runs.
 */
#include "write/ctrl/fields/ResultComments.h"

#include <algorithm>
#include <functional>
#include <string>
#include <string_view>
#include <utility>

#include "text/nodes/CompositeNode.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/Range.h"
#include "write/model/Story.h"
#include "write/model/annotations/Comment.h"
#include "write/model/annotations/CommentManager.h"

namespace qro_write_ctrl {

using qro_text::CompositeNode;
using qro_text::Node;

namespace {

constexpr char16_t FIELD_BEGIN = u'\x13';
constexpr char16_t FIELD_SEPARATOR = u'\x14';
constexpr char16_t COMMENT_MARK = u'\x05';
constexpr std::u16string_view WORDS_END = u"\t\x13\x15";

// A paragraph of a result, without its mark.
struct Line {
    std::u16string link;   // the instruction that it begins with; empty without one
    std::u16string words;  // up to a tab or another field
    int end;
};

Line makeLine(const CompositeNode& root, int start, int end) {
    std::u16string text;
    auto length = static_cast<uint64_t>(end - start);
    root.FillContents(text, static_cast<uint64_t>(start), length);
    // Without a separator, find gives npos, and adding 1 wraps it to 0: the link is then empty and
    // the words begin at the start.
    const size_t linkEnd = text.starts_with(FIELD_BEGIN) ? text.find(FIELD_SEPARATOR) + 1 : 0;
    std::u16string words = text.substr(linkEnd, text.find_first_of(WORDS_END, linkEnd) - linkEnd);
    // The old line holds marks of comments that the new one lacks; left in, they would keep equal
    // words from matching.
    std::erase(words, COMMENT_MARK);
    return {text.substr(0, linkEnd), std::move(words), end};
}

std::vector<Line> findLines(const CompositeNode& root, int start, int end) {
    std::vector<Line> lines;
    while (start < end) {
        const Node* paragraph = root.GetChildNode(start, qro_text::NODE_PARAGRAPH, false);
        if (!paragraph)
            break;
        // The offset behind the paragraph's mark. One less leaves the mark out, and the next
        // paragraph starts here.
        const int next =
            qro_text::NodeUtils::GetAbsStart(*paragraph) + static_cast<int>(paragraph->GetSize());
        lines.push_back(makeLine(root, start, std::min(next - 1, end)));
        start = next;
    }
    return lines;
}

size_t findLineFor(const std::vector<Line>& lines, const Line& old, size_t index) {
    // The link is tried before the words, and the first of several equal lines wins. An empty key
    // matches nothing. Otherwise the old index is used, limited to the last line: index 7 among 5
    // lines gives 4. The lines must not be empty, as size() - 1 would wrap.
    for (const auto key : {&Line::link, &Line::words}) {
        const auto same = std::ranges::find(lines, old.*key, key);
        if (!(old.*key).empty() && same != lines.end())
            return static_cast<size_t>(same - lines.begin());
    }
    return std::min(index, lines.size() - 1);
}

}  // namespace

ResultComments::ResultComments(const qro_write::Document& document, const qro_write::Story& story,
                               const TextStretch& old, const TextStretch& now) {
    const CompositeNode& root = *story.GetRootNode();
    const auto comments =
        document.GetCommentManager().FindComments(root, old.start, old.end - old.start);
    if (!comments)
        return;
    const std::vector<Line> lines = findLines(root, now.start, now.end);
    if (lines.empty())
        return;
    const std::vector<Line> oldLines = findLines(root, old.start, old.end);
    for (const qro_write::Comment* comment : *comments) {
        // Finds the first line that ends at or behind the comment. With ends at 10 and 20, a
        // comment at 10 belongs to the first line and one at 11 to the second.
        const auto line = std::ranges::lower_bound(oldLines, comment->GetPos(), {}, &Line::end);
        if (line == oldLines.end())
            continue;
        const size_t index = findLineFor(lines, *line, line - oldLines.begin());
        places_.push_back({comment, lines[index].end});
    }
    // From the last place on, so that the others stay where they are.
    std::ranges::sort(places_, std::ranges::greater(), [](const Place& place) {
        // For equal targets the later comment moves first; the earlier one then goes in at the
        // same offset, in front of it, so both keep their order.
        return std::pair(place.target, place.comment->GetPos());
    });
}

bool ResultComments::Move(WriteDocumentSession& session, const qro_write::Story& story,
                          qro_ctrl::CompoundEdit& edit) const {
    // Stops at the first failure; moves made until then remain in the edit.
    return std::ranges::all_of(places_, [&](const Place& place) {
        Range mark;
        mark.storyId = story.GetId();
        // Read again for each move rather than stored, since earlier moves may have shifted the
        // mark.
        mark.start = place.comment->GetPos();
        mark.end = mark.start + 1;
        return MoveNodes(session, mark, mark.storyId, place.target, &edit);
    });
}

}  // namespace qro_write_ctrl
