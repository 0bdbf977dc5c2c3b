#include "write/ctrl/editing/pages/ApplyPageNumber.h"

#include <algorithm>
#include <memory>
#include <string_view>
#include <utility>
#include <vector>

#include "ctrl/actions/EventCodes.h"
#include "text/formats/ParagraphFormat.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/editing/pages/HeaderFooterStories.h"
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

using SetStory = void (SectionProperties::*)(int);

// By kind and slot.
constexpr SetStory SET_STORY[][3] = {
    {&SectionProperties::SetFirstHeader, &SectionProperties::SetDefaultHeader,
     &SectionProperties::SetEvenHeader},
    {&SectionProperties::SetFirstFooter, &SectionProperties::SetDefaultFooter,
     &SectionProperties::SetEvenFooter},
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

// Whether there is anything in the header or footer for the first page of a section.
bool fillsFirstPage(const qro_write::Document& document, int sectionIndex) {
    const auto isFilled = [&](int (SectionProperties::*getId)() const) {
        const int id = findHeaderFooter(document, sectionIndex, getId);
        return id >= 0 && document.GetStory(id)->GetRootNode()->GetSize() > 1;
    };
    return isFilled(&SectionProperties::GetFirstHeader) ||
           isFilled(&SectionProperties::GetFirstFooter);
}

// The page's own header has the result; the field itself shows none.
int addNumberedStory(EditScope& scope, int type, int alignment, int numberFormat) {
    const qro_write::Document& document = *scope.GetSession().GetDocument();
    qro_text::ParagraphFormat format;
    format.SetLogicalAlign(getLogicalAlign(alignment));
    std::unique_ptr<qro_text::ParagraphNode> paragraph(qro_text::NodeUtils::CreateParagraphNode(
        false, -1, document.GetFormatManager().GetParagraphFormats().Register(format)));
    auto field = std::make_unique<PageField>();
    appendField(*paragraph, *field, getInstruction(numberFormat), {}, -1);
    qro_text::NodeUtils::AppendParagraphBreakNode(*paragraph, nullptr, -1);
    const int id = addHeaderFooter(scope, type, std::move(paragraph));
    giveBackField(*document.GetStory(id), std::move(field));
    return id;
}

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
    const qro_write::Document& document = *session.GetDocument();
    int sectionIndex = document.GetStory(-1)->GetRootNode()->GetChildIndex(part->start);
    int storyId = -1;
    ChangeSections(scope, *part, [&](SectionProperties& section) {
        storyId =
            addNumberedStory(scope, kind == HEADER ? qro_text::NODE_HEADER : qro_text::NODE_FOOTER,
                             alignment, numberFormat);
        (section.*SET_STORY[kind][chosen])(storyId);
        const bool isFilled = fillsFirstPage(document, sectionIndex++);
        section.SetTitlePage(chosen == FIRST_PAGE || (section.GetTitlePage() && isFilled));
        return true;
    });
    if (storyId < 0)
        return false;
    enterHeaderFooter(session, storyId);
    return true;
}

}  // namespace qro_write_ctrl
