/*
 * Builds the pages of the flow one after another, going on where its existing pages end. Layout
 * runs one Pass, which puts its own note builders into the shared LayoutContext and takes
 * position, page number and carried notes and tables from the last page. Run then adds pages until
 * the document is finished, the budget is used, the layout is told to stop, or too many empty
 * pages follow each other. What a page leaves open is stored with it, so that a later pass can
 * take it up. Pages join the tree under its mutex.
 */
#include "write/ctrl/layout/pages/PageFlowLayoutBuilder.h"

#include <algorithm>
#include <memory>
#include <mutex>
#include <utility>

#include "base/Log.h"
#include "base/ScopedValue.h"
#include "base/environment/RequireMemory.h"
#include "ctrl/actions/ActionEvent.h"
#include "ctrl/actions/EventCodes.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/PagedSession.h"
#include "write/ctrl/layout/pages/ColumnLayout.h"
#include "write/ctrl/layout/pages/HeaderFooterInstanceManager.h"
#include "write/ctrl/layout/pages/KeptParagraphs.h"
#include "write/ctrl/layout/pages/NoteLayoutBuilders.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/layout/pages/SectionLayout.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/ctrl/readers/IParagraphReaderFactory.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/BodyNode.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

using qro_ctrl::EventCode;
using qro_write::SectionProperties;

class PageFlowLayoutBuilder::Pass {
public:
    Pass(LayoutContext& context, LineSplitter& lineSplitter)
        : context_(context),
          session_(context.GetSession()),
          body_(static_cast<qro_write::BodyNode&>(*context.GetBodyNode())),
          rootNode_(context.rootNodes, &body_),
          story_(context, -1),
          origin_(context.origins, qro_graphics::Point()),
          footNotes_(context),
          endNotes_(context),
          lineSplitterScope_(context.lineSplitter, &lineSplitter),
          footNoteScope_(context.footNoteBuilder, &footNotes_),
          endNoteScope_(context.endNoteBuilder, &endNotes_),
          reader_(qro_text_ctrl::IParagraphReaderFactory::singleInstance->Create(
              context.GetFormatResolver(), true)),
          end_(context.storyLength),
          budget_(context.pageBudget),
          target_(context.targetPosition) {
        // PrepareFlow must come first: Resume reads the last page from flow_.
        PrepareFlow();
        Resume();
    }

    ~Pass() {
        reader_->Clear();
        // The layouts belong to pages, which keep what a later pass needs.
        context_.pendingCrossTable = nullptr;
        context_.pendingFloatingTable = nullptr;
        context_.overflowedFloatingLayout = nullptr;
        context_.ResetParagraphs();
    }

    LayoutResult Run() {
        Notify(EventCode::LAYOUT_STARTED);
        // HasShownText moves the reader by position alone, so its nodes have to be set first.
        reader_->Init(body_, body_);
        // Without pages this test is skipped, so even an empty document goes on to AddPage. A flow
        // that already shows everything, with no notes or tables waiting, is finished at once.
        if (flow_->GetChildCount() > 0 && IsFinished(HasShownText() ? RESULT_NEXT : RESULT_END))
            return Finish();
        float previousWidth = 0;
        int emptyCount = 0;
        int textlessCount = 0;
        while (true) {
            const PageLayout* page = AddPage();
            if (!page)
                return RESULT_END;
            // Asked before the budget: when the last page allowed is also the last one of the
            // document, the pass ends as complete, not as stopped.
            if (IsFinished(result_))
                return Finish();
            if (IsBudgetUsed(*page))
                return RESULT_STOPPED;

            const bool widthChanged = page->GetWidth() != previousWidth;
            previousWidth = page->GetWidth();
            if (widthChanged || flow_->GetChildCount() % PROGRESS_INTERVAL == 0)
                NotifyProgress(EventCode::LAYOUT_PROGRESS, widthChanged);

            // Both counts start again at a page that breaks the row. The 21st empty page in
            // succession ends the pass, while 20 are let through.
            emptyCount = page->IsEmptyPage() ? emptyCount + 1 : 0;
            textlessCount = page->GetSize() == 0 ? textlessCount + 1 : 0;
            if (emptyCount > MAXIMUM_EMPTY_PAGES || textlessCount > MAXIMUM_TEXTLESS_PAGES) {
                qro_base::Log(qro_base::LogPriority::Error, qro_base::PROFILE_TAG,
                              "interruped by building empty page - pos : %d", position_);
                context_.forceStopped = true;
                RemoveLastPage();
                return result_;
            }
        }
    }

