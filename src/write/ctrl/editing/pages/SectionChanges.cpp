/*
 * Finds the part of the body that a page command is about, and rewrites the properties of the
 * sections in it. FindSelectedBody gives that part, which ReachToPageStart can extend backwards,
 * and ChangeSections walks it section by section. Each change works on a copy, which is applied
 * through the edit of the scope only when the change reports true. ChangePages wraps such a change
 * so that columns and margins are fitted before the copy is applied.
 */
#include "write/ctrl/editing/pages/SectionChanges.h"

#include <algorithm>
#include <utility>

#include "write/ctrl/editing/edits/EditScope.h"
#include "write/ctrl/editing/edits/PropertyEditing.h"
#include "write/ctrl/editing/pages/SectionColumns.h"
#include "write/ctrl/fields/FieldContext.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/layout/query/CaretPlace.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_ctrl {

// Needs a focus range, which it dereferences unchecked; FindSelectedSection tests for one first.
std::optional<TextStretch> FindSelectedBody(WriteDocumentSession& session) {
    const WriteSelection& selection = session.GetSelection();
    const Range& focus = *selection.GetFocusRange();
    const qro_write::Story* story = session.GetDocument()->GetStory(focus.storyId);
    if (story && story->GetType() == qro_text::NODE_BODY)
        return TextStretch{focus.GetLow(), focus.GetHigh()};
    if (!IsInHeaderFooter(session))
        return std::nullopt;
    // The adjacent page index may be negative, and then the first page is taken.
    const PageLayout* page = session.GetDocumentView()->GetPageFlowLayout()->GetPage(
        std::max(selection.GetAdjacentPageIndex(), 0));
    // The stretch is empty, which is enough for ChangeSections to change the one section at the
    // start of the page.
    const int start = page ? page->GetStartPosition() : 0;
    return TextStretch{start, start};
}

const qro_write::SectionProperties* FindSelectedSection(WriteDocumentSession& session) {
    if (!session.GetSelection().GetFocusRange())
        return nullptr;
    const std::optional<TextStretch> part = FindSelectedBody(session);
    if (!part)
        return nullptr;
    const qro_text::CompositeNode& body = *session.GetDocument()->GetMainStory()->GetRootNode();
    const qro_text::Node* section = body.GetChildNode(part->start, qro_text::NODE_SECTION);
    return section ? static_cast<const qro_write::SectionNode*>(section)->GetSectionProperties()
                   : nullptr;
}

// Leaves the part alone when its page isn't known or doesn't begin before it. Otherwise, a caret
// at 50 on a page that starts at 30 gives 30 to 51. With an end of 50, the loop in ChangeSections
// would stop before a section that begins at 50.
TextStretch ReachToPageStart(WriteDocumentSession& session, const TextStretch& part) {
    const int index = FieldContext(session, -1).FindPage(part.start);
    const PageLayout* page =
        index >= 0 ? session.GetDocumentView()->GetPageFlowLayout()->GetPage(index) : nullptr;
    if (!page || page->GetStartPosition() >= part.start)
        return part;
    // A caret may stand at the start of its section.
    return {page->GetStartPosition(), std::max(part.end, part.start + 1)};
}

bool ChangeSections(EditScope& scope, const TextStretch& part, const SectionChange& change) {
    WriteDocumentSession& session = scope.GetSession();
    const qro_text::CompositeNode& body = *session.GetDocument()->GetMainStory()->GetRootNode();
    int position = part.start;
    bool changed = false;
    // The body runs before the test, so an empty part still changes the section around it.
    do {
        const qro_text::Node* node = body.GetChildNode(position, qro_text::NODE_SECTION);
        if (!node)
            return changed;
        const auto& section = static_cast<const qro_write::SectionNode&>(*node);
        // A section without properties starts from the defaults, so a change always gets an object
        // to work on.
        qro_write::SectionProperties properties;
        if (section.GetSectionProperties())
            properties = *section.GetSectionProperties();
        if (change(properties)) {
            ApplyNewSectionProperties(session, section, properties, &scope.GetEdit());
            changed = true;
        }
        // The next section begins where this one ends. The node is read after the change was
        // applied, so applying must leave it in place.
        position = node->GetStart() + static_cast<int>(node->GetSize());
    } while (position < part.end);
    return changed;
}

bool ChangePages(EditScope& scope, const TextStretch& part, const SectionChange& change) {
    const bool gutterAtTop = scope.GetSession().GetDocument()->GetDocProperties().GetGutterAtTop();
    return ChangeSections(scope, part, [&](qro_write::SectionProperties& section) {
        // Has to be measured before the change, because the old length is what the column widths
        // are compared with.
        const int before = GetLineLength(section, gutterAtTop);
        if (!change(section))
            return false;
        // Only the margins that are left tell how much room the columns have.
        qro_write::Cols columns = std::exchange(section.GetCols(), {});
        // Runs with default columns, so that old widths can't influence the margins. Only then is
        // the new line length final and FitColumns can use it.
        section.MakeRoomForText();
        FitColumns(columns, before, GetLineLength(section, gutterAtTop));
        section.SetCols(columns);
        // Once more, now that the fitted columns are back and count towards the room that the text
        // needs.
        section.MakeRoomForText();
        return true;
    });
}

}  // namespace qro_write_ctrl
