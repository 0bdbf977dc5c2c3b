#include "write/ctrl/editing/pages/ApplyPageNumber.h"

#include <algorithm>
#include <map>
#include <memory>
#include <optional>
#include <string_view>
#include <utility>
#include <vector>

#include "ctrl/actions/EventCodes.h"
#include "text/formats/ParagraphFormat.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/editing/pages/HeaderFooterStories.h"
#include "write/ctrl/editing/pages/PageNumberParagraph.h"
#include "write/ctrl/editing/pages/SectionChanges.h"
#include "write/ctrl/fields/FieldContext.h"
#include "write/ctrl/fields/FieldNodes.h"
#include "write/ctrl/fields/FieldWords.h"
#include "write/ctrl/fields/PageField.h"
#include "write/ctrl/layout/pages/HeaderFooterChoice.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/model/Story.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_ctrl {

using qro_write::Field;
using qro_write::SectionProperties;

namespace {

// The accessors of a header's or footer's story id.
struct StorySlot {
    int (SectionProperties::*get)() const;
    void (SectionProperties::*set)(int);
};

// By kind and slot.
constexpr StorySlot SLOTS[][3] = {
    {{&SectionProperties::GetFirstHeader, &SectionProperties::SetFirstHeader},
     {&SectionProperties::GetDefaultHeader, &SectionProperties::SetDefaultHeader},
     {&SectionProperties::GetEvenHeader, &SectionProperties::SetEvenHeader}},
    {{&SectionProperties::GetFirstFooter, &SectionProperties::SetFirstFooter},
     {&SectionProperties::GetDefaultFooter, &SectionProperties::SetDefaultFooter},
     {&SectionProperties::GetEvenFooter, &SectionProperties::SetEvenFooter}},
};

std::u16string_view getInstruction(int numberFormat) {
    switch (numberFormat) {
        case 2:
            return u" PAGE  \\* ALPHABETIC ";
        case 3:
            return u" PAGE  \\* alphabetic ";
        case 7:
            return u" PAGE  \\* ArabicDash ";
        case 44:
            return u" PAGE  \\* ROMAN ";
        case 45:
            return u" PAGE  \\* roman ";
        default:
            return u" PAGE ";
    }
}

int getLogicalAlign(int alignment) {
    constexpr int CENTRE = 2;
    constexpr int RIGHT = 3;
    return alignment == CENTRE ? 1 : alignment == RIGHT ? 2 : 0;
}

// The slot whose header the page shows, as its layout chooses it.
int findSlot(WriteDocumentSession& session, int pageIndex) {
    const PageLayout* page = session.GetDocumentView()->GetPageFlowLayout()->GetPage(pageIndex);
    const qro_write::Document& document = *session.GetDocument();
    const auto* section = page ? static_cast<const qro_write::SectionNode*>(
                                     document.GetStory(-1)->GetRootNode()->GetChildNode(
                                         page->GetStartPosition(), qro_text::NODE_SECTION))
                               : nullptr;
    const SectionProperties* properties = section ? section->GetSectionProperties() : nullptr;
    if (properties && properties->GetTitlePage() && section->GetStart() == page->GetStartPosition())
        return ApplyPageNumber::FIRST_PAGE;
    return page && !page->IsOddPage() && document.GetDocProperties().GetEvenAndOddHeaders()
               ? ApplyPageNumber::EVEN_PAGES
               : ApplyPageNumber::DEFAULT;
}

// The section whose header is shown on the page with a position of the body.
int findSectionOfPage(WriteDocumentSession& session, int position) {
    const TextStretch page = ReachToPageStart(session, {position, position});
    return session.GetDocument()->GetMainStory()->GetRootNode()->GetChildIndex(page.start);
}

// What the pages of a section show now, and where the caret goes in it.
struct NumberedStory {
    int id;
    int caret;
    bool isNew;
};

// Numbers the headers or footers of sections, from the first one on.
class SectionNumbering {
public:
    SectionNumbering(EditScope& scope, int kind, int alignment, int numberFormat)
        : scope_(scope),
          document_(*scope.GetSession().GetDocument()),
          type_(kind == ApplyPageNumber::HEADER ? qro_text::NODE_HEADER : qro_text::NODE_FOOTER),
          places_(SLOTS[kind]),
          alignment_(getLogicalAlign(alignment)),
          instruction_(getInstruction(numberFormat)) {}

    // `goesOn` tells that the section begins in the middle of a page that is numbered already.
    NumberedStory Number(int sectionIndex, SectionProperties& section, int slot, bool goesOn) {
        const StorySlot& place = places_[slot];
        const int old = findHeaderFooter(document_, sectionIndex, place.get);
        const auto known = numbered_.find(old);
        const bool isShared = known != numbered_.end() && (goesOn || !known->second.isNew);
        const NumberedStory story = isShared ? known->second : Number(old);
        if (story.isNew && story.id != old)
            (section.*place.set)(story.id);
        numbered_[old] = numbered_[story.id] = story;
        return story;
    }

private:
    NumberedStory Number(int old) {
        const qro_write::Story* story = old >= 0 ? document_.GetStory(old) : nullptr;
        if (story && saysMoreThanPageNumbers(document_, *story))
            return {old, addPageNumber(scope_, *story, alignment_, instruction_), false};
        return {Add(), 0, true};
    }

