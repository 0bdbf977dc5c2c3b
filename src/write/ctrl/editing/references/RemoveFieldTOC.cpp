#include "write/ctrl/editing/references/RemoveFieldTOC.h"

#include <algorithm>

#include "ctrl/actions/EventCodes.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/queries/ContentsQueries.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"

namespace qro_write_ctrl {

bool RemoveFieldTOC::CanEdit(const WriteDocumentSession& session, bool /*atSelection*/) {
    return session.GetSelection().GetAllRanges().size() <= 1;
}

bool RemoveFieldTOC::Edit(EditScope& scope, bool atSelection) {
    WriteDocumentSession& session = scope.GetSession();
    const qro_write::Field* contents = getTOC(session, atSelection);
    if (!contents)
        return true;
    const qro_write::Story& body = *session.GetDocument()->GetMainStory();
    const int begin = contents->GetBeginPos();
    const int end = contents->GetEndPos() + 1;
    const auto getSize = [&body] { return static_cast<int>(body.GetRootNode()->GetSize()); };
    const int size = getSize();
    if (!RemoveNodes(session, body.GetId(), begin, end - begin, &scope.GetEdit()))
        return false;
    // Text before the table joins that behind it again.
    if (size - getSize() < end - begin &&
        !RemoveNodes(session, body.GetId(), begin, 1, &scope.GetEdit()))
        return false;
    const int removed = size - getSize();
    // What is selected elsewhere in the body moves with its text.
    const auto follow = [=](int position) {
        return position < end ? std::min(position, begin) : position - removed;
    };
    WriteSelection& selection = session.GetSelection();
    const Range focus = *selection.GetFocusRange();
    if (session.GetDocument()->GetStory(focus.storyId) == &body)
        selection.SetFocusEdges(follow(focus.start), follow(focus.end));
    scope.NotifyLater(qro_ctrl::EventCode::SELECTION_CHANGED);
    return true;
}

}  // namespace qro_write_ctrl
