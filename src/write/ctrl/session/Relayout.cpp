#include "write/ctrl/session/Relayout.h"

#include <algorithm>
#include <exception>
#include <new>
#include <optional>
#include <vector>

#include "base/Log.h"
#include "base/environment/Environment.h"
#include "base/environment/IMemoryChecker.h"
#include "ctrl/actions/ActionEdit.h"
#include "ctrl/actions/ActionEvent.h"
#include "ctrl/actions/EventCodes.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/pages/HeaderFooterInstanceManager.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageFlowLayoutBuilder.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/ctrl/layout/table/CrossTableLayoutRef.h"
#include "write/ctrl/navigation/CaretPlacement.h"
#include "write/ctrl/session/EditLock.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/FindContext.h"
#include "write/model/Story.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/FooterNode.h"
#include "write/model/nodes/HeaderNode.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_ctrl {

namespace {

using qro_write::SectionProperties;

// Adds a story with one empty paragraph that stands in for a header or footer, and answers its id.
template <typename RootNode>
int addDummyStory(qro_write::Document& document, int type) {
    auto* story = new qro_write::Story(document.IncreaseLastStoryId(), type);
    document.AddStory(story);
    auto* root = static_cast<RootNode*>(story->GetRootNode());
    root->SetDummy(true);
    root->AppendChildNode(qro_text::NodeUtils::CreateParagraphNode(true, -1, -1));
    return story->GetId();
}

using GetStoryId = int (SectionProperties::*)() const;
using SetStoryId = void (SectionProperties::*)(int);

// The two are of their own, so that what is written on a cover stays there.
void addPlaces(qro_write::Document& document, SectionProperties& section, GetStoryId getHeader,
               SetStoryId setHeader, GetStoryId getFooter, SetStoryId setFooter) {
    if ((section.*getHeader)() < 0)
        (section.*setHeader)(addDummyStory<qro_write::HeaderNode>(document, qro_text::NODE_HEADER));
    if ((section.*getFooter)() < 0)
        (section.*setFooter)(addDummyStory<qro_write::FooterNode>(document, qro_text::NODE_FOOTER));
}

bool hasTitlePage(qro_write::Document& document) {
    const qro_text::CompositeNode& body = *document.GetMainStory()->GetRootNode();
    for (int index = 0; index < body.GetChildCount(); ++index) {
        const auto& section = static_cast<const qro_write::SectionNode&>(*body.GetChildNode(index));
        if (section.GetSectionProperties() && section.GetSectionProperties()->GetTitlePage())
            return true;
    }
    return false;
}

// How far the pages have come.
enum class Extent { WHOLE, PART, OUT_OF_MEMORY };

// The change has happened, whatever becomes of its pages.
Extent layOut(LayoutContext& context) {
    try {
        return PageFlowLayoutBuilder().Layout(context) == RESULT_END ? Extent::WHOLE : Extent::PART;
    } catch (const std::bad_alloc&) {
        return Extent::OUT_OF_MEMORY;
    } catch (const std::exception& error) {
        qro_base::Log(qro_base::LogPriority::Error, "QRO-LAYOUT", "A layout failed: %s",
                      error.what());
        return Extent::PART;
    }
}

// Whether a table repeats the text at a position on a page behind it.
bool showsHeadingAt(WriteDocumentSession& session, PageLayout& page, int position) {
    M2VParam query(session, -1, position, true);
    return page.Contains(query);
}

// The focus range, or all cells when several are selected.
Range getChangedRange(const WriteSelection& selection) {
    Range range = *selection.GetFocusRange();
    const WriteSelection::Ranges* cells =
        selection.GetType() == WriteSelection::CELLS ? selection.GetRanges(range.storyId) : nullptr;
    if (cells) {
        range.start = (*cells->begin())->GetLow();
        range.end = (*cells->rbegin())->GetHigh();
    }
    return range;
}

// How far the pages must come for the host to go on. A selection can be as long as the document,
// and nobody sees more than its first pages at once.
int getTargetPosition(const WriteSelection& selection, const RelayoutOptions& options) {
    constexpr int MOST_SEEN = 10000;
    const Range changed = getChangedRange(selection);
    return options.toDotOrMark ? selection.GetFocusRange()->end
                               : std::min(changed.end, changed.GetLow() + MOST_SEEN);
}

Extent layOutVisiblePages(WriteDocumentSession& session, const RelayoutOptions& options) {
    WriteDocumentView& view = *session.GetDocumentView();
    PageFlowLayout* pages = view.GetPageFlowLayout();
    if (!pages)
        return Extent::PART;
    const bool isStale = session.GetLayoutChanges().RemoveStaleLayouts() >= 0;
    if (options.pageIndex >= 0)
        pages->RemoveChildren(options.pageIndex);

    WriteSelection& selection = session.GetSelection();
    const int lastPage = std::max(view.GetLastVisiblePageIndex(), selection.GetAdjacentPageIndex());
    const Range* focus = selection.GetFocusRange();
    const qro_write::Story& body = *session.GetDocument()->GetMainStory();
    const bool isInBody = focus && session.GetDocument()->GetStory(focus->storyId) == &body;
    Extent extent = Extent::PART;
    if (isStale || pages->GetChildCount() <= lastPage) {
        LayoutContext context(session, LayoutContext::REFRESH);
        context.pageBudget = std::max(lastPage + 1 - pages->GetChildCount(), 1);
        if (isInBody)
            context.targetPosition = std::min(getTargetPosition(selection, options),
                                              static_cast<int>(body.GetRootNode()->GetSize()) - 1);
        extent = layOut(context);
    }
    // With other columns or margins, the selection can come many pages forward.
    int page = std::min(selection.GetAdjacentPageIndex(), pages->GetChildCount() - 1);
    while (isInBody && page > 0 && pages->GetPage(page)->GetPos() > focus->end &&
           !showsHeadingAt(session, *pages->GetPage(page), focus->end))
        --page;
    selection.SetAdjacentPageIndex(page);
    selection.ClearSelectionArea();
    view.SetZoomApplied(true);
    view.UpdateDocumentSize();
    view.ConfirmLocation(*pages);
    view.UpdatePageIndex();
    return extent;
}

void notify(WriteDocumentSession& session, qro_ctrl::ActionListeners& listeners,
            qro_ctrl::EventCode::Enum code, std::vector<int> values = {}) {
    qro_ctrl::ActionEvent event(code, session.GetDocumentType(), session.GetDocumentId());
    for (int& value : values)
        event.AddInt32(&value);
    qro_ctrl::notifyActionEnded(event, listeners);
}

void scrollToChange(WriteDocumentSession& session, qro_ctrl::ActionListeners& listeners,
                    const RelayoutOptions& options) {
    const WriteSelection& selection = session.GetSelection();
    const int page = selection.GetAdjacentPageIndex();
    if (options.toDotOrMark) {
        MoveToDotOrMark(session, listeners, true, options.pageIndex, true, CaretAlignment::NEAREST);
    } else if (selection.GetFocusRange()) {
        MoveToChangedLocation(session, listeners, getChangedRange(selection), options.pageIndex,
                              true);
    }
    if (selection.GetAdjacentPageIndex() != page)
        notify(session, listeners, qro_ctrl::EventCode::VISIBLE_PAGE_CHANGED,
               {selection.GetAdjacentPageIndex()});
}

bool hasMemory() {
    qro_base::IMemoryChecker* memory = qro_base::Environment::GetInstance()->GetMemoryChecker();
    return !memory || memory->CanAlloc(0);
}

// They may stand elsewhere now. Without the event that follows a layout, nobody else does it.
void forgetMatches(WriteDocumentSession& session) {
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    session.GetSelection().ClearNavigationOrigin();
    session.SetFindContext(nullptr);
}

SectionProperties* getFirstSectionProperties(qro_write::Document& document) {
    qro_text::CompositeNode* body = document.GetMainStory()->GetRootNode();
    if (body->GetChildCount() == 0 ||
        body->GetChildNode(0)->GetNodeType() != qro_text::NODE_SECTION)
        return nullptr;
    auto* section = static_cast<qro_write::SectionNode*>(body->GetChildNode(0));
    if (!section->GetSectionProperties())
        section->SetSectionProperties(new SectionProperties);
    return section->GetSectionProperties();
}

}  // namespace