    bool IsComplete() const { return complete_; }

private:
    static constexpr int PROGRESS_INTERVAL = 10;
    static constexpr int MAXIMUM_EMPTY_PAGES = 20;
    // Notes and tables may go on for long, but not for ever.
    static constexpr int MAXIMUM_TEXTLESS_PAGES = 10000;

    void PrepareFlow() {
        WriteDocumentView& view = context_.GetDocumentView();
        flow_ = view.GetPageFlowLayout();
        if (!flow_) {
            flow_ = new PageFlowLayout(body_);
            // A new flow starts out as complete, which isn't true of one without pages.
            flow_->SetComplete(false);
            view.SetPageFlowLayout(flow_);
        }
        context_.gridType = SectionProperties::GRID_DEFAULT;
        context_.gridLinePitch = SectionProperties().GetGridLinePitch();
        context_.gridCharPitch = SectionProperties().GetGridCharacterPitch();
    }

    // Goes on where the last page ended.
    void Resume() {
        context_.pendingCrossTable = nullptr;
        context_.pendingFloatingTable = nullptr;
        const int count = flow_->GetChildCount();
        const PageLayout* last = flow_->GetPage(count - 1);
        // A blank page gives its number and nothing else: position, break and carry come from the
        // page before it. With pages 1, 2 and a blank 3, the text goes on behind page 2, but
        // counting goes on from 3.
        if (last) {
            pageNumber_ = last->GetPageNumber();
            if (last->HasFlag(PageLayout::BLANK))
                last = flow_->GetPage(count - 2);
        }
        if (last) {
            // The same sums as in AddPage: a page at y 100 with a height of 1000 gives 1200, and
            // the next one, after its own padding, stands at 1300.
            position_ = last->GetPos() + last->GetSize();
            nextY_ = last->GetY() + last->GetHeight() + PageFlowLayout::PADDING_SIZE;
            properties_ = last->GetSectionProperties();
            continuing_ = last->HasFlag(PageLayout::ENDED_BY_BREAK);
            context_.lastParagraphRtl = IsLastParagraphRtl();
            if (const PassCarry* carry = last->GetCarry()) {
                footNotes_.SetCarry(carry->footNotes);
                endNotes_.SetCarry(carry->endNotes);
                context_.pendingCrossTable = carry->crossTable;
                context_.pendingFloatingTable = carry->floatingTable;
            }
            // The blank page may have gone with the pages that were removed. If it is still there,
            // last is the page before it, and no second one is added.
            if (continuing_ && last == flow_->GetPage(count - 1))
                AddBlankPageIfNeeded();
        }
        LayoutUtils::InitEndNotes(context_.GetDocument(), position_, endNotes_);
    }

    bool IsLastParagraphRtl() const {
        for (int index = flow_->GetChildCount() - 1; index >= 0; --index) {
            // Pages without a section are blank, or show nothing but a long table beside the text.
            if (const SectionLayout* section = flow_->GetPage(index)->GetLastSectionLayout()) {
                const ColumnLayout* column = section->GetLastColumn();
                return column && column->IsLastParagraphLayoutRTL();
            }
        }
        return false;
    }

    // Hidden text at the end of the document needs no page.
    bool HasShownText() {
        reader_->Init(position_);
        return reader_->GetState() != qro_text_ctrl::IParagraphReader::STATE_END;
    }

    // Past the end, where notes or tables may still need pages, the last section serves: with end_
    // 500, position 500 becomes 499. An empty body asks at 0.
    qro_write::SectionNode* FindSection() const {
        return static_cast<qro_write::SectionNode*>(body_.GetChildNode(
            std::clamp(position_, 0, std::max(end_ - 1, 0)), qro_text::NODE_SECTION));
    }

