/*
 * Reads text and characters by position from a story of the document. Ranges go through a
 * FullTextReader, which delivers one character at a time with its position and node type, while
 * single characters and the checks on ranges look at the nodes directly. Most queries use the
 * story with the focus; getTextInBody takes the main story and getWhitespaceRange the informed
 * selection's. A missing story gives an empty or neutral answer instead of a failure.
 */
#include "write/ctrl/queries/TextQueries.h"

#include <algorithm>
#include <cstdint>

#include "base/characters/CharacterType.h"
#include "text/TextUtils.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "text/nodes/RunNodeTracer.h"
#include "write/ctrl/navigation/CaretQueries.h"
#include "write/ctrl/queries/SelectionQueries.h"
#include "write/ctrl/readers/FullTextReader.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"
#include "write/model/nodes/SoftHyphenNode.h"
#include "write/model/nodes/SymbolNode.h"

namespace qro_write_ctrl {

using qro_base::CharacterType;

namespace {

FullTextReader makeReader(WriteDocumentSession& session, const qro_write::Story& story) {
    qro_write::Document& document = *session.GetDocument();
    return FullTextReader(document, story.GetRootNode(), true);
}

std::u16string getText(WriteDocumentSession& session, const qro_write::Story* story, int start,
                       int length) {
    std::u16string text;
    if (!story || start < 0 || length <= 0)
        return text;
    // Added in 64 bits, because a caller may pass a huge length to mean the rest of the text. A
    // start of 10 with a length of 2147483647 would overflow an int; here the sum is cut to the
    // story's size, say 500, and fits again.
    const auto end = std::min<int64_t>(int64_t{start} + length,
                                       static_cast<int64_t>(story->GetRootNode()->GetSize()));
    FullTextReader reader = makeReader(session, *story);
    reader.SetForceFieldResult(true);
    int position = 0;
    char16_t code = 0;
    int nodeType = 0;
    // An empty range is caught before Init, so the reader is never set up with an end at or before
    // its start.
    if (start >= end || !reader.Init(start, static_cast<int>(end)))
        return text;
    while (reader.Read(position, code, nodeType)) {
        // Soft hyphens are recognised by their node and written as their plain character, before
        // the filter for non-visual characters is asked.
        if (nodeType == qro_text::NODE_SOFT_HYPHEN)
            text += qro_write::SoftHyphenNode::GetPlainCharacter();
        else if (!qro_text_ctrl::TextUtils::IsNonVisualCharacter(code))
            text += code;
    }
    return text;
}

const qro_text::Node* getCell(const qro_text::CompositeNode& root, int position) {
    return root.GetChildNode(position, qro_text::NODE_CELL, false);
}

}  // namespace

std::u16string getText(WriteDocumentSession& session, int start, int length) {
    return getText(session, getFocusStory(session), start, length);
}

std::u16string getTextInBody(WriteDocumentSession& session, int start, int length) {
    return getText(session, session.GetDocument()->GetMainStory(), start, length);
}

std::u16string getSelectedText(WriteDocumentSession& session) {
    const WriteSelection& selection = session.GetSelection();
    const Range* focus = selection.GetFocusRange();
    const WriteSelection::Ranges* ranges = focus ? selection.GetRanges(focus->storyId) : nullptr;
    std::u16string text;
    if (ranges) {
        // Ranges are joined without a separator. An empty range adds nothing, as its length is 0.
        for (const auto& range : *ranges)
            text += getText(session, range->GetLow(), range->GetHigh() - range->GetLow());
    }
    return text;
}

char16_t getChar(WriteDocumentSession& session, int position) {
    const qro_write::Story* story = getFocusStory(session);
    const qro_text::Node* leaf =
        story && position >= 0 ? story->GetRootNode()->GetChildNode(position, qro_text::NODE_NONE)
                               : nullptr;
    if (!leaf)
        return u'\n';
    switch (leaf->GetNodeType()) {
        case qro_text::NODE_SYMBOL:
            return static_cast<const qro_write::SymbolNode*>(leaf)->GetCharacter();
        case qro_text::NODE_LINE_BREAK:
        case qro_text::NODE_PARAGRAPH_BREAK:
        case qro_text::NODE_COLUMN_BREAK:
        case qro_text::NODE_SECTION_BREAK:
        case qro_text::NODE_PAGE_BREAK:
        case qro_text::NODE_ROW_BREAK:
            return u'\n';
        default: {
            // The text is held by the paragraph, so the position is made relative to its start:
            // position 43 in a paragraph that starts at 40 reads index 3. The cast is unchecked
            // and expects a paragraph as the parent of any leaf not handled above.
            const auto& paragraph = static_cast<const qro_text::ParagraphNode&>(*leaf->GetParent());
            return paragraph.GetText()[position - qro_text::NodeUtils::GetAbsStart(paragraph)];
        }
    }
}

std::optional<char32_t> getCharOnCaret(WriteDocumentSession& session, bool forward) {
    const qro_write::Story* story = getFocusStory(session);
    unsigned int character = 0;
    // The story is tested first, since the focus range is used without a test of its own. The
    // character is valid only when GetCharOnCaret returns true.
    if (!story ||
        !GetCharOnCaret(*session.GetDocument(), *story->GetRootNode(),
                        session.GetSelection().GetFocusRange()->GetLow(), forward, character))
        return std::nullopt;
    return character;
}

std::optional<std::pair<int, int>> getWhitespaceRange(WriteDocumentSession& session, int start,
                                                      int end) {
    // Takes the story from the informed selection, which may differ from the current one.
    const Range* asked = session.GetDocumentView()->GetInformedSelection().GetFocusRange();
    const qro_write::Story* story =
        asked ? session.GetDocument()->GetStory(asked->storyId) : nullptr;
    if (!story)
        return std::nullopt;
    FullTextReader reader = makeReader(session, *story);
    reader.SetForceFieldResult(true);
    std::optional<std::pair<int, int>> blanks;
    int position = 0;
    char16_t code = 0;
    int nodeType = 0;
    for (bool more = reader.Init(start, end); more && reader.Read(position, code, nodeType);) {
        // The first blank fixes the start, and each further one moves the end. In "ab  cd", read
        // from 0, positions 2 and 3 are blank and the result is (2, 3), with the last position
        // included. The next character that isn't blank ends the search.
        if (CharacterType::charTypes[code] & CharacterType::WHITE_SPACE)
            blanks = {blanks ? blanks->first : position, position};
        else if (blanks)
            break;
    }
    return blanks;
}

bool isModificableForSelectedText(WriteDocumentSession& session) {
    const qro_write::Story* story = getFocusStory(session);
    if (!story)
        return false;
    const Range& focus = *session.GetSelection().GetFocusRange();
    // A caret selects nothing that could be unsuitable.
    if (focus.IsEmpty())
        return true;
    qro_text::RunNodeTracer tracer(*story->GetRootNode(), std::max(focus.GetLow(), 0),
                                   std::max(focus.GetHigh(), 0));
    bool textRead = false;
    bool ended = false;
    while (tracer.MoveNext()) {
        const int type = tracer.GetNode()->GetNodeType();
        const bool isBreak = type == qro_text::NODE_PARAGRAPH_BREAK;
        // Text and tabs pass, and one paragraph break may close the selection. Text, tab, break
        // gives true. A break at the start fails because nothing was read before it, and anything
        // after a break fails because the selection then reaches into another paragraph.
        if (ended ||
            (isBreak ? !textRead : type != qro_text::NODE_TEXT && type != qro_text::NODE_TAB))
            return false;
        textRead = true;
        ended = isBreak;
    }
    return true;
}

std::optional<std::pair<int, int>> adjustDeleteRange(WriteDocumentSession& session, int start,
                                                     int end) {
    const qro_write::Story* story = getFocusStory(session);
    if (!story)
        return std::nullopt;
    const qro_text::CompositeNode& root = *story->GetRootNode();
    const Range& focus = *session.GetSelection().GetFocusRange();
    const qro_text::Node* endCell = getCell(root, end);
    const auto getStart = [](const qro_text::Node& node) {
        return qro_text::NodeUtils::GetAbsStart(node);
    };

    // This case is tested first, so a range that equals the whole selection is handled here and
    // not by its end.
    if (start == focus.GetLow()) {
        if (!endCell || endCell == getCell(root, start))
            return std::nullopt;
        // Stops before the cell in which the range ends. With start 10, end 30 and that cell
        // starting at 25, the result is (10, 24).
        return std::pair(start, std::min(getStart(*endCell) - 1, end));
    }
    // A range that touches neither end of the selection isn't narrowed.
    if (end != focus.GetHigh())
        return std::nullopt;
    // Keeps the part inside the cell at the end. With that cell starting at 25, a range from 10 to
    // 30 becomes (25, 30), while one from 27 to 30 stays as it is.
    if (endCell)
        return std::pair(std::max(getStart(*endCell), start), end);
    const qro_text::Node* paragraph = root.GetChildNode(end, qro_text::NODE_PARAGRAPH);
    if (!paragraph)
        return std::nullopt;
    const int paragraphStart = getStart(*paragraph);
    if (start >= paragraphStart)
        return std::pair(start, end);
    // From 5 to 20 with the paragraph starting at 12, the result is (12, 20). If the paragraph
    // starts at 20 itself, that would be empty, so the one position before it is taken instead:
    // (19, 20).
    return std::pair(end == paragraphStart ? end - 1 : paragraphStart, end);
}

}  // namespace qro_write_ctrl
