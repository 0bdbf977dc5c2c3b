/*
 * Builds the story for the text of a comment, and finds the words that a comment at a caret is
 * about. The first splits plain text into paragraphs at line breaks. The second tries the field
 * around the caret, then reads backwards from it to a letter or digit and lets findWord widen that
 * to a word.
 */
#include "write/ctrl/editing/references/Comments.h"

#include <algorithm>

#include "base/characters/CharacterType.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/navigation/WordSelection.h"
#include "write/ctrl/readers/ReverseParagraphReader.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/nodes/DirectedText.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

std::unique_ptr<qro_write::Story> makeCommentStory(qro_write::Document& document, int id,
                                                   std::u16string_view text) {
    auto story = std::make_unique<qro_write::Story>(id, qro_text::NODE_COMMENT_STORY);
    story->SetOwnerStory(document.GetMainStory());
    for (bool more = true; more;) {
        // Without a line break, the end is the size of the text, and this is the last round.
        const size_t end = std::min(text.find_first_of(u"\r\n"), text.size());
        std::unique_ptr<qro_text::ParagraphNode> line(
            qro_text::NodeUtils::CreateParagraphNode(false, 0, -1));
        qro_write::appendDirectedText(*line, text.substr(0, end), 0, document.GetFormatManager());
        qro_text::NodeUtils::AppendParagraphBreakNode(*line, nullptr, 0);
        story->GetRootNode()->Append(line.release(), nullptr);
        more = end < text.size();
        // A pair of CR and LF counts as one break: "ab\r\ncd" has its end at 2, loses 4 characters
        // and leaves "cd". In the last round, more adds 0, so no more is removed than there is.
        // Empty text still gives one paragraph, and a break at the very end gives an empty one
        // after it.
        text.remove_prefix(text.substr(end).starts_with(u"\r\n") ? end + 2 : end + more);
    }
    return story;
}

std::optional<Range> findCommentedText(qro_write::Document& document, const Range& caret) {
    using qro_base::CharacterType;
    constexpr int FARTHEST = 3;  // in paragraphs
    const qro_write::Story* story = document.GetStory(caret.storyId);
    if (!story)
        return std::nullopt;
    qro_text::CompositeNode& root = *story->GetRootNode();
    Range range = caret;
    // A caret behind the last node is moved back onto it, since no leaf could be found there.
    range.start = std::min(caret.GetLow(), static_cast<int>(root.GetSize()) - 1);
    if (const qro_write::Field* field = story->GetFieldManager().FindOuterField(range.start)) {
        range.start = field->GetBeginPos();
        // The end position is that of the field's last node, so one is added to include it.
        range.end = field->GetEndPos() + 1;
        return range;
    }
    const qro_text::Node* leaf = root.GetChildNode(range.start, qro_text::NODE_NONE);
    if (!leaf)
        return std::nullopt;
    qro_write_filter::WriteFormatResolveHandler formats(document);
    ReverseParagraphReader reader(formats, true);
    qro_text_ctrl::CharInfo info;
    int type = 0;
    bool changed = false;
    int marks = 0;
    // Reads back one character at a time, across paragraphs. The fourth paragraph break ends the
    // search, as does the beginning of what the reader can reach.
    for (bool more = reader.Init(root, *qro_text::NodeUtils::GetTopNode(*leaf), range.start);
         more && marks <= FARTHEST &&
         reader.GetState() == ReverseParagraphReader::STATE_PARAGRAPH &&
         reader.Read(info, type, changed);) {
        marks += type == qro_text::NODE_PARAGRAPH_BREAK;
        // Spaces and punctuation are passed over, so a caret after "word. " still finds the word.
        if (type == qro_text::NODE_TEXT && (CharacterType::charTypes[info.code & 0xFFFF] &
                                            (CharacterType::DIGIT | CharacterType::LETTER))) {
            // Both edges go to the character that was found, as the caret itself may be far behind
            // it.
            range.start = range.end = info.pos;
            return findWord(document, range);
        }
    }
    return std::nullopt;
}

}  // namespace qro_write_ctrl
