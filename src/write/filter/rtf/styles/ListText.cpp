/*
 * Keeps the written number of a paragraph as pieces with their own character formats, until
 * Release either puts them into the paragraph or drops them.
 */
#include "write/filter/rtf/styles/ListText.h"

#include <utility>

#include "write/filter/rtf/RTFContext.h"
#include "write/filter/rtf/story/RTFStory.h"
#include "write/model/nodes/NodeUtils.h"

namespace qro_write_filter {

void ListText::Add(std::u16string_view text, const TextState& state) {
    if (!state.characters->IsGone())
        pieces_.push_back({std::u16string(text), state.characters});
}

void ListText::Release(RTFContext& context) {
    if (pieces_.empty())
        return;
    // Taken out before the decision, so that dropped pieces don't turn up in a later paragraph.
    const std::vector<Piece> pieces = std::exchange(pieces_, {});
    // A list that ListOverrideDestination didn't register is missing here, and its paragraphs keep
    // the written number.
    if (context.GetLists().contains(context.GetState().paragraph->list))
        return;
    StoryBuilder& builder = context.GetStory().builder;
    TextState state = context.GetState();
    for (const Piece& piece : pieces) {
        state.characters = piece.characters;
        const int format = context.GetFormats().GetRunFormat(state);
        // A tab arrives as a piece of its own, so comparing the whole text is enough.
        if (piece.text == u"\t")
            qro_write::NodeUtils::AppendTabNode(builder.GetParagraph(), nullptr, format);
        else
            builder.AppendText(piece.text, format);
    }
}

}  // namespace qro_write_filter
