/*
 * Reads on from the focus range through its story, one character at a time, and selects a run of
 * letters. The search only reads and hands back a range; the selection is replaced afterwards, and
 * the layout-tree mutex is held over both, so the positions found still fit the text when they are
 * used. Without a focus range, a story or a word, the action answers false and leaves the
 * selection alone.
 */
#include "write/ctrl/navigation/SelectNextWord.h"

#include <mutex>
#include <optional>

#include "base/characters/CharacterType.h"
#include "text/nodes/NodeType.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/readers/FullTextReader.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

using qro_base::CharacterType;

namespace {

// What stands between letters without parting them.
bool isPassedOver(int nodeType) {
    switch (nodeType) {
        case qro_text::NODE_SYMBOL:
        case qro_text::NODE_TAB:
        case qro_text::NODE_SHAPE:
        case qro_text::NODE_COMMENT_REF:
        case qro_text::NODE_FOOTNOTE_REF:
        case qro_text::NODE_ENDNOTE_REF:
        case qro_text::NODE_BEGIN_FIELD:
        case qro_text::NODE_SEPARATE_FIELD:
        case qro_text::NODE_END_FIELD:
            return true;
        default:
            return false;
    }
}

bool isBreak(int nodeType) {
    // Works by number: the break types must stay next to each other, from the line break to the
    // page break.
    return nodeType >= qro_text::NODE_LINE_BREAK && nodeType <= qro_text::NODE_PAGE_BREAK;
}

std::optional<Range> findNextWord(qro_write::Document& document, const Range& focus) {
    const qro_write::Story* story = document.GetStory(focus.storyId);
    if (!story)
        return std::nullopt;
    const int size = static_cast<int>(story->GetRootNode()->GetSize());
    // A selection of 15 to 20 in a story of size 20 is searched again from 15. One of 0 to 20
    // already covers the story, so the search gives up. A caret at the end is empty and doesn't
    // count.
    const bool isAtEnd = !focus.IsEmpty() && focus.GetHigh() >= size;
    const int from = isAtEnd ? focus.GetLow() : focus.GetHigh();
    if (isAtEnd && from == 0)
        return std::nullopt;

    FullTextReader reader(document, story->GetRootNode(), true);
    if (!reader.Init(from, size))
        return std::nullopt;
    // A start of -1 means that no word has begun.
    Range word(focus.storyId, -1, -1, Range::FORWARD, Range::BACKWARD, -1, -1);
    bool hasDigit = false;
    int position = 0;
    char16_t code = 0;
    int nodeType = 0;
    while (reader.Read(position, code, nodeType)) {
        if (isPassedOver(nodeType))
            continue;
        // A break gets type 0 whatever its code, so it parts words like a space.
        const int type = isBreak(nodeType) ? 0 : CharacterType::charTypes[code];
        if (type & CharacterType::LETTER) {
            word.start = word.start < 0 ? position : word.start;
            // Moves on with each letter. A symbol between two letters thus falls inside the range,
            // while one behind the last letter stays out.
            word.end = position + 1;
        } else if (type & CharacterType::DIGIT) {
            hasDigit = true;
        } else if (word.start >= 0 && !hasDigit) {
            return word;
        } else if (word.start >= 0 || isBreak(nodeType)) {
            word.start = -1;
            hasDigit = false;
        }
    }
    return word.start >= 0 ? std::optional(word) : std::nullopt;
}

}  // namespace

bool SelectNextWord::Run(const ActionRequest& request) {
    const std::lock_guard lock(request.session.GetLayoutTreeMutex());
    WriteSelection& selection = request.session.GetSelection();
    const Range* focus = selection.GetFocusRange();
    const std::optional<Range> word =
        focus ? findNextWord(*request.session.GetDocument(), *focus) : std::nullopt;
    if (!word)
        return false;
    selectRange(selection, *word);
    return true;
}

}  // namespace qro_write_ctrl
