/*
 * Gives a part of the body its columns, and cuts that part out as a section of its own where the
 * extent asks for it. Edit turns the extent into two stretches: the sections to change, and the
 * text to select afterwards. beginSection puts in a break, cutOut calls it for both edges of a
 * selection, and ChangeSections then sets the columns. A break can move the text behind it, so the
 * stretches are worked out again after each one.
 */
#include "write/ctrl/editing/pages/ChangeColumnProperties.h"

#include <algorithm>
#include <optional>

#include "ctrl/actions/EventCodes.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/editing/pages/SectionChanges.h"
#include "write/ctrl/editing/pages/SectionColumns.h"
#include "write/ctrl/editing/text/InsertBreak.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_ctrl {

using qro_write::SectionProperties;

namespace {

int getSize(const qro_write::Story& story) {
    return static_cast<int>(story.GetRootNode()->GetSize());
}

// Whether the text of a paragraph ends at a position, and there is some.
bool endsText(const qro_write::Story& body, int position) {
    // A size of 1 is the mark alone. The parent must be a section, so paragraphs in table cells
    // don't count. For a paragraph at 10 with size 6, only position 15, that of its mark, gives
    // true.
    const qro_text::ParagraphNode* paragraph = GetParagraphNode(body, position);
    return paragraph && paragraph->GetSize() > 1 &&
           paragraph->GetParent()->GetNodeType() == qro_text::NODE_SECTION &&
           position + 1 == qro_text::NodeUtils::GetAbsStart(*paragraph) +
                               static_cast<int>(paragraph->GetSize());
}

bool endsSection(const qro_write::Story& body, int position) {
    const qro_text::Node* leaf = body.GetRootNode()->GetChildNode(position, qro_text::NODE_NONE);
    return leaf && leaf->GetNodeType() == qro_text::NODE_SECTION_BREAK;
}

// Answers where the section begins. The break takes the place of a paragraph's mark, so that no
// empty paragraph is left, which might have a number. Text from `kept` on stays before it.
std::optional<int> beginSection(EditScope& scope, const qro_write::Story& body, int position,
                                int type, int kept = -1) {
    WriteDocumentSession& session = scope.GetSession();
    // At the start of a paragraph, the mark before it is the one to replace. With "abc" at 0 to 2,
    // its mark at 3 and a position of 4, the break goes to 3, the mark now at 4 is removed, and
    // the new section begins at 4. Without `kept`, stepping back could pass the start of the part;
    // its default of -1 keeps the position from going below 0.
    if (position - 1 > kept && (endsText(body, position - 1) || endsSection(body, position - 1)))
        --position;
    // An edge that is there already serves as it is, and its break keeps its type.
    if (endsSection(body, position))
        return position + 1;
    // Asked before the break goes in, since that moves the mark. The last mark of the body stays.
    const bool replacesMark = endsText(body, position) && position + 1 < getSize(body);
    if (!InsertSectionBreak(session, body, position, type, &scope.GetEdit()))
        return std::nullopt;
    if (replacesMark)
        RemoveNodes(session, body.GetId(), position + 1, 1, &scope.GetEdit());
    return position + 1;
}

// Makes sections of the text, as far as it isn't one, and moves its edges with the new breaks.
bool cutOut(EditScope& scope, const qro_write::Story& body, TextStretch& part, int nextType) {
    // The end goes first, since a break there leaves the position of the start valid. A part that
    // reaches the last mark needs no break, as the body ends there anyway.
    if (part.end < getSize(body) - 1) {
        const std::optional<int> next = beginSection(scope, body, part.end, nextType, part.start);
        if (!next)
            return false;
        part.end = *next - 1;
    }
    if (part.start > 0) {
        const int size = getSize(body);
        const std::optional<int> start =
            beginSection(scope, body, part.start, SectionProperties::CONTINUOUS);
        if (!start)
            return false;
        // The end moves by as much as the body grew: by 1 if the break cut a paragraph in two, by
        // 0 if it replaced a mark or was there already.
        part = {*start, part.end + getSize(body) - size};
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

    const int size = getSize(*body);
    const int nextType = newColumn ? SectionProperties::NEXT_COLUMN : SectionProperties::CONTINUOUS;
    TextStretch part{focus.GetLow(), std::min(focus.GetHigh(), size - 1)};
    TextStretch selected = part;
    switch (extent) {
        case SECTION:
            // Only the section where the selection starts changes, while `selected` keeps its full
            // length.
            part.end = part.start;
            break;
        case FROM_HERE_ON:
            // At position 0 the first section begins anyway, so no break is needed.
            if (part.end > 0) {
                const std::optional<int> next = beginSection(scope, *body, part.end, nextType);
                if (!next)
                    return false;
                part.end = *next;
            }
            part.start = part.end;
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
        // The separator is set before this test, so that a change of the line alone counts too.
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