    // Null when the pass was told to stop: half a page is of no use.
    const PageLayout* AddPage() {
        // Pages that are about to be seen always come.
        if (budget_ < 0)
            qro_base::RequireMemory();
        auto page = std::make_unique<PageLayout>(body_, false, false, continuing_);
        qro_write::SectionNode* section = FindSection();
        const SectionProperties& properties = LayoutUtils::GetSectionProperties(section);
        const qro_write::Document& document = context_.GetDocument();
        footNotes_.SetNoteFormat(
            &LayoutUtils::GetNoteFormat(document, properties.GetFootnoteFormat(), true));
        endNotes_.SetNoteFormat(
            &LayoutUtils::GetNoteFormat(document, properties.GetEndnoteFormat(), false));

        nextY_ += PageFlowLayout::PADDING_SIZE;
        page->SetX(PageFlowLayout::PADDING_SIZE);
        page->SetY(nextY_);
        // Here position_ and properties_ still tell where the page before ended and which section
        // it had, so they must not be updated earlier.
        pageNumber_ = GetNextPageNumber(section, properties);
        page->SetPageNumber(pageNumber_);
        context_.pageStart = true;
        context_.afterBreak = true;  // a page needs no other break in front of its first paragraph
        context_.overflowedFloatingLayout = nullptr;
        result_ = page->Layout(context_, *reader_, section, position_, flow_->GetChildCount() + 1);
        if (context_.forceStopped)
            return nullptr;

        continuing_ = result_ == RESULT_PAGE_BREAK || result_ == RESULT_SECTION_BREAK;
        page->SetFlag(PageLayout::ENDED_BY_BREAK, continuing_);
        // Taken right after the layout, while the builders and the context hold what this page
        // left over. Resume reads it back.
        page->SetCarry({footNotes_.GetCarry(), endNotes_.GetCarry(), context_.pendingCrossTable,
                        context_.pendingFloatingTable});
        position_ += page->GetSize();
        nextY_ += page->GetHeight() + PageFlowLayout::PADDING_SIZE;
        properties_ = &properties;
        PageLayout* added = page.get();
        Append(std::move(page));
        // Must follow the append: the blank page comes behind this one, and position_ has already
        // moved on to the next section.
        if (result_ == RESULT_SECTION_BREAK)
            AddBlankPageIfNeeded();
        return added;
    }

    // The start number of a section counts when its properties, compared by address, are not those
    // of the page before. A negative start means counting on, or 1 on the first page.
    int GetNextPageNumber(const qro_write::SectionNode* section,
                          const SectionProperties& properties) const {
        constexpr int GREATEST_START = 1'000'000'000;  // the numbers behind it still fit
        const int start = std::min(properties.GetPageNumberStart(), GREATEST_START);
        if (flow_->GetChildCount() == 0)
            return start >= 0 ? start : 1;
        if (&properties != properties_ && start >= 0) {
            // A section that began further up on the page before counts that page as its first:
            // with start 5, this one gets 6.
            const bool startsHere =
                !section || position_ <= qro_text::NodeUtils::GetAbsStart(*section);
            return startsHere ? start : start + 1;
        }
        return pageNumber_ + 1;
    }

    // In front of a section that has to start on the other side of the paper.
    void AddBlankPageIfNeeded() {
        if (position_ >= end_)
            return;
        const qro_write::SectionNode* section = FindSection();
        // After a page break the position may lie inside a section, and then the side of the paper
        // doesn't matter.
        if (!section || qro_text::NodeUtils::GetAbsStart(*section) != position_)
            return;
        const int type = LayoutUtils::GetSectionProperties(section).GetSectionType();
        // After page 4 comes 5, so a section for even pages needs a blank page 5 to start on 6.
        // After page 3 it starts on 4 without one.
        const bool isOddNext = pageNumber_ % 2 == 0;
        if (!(type == SectionProperties::EVEN_PAGE && isOddNext) &&
            !(type == SectionProperties::ODD_PAGE && !isOddNext))
            return;
        auto page = std::make_unique<PageLayout>(body_, true, false, continuing_);
        // With the padding this gives 199, less than the flow already has from the page before. As
        // nextY_ stays too, the blank page adds no room.
        page->SetWidth(-1);
        page->SetBlankSize(position_);
        page->SetPageNumber(++pageNumber_);
        Append(std::move(page));
    }

