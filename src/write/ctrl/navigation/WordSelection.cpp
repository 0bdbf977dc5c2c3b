/*
 * Finds the word at a place by settling the special cases first, equations and then breaks and
 * note marks, and otherwise by reading from the place in both directions. Both directions apply
 * the same rule: the first character read decides what may join it. The ends found are then moved
 * to whole characters, and last to the fields that they cut. The search at a caret only steps back
 * by one where needed before it asks for the word, and selecting a word hands the result to the
 * selection.
 */
#include "write/ctrl/navigation/WordSelection.h"

#include <algorithm>

#include "base/characters/CharacterType.h"
#include "text/TextUtils.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/text/DeletedText.h"
#include "write/ctrl/navigation/FieldRanges.h"
#include "write/ctrl/navigation/MathRanges.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/readers/ReverseParagraphReader.h"
#include "write/ctrl/readers/VisibleParagraphReader.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/ctrl/story/WholeCharacters.h"
#include "write/model/Story.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

using qro_base::CharacterType;
using qro_text::CompositeNode;
using qro_text::Node;

namespace {

bool isSpace(uint32_t code) {
    constexpr uint32_t IDEOGRAPHIC_SPACE = 0x3000;
    return code == ' ' || code == IDEOGRAPHIC_SPACE;
}

bool isEastAsian(uint32_t code) {
    return (CharacterType::charTypes[code & 0xFFFF] & CharacterType::TYPE_MASK) ==
           CharacterType::TYPE_EAST_ASIAN;
}

bool isDigit(uint32_t code) {
    return CharacterType::charTypes[code & 0xFFFF] & CharacterType::DIGIT;
}

// Between two digits, as in prices and dates.
bool isNumberSeparator(uint32_t code) {
    return code == '.' || code == ',';
}

// The offset counts within the paragraph. In "3.14" only offset 1 qualifies; a separator at either
// end of the paragraph has no digit on one side and doesn't.
bool cutsNumber(const qro_text::ParagraphNode& paragraph, int offset) {
    const auto& text = paragraph.GetText();
    return offset > 0 && offset + 1 < static_cast<int>(paragraph.GetSize()) &&
           isNumberSeparator(text[offset]) && isDigit(text[offset - 1]) &&
           isDigit(text[offset + 1]);
}

// Decides how far the word around a character reaches.
class Word {
public:
    explicit Word(uint32_t code) : isSpaces_(isSpace(code)), isEastAsian_(isEastAsian(code)) {}

    bool Has(uint32_t code, int nodeType) const {
        // Blanks join only blanks, so a run of them is a word, and a single one ends any other
        // word.
        if (isSpaces_ || isSpace(code))
            return isSpaces_ && isSpace(code);
        switch (nodeType) {
            case qro_text::NODE_SHAPE:
            case qro_text::NODE_LINE_BREAK:
            case qro_text::NODE_PARAGRAPH_BREAK:
            case qro_text::NODE_COLUMN_BREAK:
            case qro_text::NODE_SECTION_BREAK:
            case qro_text::NODE_PAGE_BREAK:
            case qro_text::NODE_FOOTNOTE_REF:
            case qro_text::NODE_ENDNOTE_REF:
            case qro_text::NODE_ROW_BREAK:
                return false;
            default:
                // A word-break character doesn't even belong to the word that it starts. findEdge
                // then stops at once and answers the position, so the character is taken alone.
                return isEastAsian(code) == isEastAsian_ &&
                       !qro_text_ctrl::TextUtils::IsWordbreak(static_cast<char16_t>(code));
        }
    }

private:
    bool isSpaces_;
    bool isEastAsian_;
};

// Reads on from a position while the characters belong to its word, over what only hangs on it.
// Answers the last one of them, or the position itself.
int findEdge(IWriteParagraphReader& reader, CompositeNode& root, CompositeNode& top, int position) {
    qro_text_ctrl::CharInfo info;
    int nodeType = 0;
    bool formatChanged = false;
    int edge = position;
    bool isBehindDigit = false;
    bool isSeparated = false;  // with a separator behind the last character of the word
    std::optional<Word> word;
    if (!reader.Init(root, top, position))
        return edge;
    while (reader.GetState() == IWriteParagraphReader::STATE_PARAGRAPH &&
           reader.Read(info, nodeType, formatChanged)) {
        const Node* leaf = root.GetChildNode(info.pos, qro_text::NODE_NONE);
        // What hangs on the text neither decides the kind of word nor moves the edge. It gets into
        // the word only if another character of the word follows.
        if (leaf && hangsOnText(*leaf))
            continue;
        if (!word)
            word.emplace(info.code);
        // A separator behind a digit is held back until the next character. Forward in "3.14", the
        // 1 confirms the dot and the edge moves on to the 4; in "3. " the blank ends the word, and
        // the edge is still on the 3. A second separator in a row ends the number as well.
        if (isNumberSeparator(info.code) && isBehindDigit) {
            isBehindDigit = false;
            isSeparated = true;
            continue;
        }
        isBehindDigit = isDigit(info.code);
        if (!word->Has(info.code, nodeType) || (isSeparated && !isBehindDigit))
            break;
        isSeparated = false;
        edge = info.pos;
    }
    return edge;
}

bool standsAlone(const Node& leaf) {
    switch (leaf.GetNodeType()) {
        case qro_text::NODE_LINE_BREAK:
        case qro_text::NODE_PARAGRAPH_BREAK:
        case qro_text::NODE_SECTION_BREAK:
        case qro_text::NODE_PAGE_BREAK:
        case qro_text::NODE_FOOTNOTE_REF:
        case qro_text::NODE_ENDNOTE_REF:
            return true;
        default:
            return false;
    }
}

}  // namespace

