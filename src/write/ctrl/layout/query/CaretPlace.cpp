/*
 * Turns arrow keys to fit the text direction, and tells from the story of a range whether it lies
 * in a header, footer or text box.
 */
#include "write/ctrl/layout/query/CaretPlace.h"

#include "write/ctrl/layout/PagedSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"

namespace qro_write_ctrl {

using qro_text::TextDirectionValue;

qro_ctrl::NavigationKey GetKeyTypeForTextFlow(TextDirectionValue::DIRECTION direction,
                                              qro_ctrl::NavigationKey key) {
    constexpr int ARROW_COUNT = 4;
    if (key < 0 || key >= ARROW_COUNT || !TextDirectionValue::IsVertical(direction))
        return key;
    // Three steps modulo four are one step back, so BT_LR turns against the other vertical
    // directions: key 0 becomes 3 there and 1 elsewhere.
    const int turn = direction == TextDirectionValue::BT_LR ? 3 : 1;
    return static_cast<qro_ctrl::NavigationKey>((key + turn) % ARROW_COUNT);
}

bool IsInHeaderFooter(PagedSession& session, const Range* range) {
    return range && GetDrawingContainerIndex(session.GetDocument()->GetStory(range->storyId)) ==
                        qro_write::DrawingGroupContainer::HEADER_FOOTER;
}

bool IsInHeaderFooter(PagedSession& session) {
    return IsInHeaderFooter(session, session.GetSelection().GetFocusRange());
}

bool IsInTextBox(PagedSession& session) {
    const Range* focus = session.GetSelection().GetFocusRange();
    // Without a focus range there is no story to look up, and the answer is false.
    const qro_write::Story* story =
        focus ? session.GetDocument()->GetStory(focus->storyId) : nullptr;
    return story && story->GetType() == qro_text::NODE_TEXTBOX;
}

}  // namespace qro_write_ctrl