    // Drawing and queries go through the pages under the same mutex.
    void Append(std::unique_ptr<PageLayout> page) {
        // Size and new child change under one lock, so whoever takes it doesn't see one without
        // the other.
        const std::lock_guard lock(session_.GetLayoutTreeMutex());
        flow_->SetWidth(
            std::max(flow_->GetWidth(), page->GetWidth() + PageFlowLayout::PADDING_SIZE_X2));
        flow_->SetHeight(nextY_);
        flow_->AddChild(page.release());
    }

    void RemoveLastPage() {
        const std::lock_guard lock(session_.GetLayoutTreeMutex());
        flow_->RemoveChild(flow_->GetChildCount() - 1);
    }

    // A closing session counts as finished, whatever is still open. Otherwise reaching the end of
    // the text isn't enough: notes and tables carried over need more pages.
    bool IsFinished(LayoutResult result) const {
        if (session_.IsClosing())
            return true;
        return (position_ >= end_ || result == RESULT_END) && !footNotes_.HasUnfinishedNotes() &&
               !endNotes_.HasUnfinishedNotes() && !context_.pendingFloatingTable &&
               !context_.pendingCrossTable;
    }

    // Whether the pass may stop behind the page.
    bool IsBudgetUsed(const PageLayout& page) {
        // A negative budget sets no limit and stays as it is. Budgets of 0 and 1 do the same: both
        // are 0 behind the first page.
        if (budget_ > 0)
            --budget_;
        const bool hadTarget = target_ >= 0;
        if (hadTarget && IsPlaced(target_, page))
            target_ = -1;
        // The target outranks the budget: with 5 pages allowed and the target on the eighth, the
        // pass goes on to that page and stops there. With the target on the second, the other 3
        // still come.
        if (target_ >= 0)
            return false;
        // This also ends a pass with a negative budget: there the target alone decides.
        if (hadTarget && budget_ <= 0)
            return true;
        if (budget_ != 0)
            return false;
        // One more page shows how a floating table goes on.
        if (!context_.pendingFloatingTable || extraPageGiven_)
            return true;
        // The next page brings the budget back to 0, and the flag then stops the pass, however
        // long the table goes on.
        extraPageGiven_ = true;
        budget_ = 1;
        return false;
    }

    // Whether the text at the position can be seen on the page or before it, and not just the start
    // of its table.
    bool IsPlaced(int position, const PageLayout& page) {
        if (position >= page.GetPos() + page.GetSize())
            return false;
        if (!context_.pendingFloatingTable && !context_.pendingCrossTable)
            return true;
        // The host may turn the screen, which moves the pages.
        const std::lock_guard lock(session_.GetLayoutTreeMutex());
        M2VParam query(session_, -1, position, true);
        // The pages before have been asked when they came; a long table has hundreds.
        const int last = flow_->GetChildCount() - 1;
        // The flag is read first, so it is cleared however the test ends. The first call searches
        // back through the pages; later ones do so only if the newest page contains the position
        // or a floating table is pending.
        if (!std::exchange(asksFirstPage_, false) && !context_.pendingFloatingTable &&
            !flow_->GetPage(last)->Contains(query))
            return false;
        flow_->ModelToView(query, last, false);
        return query.IsSuccess();
    }

    LayoutResult Finish() {
        complete_ = true;
        flow_->GetKeptParagraphs().Clear();
        // When the session is closing the flow stays incomplete, as pages may be lacking.
        flow_->SetComplete(!session_.IsClosing());
        if (!session_.IsClosing() &&
            (flow_->GetChildCount() != session_.GetPageCount() ||
             session_.GetHeaderFooterInstanceManager()->HasSectionPagesFields()))
            RefreshPageCount();
        return RESULT_END;
    }

