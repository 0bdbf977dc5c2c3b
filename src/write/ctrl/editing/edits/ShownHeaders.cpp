/*
 * Keeps the pages behind a removal or an insertion under the same headers and footers. A
 * ShownHeaders holds six story ids in the order of KINDS, either as a section shows them or as it
 * names them itself. Keep and Fill compare them with what a section shows now and write the
 * differences into a copy of its properties, which ApplyNewSectionProperties then puts in place.
 * HeadersBehind takes such records before the text goes, and applies them afterwards.
 */
#include "write/ctrl/editing/edits/ShownHeaders.h"

#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/PropertyEditing.h"
#include "write/ctrl/editing/pages/HeaderFooterStories.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/pages/HeaderFooterChoice.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Placeholder.h"
#include "write/model/Story.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/SectionNode.h"

namespace qro_write_ctrl {

using qro_write::SectionNode;
using qro_write::SectionProperties;
using qro_write::Story;

namespace {

// Callers count on null for a place without a section, such as the one after the last.
const SectionNode* findSection(const qro_write::Document& document, int index) {
    const qro_text::CompositeNode& body = *document.GetStory(-1)->GetRootNode();
    return static_cast<const SectionNode*>(body.GetChildNode(index));
}

// Not one that only fills the place.
bool isHeader(const qro_write::Document& document, int id) {
    const Story* story = id < 0 ? nullptr : document.GetStory(id);
    return story && !qro_write::isPlaceholder(*story);
}

// A root of size 1 or less has nothing to show, so such a header counts as empty though it exists.
bool saysSomething(const qro_write::Document& document, int id) {
    return isHeader(document, id) && document.GetStory(id)->GetRootNode()->GetSize() > 1;
}

int addEmptyHeader(WriteDocumentSession& session, int type, qro_ctrl::CompoundEdit* edit) {
    return addHeaderFooter(session, type,
                           std::unique_ptr<qro_text::ParagraphNode>(
                               qro_write::NodeUtils::CreateParagraphNode(true, -1, -1)),
                           edit);
}

}  // namespace

const std::array<ShownHeaders::Kind, 6> ShownHeaders::KINDS = {{
    {&SectionProperties::GetDefaultHeader, &SectionProperties::SetDefaultHeader,
     qro_text::NODE_HEADER},
    {&SectionProperties::GetEvenHeader, &SectionProperties::SetEvenHeader, qro_text::NODE_HEADER},
    {&SectionProperties::GetFirstHeader, &SectionProperties::SetFirstHeader, qro_text::NODE_HEADER},
    {&SectionProperties::GetDefaultFooter, &SectionProperties::SetDefaultFooter,
     qro_text::NODE_FOOTER},
    {&SectionProperties::GetEvenFooter, &SectionProperties::SetEvenFooter, qro_text::NODE_FOOTER},
    {&SectionProperties::GetFirstFooter, &SectionProperties::SetFirstFooter, qro_text::NODE_FOOTER},
}};

ShownHeaders::ShownHeaders(const qro_write::Document& document, int sectionIndex) {
    const bool isThere = findSection(document, sectionIndex) != nullptr;
    for (size_t kind = 0; kind < KINDS.size(); ++kind)
        ids_[kind] = isThere ? findHeaderFooter(document, sectionIndex, KINDS[kind].get) : -1;
}

ShownHeaders::ShownHeaders(const SectionProperties& section) {
    for (size_t kind = 0; kind < KINDS.size(); ++kind)
        ids_[kind] = (section.*KINDS[kind].get)();
}

void ShownHeaders::Write(SectionProperties& section) const {
    for (size_t kind = 0; kind < KINDS.size(); ++kind)
        (section.*KINDS[kind].set)(ids_[kind]);
}

void ShownHeaders::Clear(SectionProperties& section) {
    for (const Kind& kind : KINDS)
        (section.*kind.set)(-1);
}

// Say the section names none and the one before shows 9. If 9 is wanted, nothing is written and
// the section goes on inheriting. If 7 is wanted, it gets 7 as its own. If none is wanted and 9
// has text, it gets a new empty header, which stops 9 from showing.
ShownHeaders ShownHeaders::Name(WriteDocumentSession& session, const ShownHeaders& before,
                                SectionProperties& section, qro_ctrl::CompoundEdit* edit) const {
    const qro_write::Document& document = *session.GetDocument();
    ShownHeaders shown(section);
    for (size_t kind = 0; kind < KINDS.size(); ++kind) {
        int& id = shown.ids_[kind];
        if (!isHeader(document, id) && before.ids_[kind] >= 0)
            id = before.ids_[kind];
        const int wanted = ids_[kind];
        // When no real header is wanted, it's enough that nothing with text shows. Only a wanted
        // placeholder with no id in its place still has to be written.
        if (isHeader(document, wanted) ? wanted == id
                                       : !saysSomething(document, id) && (id >= 0 || wanted < 0))
            continue;
        id = saysSomething(document, id) && !isHeader(document, wanted)
                 ? addEmptyHeader(session, KINDS[kind].storyType, edit)
                 : wanted;
        (section.*KINDS[kind].set)(id);
    }
    return shown;
}

void ShownHeaders::Keep(WriteDocumentSession& session, int sectionIndex,
                        qro_ctrl::CompoundEdit* edit) const {
    const qro_write::Document& document = *session.GetDocument();
    const SectionNode* section = findSection(document, sectionIndex);
    // Compared by what shows, not by what is named, so a section that inherits the right ids isn't
    // given its own.
    if (!section || ShownHeaders(document, sectionIndex).ids_ == ids_)
        return;
    SectionProperties properties = LayoutUtils::GetSectionProperties(section);
    Name(session, ShownHeaders(document, sectionIndex - 1), properties, edit);
    ApplyNewSectionProperties(session, *section, properties, edit);
}

void ShownHeaders::Fill(WriteDocumentSession& session, int sectionIndex,
                        qro_ctrl::CompoundEdit* edit) const {
    const qro_write::Document& document = *session.GetDocument();
    const SectionNode* section = findSection(document, sectionIndex);
    if (!section)
        return;
    const ShownHeaders shown(document, sectionIndex);
    SectionProperties properties = LayoutUtils::GetSectionProperties(section);
    bool isFilled = false;
    for (size_t kind = 0; kind < KINDS.size(); ++kind) {
        // Only gaps are filled: a header with text stays, even when the record has another one.
        if (saysSomething(document, shown.ids_[kind]) || !saysSomething(document, ids_[kind]))
            continue;
        (properties.*KINDS[kind].set)(ids_[kind]);
        isFilled = true;
    }
    if (isFilled)
        ApplyNewSectionProperties(session, *section, properties, edit);
}

HeadersBehind::HeadersBehind(const qro_write::Document& document, const Story& story, int start,
                             int end) {
    if (story.GetType() != qro_text::NODE_BODY)
        return;
    const qro_text::CompositeNode& body = *story.GetRootNode();
    const int first = body.GetChildIndex(start);
    const int last = body.GetChildIndex(end);
    // Text from the middle of section 2 into section 4 gives first 2, and records what 4 and 5
    // show while both still have their indexes. Within one section no break goes, and nothing is
    // recorded.
    if (first < last)
        sections_ = {first, start == body.GetChildNode(first)->GetStart(),
                     ShownHeaders(document, last), ShownHeaders(document, last + 1)};
}

void HeadersBehind::Keep(WriteDocumentSession& session, qro_ctrl::CompoundEdit* edit) const {
    if (!sections_)
        return;
    if (sections_->isWhole) {
        // All of the first section went, so the one in which the text ended now stands at its
        // index. The one after it still follows the same section.
        sections_->atEnd.Keep(session, sections_->first, edit);
        return;
    }
    // Two sections have joined, and look like the first one. What only the other one had to say
    // would be lost.
    sections_->atEnd.Fill(session, sections_->first, edit);
    // Comes after Fill, since this section may inherit what Fill has just changed. With first 2,
    // the old section 5 now stands at 3.
    sections_->afterEnd.Keep(session, sections_->first + 1, edit);
}

}  // namespace qro_write_ctrl
