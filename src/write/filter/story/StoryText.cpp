/*
 * Takes the text of the story being read into its open paragraph and keeps a separate state for
 * each nested story. AddCharacters picks where character data goes, and what isn't diverted
 * reaches the paragraph through Append. Save and Restore work as a stack around an inner story.
 */
#include "write/filter/story/StoryText.h"

#include <algorithm>
#include <utility>

#include "math/model/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/model/nodes/HyphenatedText.h"
#include "write/model/nodes/NodeUtils.h"

namespace qro_write_filter {

void StoryText::Append(std::u16string_view text, int runFormatIndex) const {
    qro_text::ParagraphNode* paragraph = GetParagraph();
    if (!paragraph)
        return;
    if (frames.GetMathMode()) {
        qro_math::NodeUtils::AppendMathTextNode(*paragraph, text, nullptr, runFormatIndex,
                                                state.mathRunFormatIndex);
    } else {
        qro_write::NodeUtils::AppendTextNode(*paragraph, text, nullptr, runFormatIndex);
    }
}

void StoryText::AddCharacters(std::u16string_view text) {
    // The order counts: a collector takes even ignored data, and a run target takes text before
    // the paragraph can. Instructions and math text go to Append whole, without the handling of
    // hyphens.
    if (collector_)
        *collector_ += text;
    else if (state.characters == Characters::TEXT && state.runTarget)
        *state.runTarget += text;
    else if (state.characters == Characters::TEXT && GetParagraph() && !frames.GetMathMode())
        qro_write::appendHyphenatedText(*GetParagraph(), text, state.runFormatIndex,
                                        [this](std::u16string_view part) { Append(part); });
    else if (state.characters != Characters::IGNORED)
        Append(text);
}

void StoryText::Save() {
    savedStates_.push_back(std::exchange(state, {}));
    // The collector isn't part of the state, so Restore doesn't bring it back.
    collector_ = nullptr;
}

void StoryText::Restore() {
    if (savedStates_.empty())
        return;
    state = std::move(savedStates_.back());
    savedStates_.pop_back();
}

// What an open deletion holds will go: a place in it is where the deletion began.
int StoryText::GetOffset(const qro_text::CompositeNode& node) const {
    // In an open paragraph of size 12 whose deletion began at 8, the offset is 8.
    const int size = static_cast<int>(node.GetSize());
    return &node == GetParagraph() && state.deletionStart >= 0 ? std::min(size, state.deletionStart)
                                                               : size;
}

}  // namespace qro_write_filter