    // Headers and footers may show how many pages there are.
    void RefreshPageCount() {
        const qro_base::ScopedValue mode(context_.mode, LayoutContext::REFRESH);
        session_.SetPageCount(flow_->GetChildCount());
        if (!session_.GetHeaderFooterInstanceManager()->HasPageCountFields())
            return;
        for (int index = 0; index < flow_->GetChildCount(); ++index) {
            // Taken anew for each page, so that drawing and queries can get their turn between two
            // of them.
            const std::lock_guard lock(session_.GetLayoutTreeMutex());
            flow_->GetPage(index)->UpdateHeaderLayout(context_, index + 1);
            flow_->GetPage(index)->UpdateFooterLayout(context_, index + 1);
        }
    }

    void Notify(EventCode::Enum code) {
        if (!context_.listeners)
            return;
        qro_ctrl::ActionEvent event(code, session_.GetDocumentType(), session_.GetDocumentId());
        qro_ctrl::notifyActionStarted(event, *context_.listeners);
    }

    void NotifyProgress(EventCode::Enum code, int value) {
        if (!context_.listeners)
            return;
        int count = flow_->GetChildCount();
        qro_ctrl::ActionEvent event(code, session_.GetDocumentType(), session_.GetDocumentId());
        event.AddInt32(&count);
        event.AddInt32(&value);
        qro_ctrl::notifyActionProcessing(event, *context_.listeners);
    }

    LayoutContext& context_;
    PagedSession& session_;
    qro_write::BodyNode& body_;
    ContextStack<qro_text::CompositeNode*>::Scope rootNode_;
    LayoutContext::StoryScope story_;
    ContextStack<qro_graphics::Point>::Scope origin_;
    // The builders are declared before their scopes and so destroyed after them: the context's
    // pointers are given back while the builders still exist.
    FootNoteLayoutBuilder footNotes_;
    EndNoteLayoutBuilder endNotes_;
    qro_base::ScopedValue<LineSplitter*> lineSplitterScope_;
    qro_base::ScopedValue<FootNoteLayoutBuilder*> footNoteScope_;
    qro_base::ScopedValue<EndNoteLayoutBuilder*> endNoteScope_;
    std::unique_ptr<IWriteParagraphReader> reader_;
    PageFlowLayout* flow_ = nullptr;
    const int end_;
    int budget_;
    // Negative without a target, and again once it has been placed.
    int target_;
    bool asksFirstPage_ = true;  // for the target
    bool extraPageGiven_ = false;

    int position_ = 0;
    // Half a gap below the last page; AddPage adds the other half.
    float nextY_ = 0;
    int pageNumber_ = 0;  // of the last page
    const SectionProperties* properties_ = nullptr;
    bool continuing_ = false;  // the last page ended with a break
    LayoutResult result_ = RESULT_NEXT;
    bool complete_ = false;
};

LayoutResult PageFlowLayoutBuilder::Layout(LayoutContext& context) {
    LayoutResult result = RESULT_END;
    int complete = 0;
    {
        // The block ends the pass first: when the flow is validated and the listeners hear of the
        // end, its destructor has cleared the pending tables and its scopes are gone.
        Pass pass(context, lineSplitter_);
        result = pass.Run();
        complete = pass.IsComplete();
    }
    // There is a flow by now, as the pass makes one when the view has none.
    PageFlowLayout& flow = *context.GetDocumentView().GetPageFlowLayout();
    flow.Validate();
    if (context.listeners) {
        PagedSession& session = context.GetSession();
        int count = flow.GetChildCount();
        qro_ctrl::ActionEvent event(EventCode::LAYOUT_ENDED, session.GetDocumentType(),
                                    session.GetDocumentId());
        event.AddInt32(&count);
        event.AddInt32(&complete);
        qro_ctrl::notifyActionEnded(event, *context.listeners);
    }
    return result;
}

}  // namespace qro_write_ctrl
