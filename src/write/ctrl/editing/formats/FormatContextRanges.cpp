#include "write/ctrl/editing/formats/FormatContext.h"

#include "base/characters/CharacterType.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/readers/ReverseParagraphReader.h"
#include "write/ctrl/readers/VisibleParagraphReader.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

namespace {

bool isWordCharacter(const qro_text_ctrl::CharInfo& character) {
    using qro_base::CharacterType;
    constexpr uint32_t LAST_CONTROL = 20;
    constexpr uint32_t FIRST_SUPPLEMENTARY = 0x10000;
    return character.code >= FIRST_SUPPLEMENTARY ||
           (character.code > LAST_CONTROL &&
            !(CharacterType::charTypes[character.code] & CharacterType::WHITE_SPACE));
}

// Reads on while there are characters of a word within the paragraph. Answers the last one's
// position, -1 for none.
template <typename Reader>
int findWordEdge(const qro_write::Document& document, const qro_write::Story& story,
                 const qro_text::ParagraphNode& paragraph, int start) {
    qro_write_filter::WriteFormatResolveHandler resolver(
        const_cast<qro_write::Document&>(document));
    Reader reader(resolver, true);
    int edge = -1;
    if (!reader.Init(*story.GetRootNode(), *qro_text::NodeUtils::GetTopNode(paragraph), start))
        return edge;
    qro_text_ctrl::CharInfo character;
    int nodeType = 0;
    bool formatChanged = false;
    while (reader.Read(character, nodeType, formatChanged) &&
           reader.GetParagraphNode() == &paragraph && isWordCharacter(character))
        edge = character.pos;
    return edge;
}

}  // namespace

Range FormatContext::GetRunFormatTargetRange(const qro_write::Document& document,
                                             const Range& range) {
    Range target = range;
    target.start = range.GetLow();
    target.end = range.GetHigh();
    const qro_write::Story* story = document.GetStory(range.storyId);
    const int caret = target.start;
    const auto* paragraph = story && range.IsEmpty() ? GetParagraphNode(*story, caret) : nullptr;
    if (!paragraph)
        return target;
    const int start = qro_text::NodeUtils::GetAbsStart(*paragraph);
    const int end = start + static_cast<int>(paragraph->GetSize());
    // Behind text, it is only meant for what is typed next.
    if (caret == end - 1 && !HasText(*paragraph))
        target.end = end;
    if (caret == end - 1 || caret == start)
        return target;
    const int first = findWordEdge<ReverseParagraphReader>(document, *story, *paragraph, caret - 1);
    const int last = findWordEdge<VisibleParagraphReader>(document, *story, *paragraph, caret);
    if (first >= 0 && last >= 0) {
        target.start = first;
        target.end = last + 1;
    }
    return target;
}

}  // namespace qro_write_ctrl