    // The page's own header has the result; the field itself shows none.
    int Add() {
        qro_text::ParagraphFormat format;
        format.SetLogicalAlign(alignment_);
        std::unique_ptr<qro_text::ParagraphNode> paragraph(qro_text::NodeUtils::CreateParagraphNode(
            false, -1, document_.GetFormatManager().GetParagraphFormats().Register(format)));
        auto field = std::make_unique<PageField>();
        appendField(*paragraph, *field, instruction_, {}, -1);
        qro_text::NodeUtils::AppendParagraphBreakNode(*paragraph, nullptr, -1);
        const int id = addHeaderFooter(scope_, type_, std::move(paragraph));
        giveBackField(*document_.GetStory(id), std::move(field));
        return id;
    }

    EditScope& scope_;
    const qro_write::Document& document_;
    const int type_;
    const StorySlot (&places_)[3];
    const int alignment_;
    const std::u16string_view instruction_;
    std::map<int, NumberedStory> numbered_;  // by the story that was there, and by its own id
};

// From the last one, as one may stand in another.
void removePageFields(EditScope& scope, int storyId) {
    WriteDocumentSession& session = scope.GetSession();
    const qro_write::Story* story = session.GetDocument()->GetStory(storyId);
    if (!story)
        return;
    std::vector<int> begins;
    for (const Field* field : story->GetFieldManager().GetAllFields()) {
        if (field->GetType() == FieldType::PAGE && field->GetBeginNode() && field->GetEndNode())
            begins.push_back(field->GetBeginPos());
    }
    for (auto begin = begins.rbegin(); begin != begins.rend(); ++begin) {
        const Field* field = findFieldAt(*story, *begin);
        if (field)
            RemoveNodes(session, storyId, *begin, field->GetEndPos() + 1 - *begin,
                        &scope.GetEdit());
    }
}

void removeNumbers(EditScope& scope, int pageIndex) {
    WriteDocumentSession& session = scope.GetSession();
    const PageLayout* page = session.GetDocumentView()->GetPageFlowLayout()->GetPage(pageIndex);
    if (!page)
        return;
    for (const PageLayout::HeaderFooterInfo* info :
         {page->GetHeaderInfo(), page->GetFooterInfo()}) {
        if (info)
            removePageFields(scope, info->GetStoryId());
    }
    const int storyId = session.GetSelection().GetFocusRange()->storyId;
    const bool isInBody =
        session.GetDocument()->GetStory(storyId) == session.GetDocument()->GetMainStory();
    if (!isInBody && scope.GetEdit().GetEditCount() > 0)
        session.GetSelection().SetCaret(storyId, 0);
}

}  // namespace

bool ApplyPageNumber::CanEdit(const WriteDocumentSession& session, int kind, int slot,
                              int /*alignment*/, bool /*show*/, int /*numberFormat*/) {
    return session.GetSelection().GetAllRanges().size() < 2 && (kind == HEADER || kind == FOOTER) &&
           slot >= OF_CURRENT_PAGE && slot <= EVEN_PAGES;
}

bool ApplyPageNumber::Edit(EditScope& scope, int kind, int slot, int alignment, bool show,
                           int numberFormat) {
    WriteDocumentSession& session = scope.GetSession();
    scope.NotifyLater(qro_ctrl::EventCode::SELECTION_CHANGED);
    const std::optional<TextStretch> part = FindSelectedBody(session);
    if (!part)
        return false;
    const int pageIndex = std::max(FieldContext(session, -1).FindPage(part->start), 0);
    if (!show) {
        removeNumbers(scope, pageIndex);
        return true;
    }
    const int chosen = slot == OF_CURRENT_PAGE ? findSlot(session, pageIndex) : slot;
    const qro_text::CompositeNode& body = *session.GetDocument()->GetMainStory()->GetRootNode();
    const TextStretch reached = ReachToPageStart(session, *part);
    const int first = body.GetChildIndex(reached.start);
    const int lastOfPage = body.GetChildIndex(part->start);
    const int shown = findSectionOfPage(session, std::max(part->start, part->end - 1));
    SectionNumbering numbering(scope, kind, alignment, numberFormat);
    int index = first;
    std::optional<NumberedStory> entered;
    ChangeSections(scope, reached, [&](SectionProperties& section) {
        const bool goesOn = index > first && index <= lastOfPage;
        // Later sections without a cover have nothing else on their first page than on the others.
        const bool hasNoCover = slot == OF_CURRENT_PAGE && chosen == FIRST_PAGE && index > first &&
                                !goesOn && !section.GetTitlePage();
        const int own = hasNoCover ? int{DEFAULT} : chosen;
        const NumberedStory story = numbering.Number(index, section, own, goesOn);
        if (index <= std::max(shown, first))
            entered = story;
        ++index;
        // A cover that is kept clean stays so.
        if (own == FIRST_PAGE)
            section.SetTitlePage(true);
        return true;
    });
    if (!entered)
        return false;
    enterHeaderFooter(session, entered->id, entered->caret);
    return true;
}

}  // namespace qro_write_ctrl
