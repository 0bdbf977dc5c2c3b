/*
 * Switches the separate headers and footers of first or even pages on or off, and moves the caret
 * into the header that then counts. For first pages the switch lies in each section, for even
 * pages in the settings of the document. Switching on gives a section the stories it lacks;
 * switching off leaves their ids in place, so the same ones are used when the option comes back.
 * findHeader runs last, because it has to see the stories just added.
 */
#include "write/ctrl/editing/pages/ChangeHeaderFooterOption.h"

#include <algorithm>
#include <memory>

#include "ctrl/actions/EventCodes.h"
#include "text/formats/ParagraphFormat.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/PropertyEditing.h"
#include "write/ctrl/editing/pages/HeaderFooterStories.h"
#include "write/ctrl/editing/pages/SectionChanges.h"
#include "write/model/Story.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_ctrl {

using qro_write::SectionProperties;

namespace {

// The accessors of a header's or footer's story id.
struct Place {
    int (SectionProperties::*get)() const;
    void (SectionProperties::*set)(int);
    // The kind of story to make when the getter answers no id.
    int type;
};

constexpr Place FIRST_PAGE_PLACES[] = {
    {&SectionProperties::GetFirstHeader, &SectionProperties::SetFirstHeader, qro_text::NODE_HEADER},
    {&SectionProperties::GetFirstFooter, &SectionProperties::SetFirstFooter, qro_text::NODE_FOOTER},
};
constexpr Place EVEN_PAGES_PLACES[] = {
    {&SectionProperties::GetEvenHeader, &SectionProperties::SetEvenHeader, qro_text::NODE_HEADER},
    {&SectionProperties::GetEvenFooter, &SectionProperties::SetEvenFooter, qro_text::NODE_FOOTER},
};

// With one empty paragraph.
int addStory(EditScope& scope, int type) {
    const qro_write::Document& document = *scope.GetSession().GetDocument();
    qro_text::ParagraphFormat format;
    format.SetLogicalAlign(0);
    return addHeaderFooter(
        scope, type,
        std::unique_ptr<qro_text::ParagraphNode>(qro_text::NodeUtils::CreateParagraphNode(
            true, -1, document.GetFormatManager().GetParagraphFormats().Register(format))));
}

// An id below 0 means that the section has no such story. One that is there stays, so switching on
// twice adds nothing the second time.
template <size_t COUNT>
void addMissing(EditScope& scope, const Place (&places)[COUNT], SectionProperties& section) {
    for (const Place& place : places) {
        if ((section.*place.get)() < 0)
            (section.*place.set)(addStory(scope, place.type));
    }
}

// A section without a header has that of the section before it.
int findHeader(const qro_write::Document& document, int position,
               int (SectionProperties::*get)() const) {
    // The last id at or before the position wins. With sections at 0, 50 and 90 whose ids are 4,
    // -1 and 7, position 60 gives 4 and position 90 gives 7. If none has an id, the answer is -1.
    const qro_text::CompositeNode& body = *document.GetStory(-1)->GetRootNode();
    int found = -1;
    for (int index = 0; index < body.GetChildCount(); ++index) {
        const qro_text::Node& node = *body.GetChildNode(index);
        if (node.GetStart() > position || node.GetNodeType() != qro_text::NODE_SECTION)
            break;
        const auto* section =
            static_cast<const qro_write::SectionNode&>(node).GetSectionProperties();
        if (section && (section->*get)() >= 0)
            found = (section->*get)();
    }
    return found;
}

}  // namespace

bool ChangeHeaderFooterOption::Edit(EditScope& scope, int option, bool on) {
    scope.NotifyLater(qro_ctrl::EventCode::SELECTION_CHANGED);
    WriteDocumentSession& session = scope.GetSession();
    const std::optional<TextStretch> selected = FindSelectedBody(session);
    if (!selected || (option != FIRST_PAGE && option != EVEN_PAGES))
        return false;
    if (option == EVEN_PAGES) {
        qro_write::DocProperties settings = session.GetDocument()->GetDocProperties();
        settings.SetEvenAndOddHeaders(on);
        ApplyNewDocProperties(session, settings, &scope.GetEdit());
    }
    const TextStretch part = ReachToPageStart(session, *selected);
    const qro_text::CompositeNode& body = *session.GetDocument()->GetMainStory()->GetRootNode();
    const int first = body.GetChildIndex(part.start);
    const int lastOfPage = body.GetChildIndex(selected->start);
    // Keeps step with ChangeSections, and so relies on one call for each section, front to back,
    // beginning with the one at part.start.
    int index = first;
    ChangeSections(scope, part, [&](SectionProperties& section) {
        // Those behind it on the page go on with the headers and footers of the first one.
        const bool goesOn = index > first && index <= lastOfPage;
        ++index;
        // This comes before the test of goesOn, so every section gets the flag. If the part begins
        // in section 1 and the selection in section 3, sections 2 and 3 get the flag but no
        // stories, while a selected section 4 gets stories of its own.
        if (option == FIRST_PAGE)
            section.SetTitlePage(on);
        if (goesOn)
            return on || option == FIRST_PAGE;
        if (on && option == FIRST_PAGE)
            addMissing(scope, FIRST_PAGE_PLACES, section);
        else if (on)
            addMissing(scope, EVEN_PAGES_PLACES, section);
        // Switching even pages off changes nothing in a section, only the settings above.
        return on || option == FIRST_PAGE;
    });
    const auto getHeader = !on                    ? &SectionProperties::GetDefaultHeader
                           : option == FIRST_PAGE ? &SectionProperties::GetFirstHeader
                                                  : &SectionProperties::GetEvenHeader;
    const int header = findHeader(*session.GetDocument(), part.start, getHeader);
    // If no section up to there has such a header, the selection stays where it was.
    if (header >= 0)
        enterHeaderFooter(session, header);
    return true;
}

}  // namespace qro_write_ctrl