void layOutTheRest(WriteDocumentSession& session, const qro_ctrl::ActionListeners& listeners,
                   bool delayed) {
    constexpr int DELAY = 500000;
    // The pass may outlive the list that it was given.
    const LayoutThread::Pass pass = [&session, listeners = listeners, delayed]() mutable {
        LayoutContext context(session, LayoutContext::ORDINARY);
        context.listeners = &listeners;
        doLayout(session.GetLayoutThread(), context, delayed ? DELAY : 0);
    };
    if (session.GetLayoutThread().Start(pass) || session.IsClosing())
        return;
    qro_ctrl::ActionListeners told = listeners;
    notify(session, told, qro_ctrl::EventCode::MEMORY_SHORT);
}

void Relayout2(EditLock& lock, qro_ctrl::ActionListeners& listeners,
               std::unique_ptr<qro_ctrl::ActionEdit> edit, const RelayoutOptions& options) {
    using qro_ctrl::EventCode;
    WriteDocumentSession& session = lock.GetSession();
    session.ClearTableHandlers();
    if (edit)
        session.GetUndoManager().AddEdit(edit.release());
    const std::optional<TextStretch> change = session.GetLayoutChanges().GetBodyText();
    const Extent extent = layOutVisiblePages(session, options);
    session.GetDocumentView()->SetModifiedRectangle(
        change ? lock.GetOldParagraph().FindModifiedLines(session, *change) : qro_graphics::Rect());
    selectInShownInstance(session);
    lock.Release();

    if (options.moveCaret)
        scrollToChange(session, listeners, options);
    const bool canGoOn = extent != Extent::OUT_OF_MEMORY && hasMemory();
    if (!canGoOn && options.tellsShortage)
        notify(session, listeners, EventCode::MEMORY_SHORT);
    if (extent == Extent::WHOLE) {
        notify(session, listeners, EventCode::LAYOUT_ENDED,
               {session.GetDocumentView()->GetPageCount(), 1});
    } else if (canGoOn) {
        layOutTheRest(session, listeners, options.delayBackground);
    } else {
        session.SetLayoutStatus(LAYOUT_NONE);
        forgetMatches(session);
        return;
    }
    notify(session, listeners, EventCode::CONTENT_LAID_OUT);
}

