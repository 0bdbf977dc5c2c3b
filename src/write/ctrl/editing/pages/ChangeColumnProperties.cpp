#include "write/ctrl/editing/pages/ChangeColumnProperties.h"

#include <algorithm>

#include "ctrl/actions/EventCodes.h"
#include "write/ctrl/editing/pages/SectionChanges.h"
#include "write/ctrl/editing/pages/SectionColumns.h"
#include "write/ctrl/editing/text/InsertBreak.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/model/Story.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_ctrl {

using qro_write::SectionProperties;

namespace {

// Makes sections of the text, as far as it isn't one, and moves its edges behind the new breaks.
bool cutOut(EditScope& scope, const qro_write::Story& body, TextStretch& part, int nextType) {
    WriteDocumentSession& session = scope.GetSession();
    const int last = static_cast<int>(body.GetRootNode()->GetSize()) - 1;
    if (part.end < last && !InsertSectionBreak(session, body, part.end, nextType, &scope.GetEdit()))
        return false;
    if (part.start > 0) {
        if (!InsertSectionBreak(session, body, part.start, SectionProperties::CONTINUOUS,
                                &scope.GetEdit()))
            return false;
        ++part.start;
        ++part.end;
    }
    return true;
}

}  // namespace

bool ChangeColumnProperties::Edit(EditScope& scope, int columns, bool separator, int extent,
                                  bool newColumn) {
    WriteDocumentSession& session = scope.GetSession();
    const qro_write::Document& document = *session.GetDocument();
    WriteSelection& selection = session.GetSelection();
    const Range focus = *selection.GetFocusRange();
    const qro_write::Story* body = document.GetStory(focus.storyId);
    if (selection.GetType() != WriteSelection::TEXT || !body ||
        body->GetType() != qro_text::NODE_BODY)
        return false;

    const int size = static_cast<int>(body->GetRootNode()->GetSize());
    const int nextType = newColumn ? SectionProperties::NEXT_COLUMN : SectionProperties::CONTINUOUS;
    TextStretch part{focus.GetLow(), std::min(focus.GetHigh(), size - 1)};
    TextStretch selected = part;
    switch (extent) {
        case SECTION:
            part.end = part.start;
            break;
        case FROM_HERE_ON:
            part.start = part.end;
            if (part.start > 0) {
                if (!InsertSectionBreak(session, *body, part.start, nextType, &scope.GetEdit()))
                    return false;
                ++part.start;
            }
            part.end = part.start;
            selected = part;
            break;
        case SELECTED_TEXT:
            if (focus.IsEmpty() || !cutOut(scope, *body, part, nextType))
                return false;
            selected = part;
            break;
        case SELECTED_SECTIONS:
            break;
        case DOCUMENT:
            part = {0, size};
            break;
        default:
            return false;
    }

    const bool gutterAtTop = document.GetDocProperties().GetGutterAtTop();
    ChangeSections(scope, part, [&](SectionProperties& section) {
        qro_write::Cols wanted = MakeColumns(columns, section, gutterAtTop);
        wanted.SetSeparator(separator);
        if (wanted == section.GetCols())
            return false;
        section.SetCols(wanted);
        return true;
    });
    selectRange(selection, Range(body->GetId(), selected.start, selected.end, Range::FORWARD,
                                 Range::FORWARD, -1, -1));
    scope.NotifyLater(qro_ctrl::EventCode::SELECTION_CHANGED);
    return true;
}

}  // namespace qro_write_ctrl