std::optional<Range> findWord(qro_write::Document& document, const Range& place) {
    const qro_write::Story* story = document.GetStory(place.storyId);
    if (!story || story->GetRootNode()->GetSize() == 0)
        return std::nullopt;
    CompositeNode& root = *story->GetRootNode();
    const int last = static_cast<int>(root.GetSize()) - 1;
    // A place at or behind the end of the story is taken as its last character.
    int position = passHangingMarks(root, std::clamp(place.GetLow(), 0, last));
    const qro_text::ParagraphNode* paragraph = GetParagraphNode(root, position);
    // Reading from the separator itself, findEdge would have no digit behind it and would judge
    // the separator alone. One step on, it starts from a digit.
    if (paragraph &&
        cutsNumber(*paragraph, position - qro_text::NodeUtils::GetAbsStart(*paragraph)))
        ++position;
    const Node* leaf = root.GetChildNode(position, qro_text::NODE_NONE);
    if (!paragraph || !leaf)
        return std::nullopt;

    // One character is the default, and what stands alone keeps it unless it closes a cell.
    Range word(place.storyId, position, position + 1, Range::FORWARD, Range::BACKWARD, -1, -1);
    if (leaf->GetUsage() == Node::USAGE_MATH) {
        // From its start, an equation is taken as a whole.
        GetMathRange(word, document);
        // The first call only serves to find the start; the range is collapsed there for the
        // second.
        word.end = word.start;
        GetMathRange(word, document);
        return word;
    }
    CompositeNode& top = *qro_text::NodeUtils::GetTopNode(*paragraph);
    if (standsAlone(*leaf)) {
        const auto getEnd = [](const Node& node) {
            return qro_text::NodeUtils::GetAbsStart(node) + static_cast<int>(node.GetSize());
        };
        // The paragraph is the last of its cell when both end at the same position. The range then
        // shrinks to a caret before the mark, so that the mark isn't selected.
        const bool closesCell =
            top.GetNodeType() == qro_text::NODE_CELL && getEnd(*paragraph) == getEnd(top);
        if (closesCell) {
            word.end = position;
            word.endBias = Range::FORWARD;
        }
        return word;
    }

    {
        qro_write_filter::WriteFormatResolveHandler resolver(document);
        VisibleParagraphReader reader(resolver, true);
        // findEdge answers the last character of the word, while a range ends one behind it.
        word.end = findEdge(reader, root, top, position) + 1;
    }
    qro_write_filter::WriteFormatResolveHandler resolver(document);
    ReverseParagraphReader reader(resolver, true);
    // The smaller value keeps the start from getting behind the position that was asked for.
    word.start = std::min(findEdge(reader, root, top, position), position);
    // Of hidden text, a word takes a single character.
    word.start = findCharacterStart(root, word.start);
    word.end = findCharacterEnd(root, word.end);
    // Comes last, since it has to judge the final ends: a word may reach into a field only after
    // it has grown.
    CheckField(word, document);
    return word;
}

std::optional<Range> findWordAtCaret(qro_write::Document& document, Range place) {
    const qro_write::Story* story = document.GetStory(place.storyId);
    // A range that isn't empty gets no paragraph here and goes to findWord unchanged.
    const qro_text::ParagraphNode* paragraph =
        story && place.IsEmpty() ? GetParagraphNode(*story, place.start) : nullptr;
    if (!paragraph)
        return findWord(document, place);
    const int start = qro_text::NodeUtils::GetAbsStart(*paragraph);
    const auto endsWord = [&](int position) {
        const Node* leaf = story->GetRootNode()->GetChildNode(position, qro_text::NODE_NONE);
        return !leaf || standsAlone(*leaf) || isSpace(paragraph->GetText()[position - start]);
    };
    // In "cat " with the caret at 3, the blank at 3 ends a word and the t at 2 doesn't, so the
    // place moves to 2 and cat is found. Between two blanks it stays. The first test keeps the
    // step within the paragraph.
    if (place.start > start && endsWord(place.start) && !endsWord(place.start - 1))
        place.start = place.end = place.start - 1;
    return findWord(document, place);
}

bool SelectWord(qro_write::Document& document, WriteSelection& selection) {
    const Range* focus = selection.GetFocusRange();
    const std::optional<Range> word = focus ? findWord(document, *focus) : std::nullopt;
    // Without a focus range or a word, the selection stays as it was.
    if (!word)
        return false;
    selectRange(selection, *word);
    return true;
}

}  // namespace qro_write_ctrl
