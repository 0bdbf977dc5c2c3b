/*
 * Turns a header or footer group into a story of its own and ties it to the kind of page that its
 * word names. A constant table gives the node type and the section setter for a word; the
 * constructor adds the story, passes its id on and opens it, and OnEnd closes it, so that text
 * goes back to the story around it.
 */
#include "write/filter/rtf/story/HeaderDestination.h"

#include <algorithm>
#include <iterator>

#include "text/nodes/NodeType.h"
#include "write/filter/rtf/RTFContext.h"
#include "write/filter/rtf/story/RTFStory.h"
#include "write/model/Story.h"

namespace qro_write_filter {

namespace {

using qro_write::SectionProperties;

struct Kind {
    RTFWord word;
    int storyType;
    void (SectionProperties::*setter)(int);
};

constexpr Kind KINDS[] = {
    {RTFWord::HEADER, qro_text::NODE_HEADER, &SectionProperties::SetDefaultHeader},
    {RTFWord::HEADERR, qro_text::NODE_HEADER, &SectionProperties::SetDefaultHeader},
    {RTFWord::HEADERL, qro_text::NODE_HEADER, &SectionProperties::SetEvenHeader},
    {RTFWord::HEADERF, qro_text::NODE_HEADER, &SectionProperties::SetFirstHeader},
    {RTFWord::FOOTER, qro_text::NODE_FOOTER, &SectionProperties::SetDefaultFooter},
    {RTFWord::FOOTERR, qro_text::NODE_FOOTER, &SectionProperties::SetDefaultFooter},
    {RTFWord::FOOTERL, qro_text::NODE_FOOTER, &SectionProperties::SetEvenFooter},
    {RTFWord::FOOTERF, qro_text::NODE_FOOTER, &SectionProperties::SetFirstFooter},
};

}  // namespace

HeaderDestination::HeaderDestination(RTFContext& context, RTFWord word)
    : StoryDestination(context) {
    // The word must have an entry in KINDS, since the result of the search is used at once.
    const Kind& kind = *std::ranges::find(KINDS, word, &Kind::word);
    // The id goes into the defaults too, because ResetSection copies their properties into a
    // section that starts afresh. A later word with the same setter replaces it in both places.
    qro_write::Story& story = StoryBuilder::AddStory(context.GetDocument(), kind.storyType);
    (context.GetSection().properties.*kind.setter)(story.GetId());
    (context.GetSectionDefaults().properties.*kind.setter)(story.GetId());
    context.OpenStory(story);
}

void HeaderDestination::OnEnd() {
    GetContext().CloseStory();
}

}  // namespace qro_write_filter