void leavePages(EditLock& lock, const qro_ctrl::ActionListeners& listeners) {
    WriteDocumentSession& session = lock.GetSession();
    const PageFlowLayout* pages = session.GetDocumentView()->GetPageFlowLayout();
    selectInShownInstance(session);
    lock.Release();
    if (pages && !pages->IsComplete())
        layOutTheRest(session, listeners, true);
    if (session.GetDocumentView()->GetDrawn())
        session.GetDrawingCacheRequester().RequestCache(-1, -1);
}

void CheckBackgroundLayouting(WriteDocumentSession* session) {
    session->GetLayoutThread().Stop();
    session->GetDrawingCacheRequester().Stop();
}

CrossTableLayoutRef* GetCrossTableLayoutRef(const qro_ctrl::CompositeLayout& layout, bool first,
                                            bool acceptEnded) {
    using qro_ctrl::LayoutType;
    const qro_ctrl::CompositeLayout* container = &layout;
    qro_ctrl::AbstractLayout* child = nullptr;
    for (;;) {
        child = container->GetChild(first ? 0 : container->GetChildCount() - 1);
        if (!child)
            return nullptr;
        const int type = container->GetType();
        if (type != LayoutType::PAGE && type != LayoutType::SECTION)
            break;
        container = static_cast<qro_ctrl::CompositeLayout*>(child);
    }
    if (container->GetType() != LayoutType::COLUMN ||
        child->GetType() != LayoutType::CROSS_TABLE_REF)
        return nullptr;
    auto* table = static_cast<CrossTableLayoutRef*>(child);
    return acceptEnded || !table->IsComplete() ? table : nullptr;
}

void addDummyHeaderFooterIfNeeded(WriteDocumentSession& session) {
    if (session.IsStopRequested())
        return;
    qro_write::Document& document = *session.GetDocument();
    const int header = addDummyStory<qro_write::HeaderNode>(document, qro_text::NODE_HEADER);
    const int footer = addDummyStory<qro_write::FooterNode>(document, qro_text::NODE_FOOTER);
    SectionProperties* section = getFirstSectionProperties(document);
    if (!section)
        return;

    if (section->GetDefaultHeader() < 0)
        section->SetDefaultHeader(header);
    if (section->GetDefaultFooter() < 0)
        section->SetDefaultFooter(footer);
    if (document.GetDocProperties().GetEvenAndOddHeaders())
        addPlaces(document, *section, &SectionProperties::GetEvenHeader,
                  &SectionProperties::SetEvenHeader, &SectionProperties::GetEvenFooter,
                  &SectionProperties::SetEvenFooter);
    // Later sections show those of the first one.
    if (hasTitlePage(document))
        addPlaces(document, *section, &SectionProperties::GetFirstHeader,
                  &SectionProperties::SetFirstHeader, &SectionProperties::GetFirstFooter,
                  &SectionProperties::SetFirstFooter);
}

}  // namespace qro_write_ctrl
