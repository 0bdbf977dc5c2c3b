/*
 * Keeps one open document in step with the events that actions send. Events come in through
 * OnActionStarted and OnActionEnded, which pick out those that concern this session and pass them
 * to private handlers. The handlers hold the layout-tree mutex while they update the view, the
 * selection, the table handlers and the find context; a changed zoom or a finished layout can also
 * lead to a request for new drawing caches. Close winds the session down, and the destructor
 * relies on it before it takes the document's surroundings apart.
 */
#include "write/ctrl/session/WriteDocumentSession.h"

#include <optional>
#include <utility>

#include "ctrl/actions/ActionEvent.h"
#include "ctrl/actions/EventCodes.h"
#include "write/ctrl/editing/clipboard/ClipContents.h"
#include "write/ctrl/editing/formats/FormatContext.h"
#include "write/ctrl/fields/PageFields.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/navigation/FieldRanges.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/render/TableHandlerManager.h"
#include "write/ctrl/session/MissingPages.h"
#include "write/ctrl/story/FindContext.h"

namespace qro_write_ctrl {

using qro_ctrl::EventCode;

namespace {

// Selected text takes the fields that it cuts as a whole.
void confirmFieldRange(WriteDocumentSession& session) {
    // An empty range is a caret and cuts nothing, so only a real text selection is checked.
    // CheckField works on a copy, and the selection gets new edges only when the answer isn't
    // negative.
    const Range* focus = session.GetSelection().GetFocusRange();
    if (!focus || focus->IsEmpty() || session.GetSelection().GetType() != WriteSelection::TEXT)
        return;
    Range range = *focus;
    if (CheckField(range, *session.GetDocument()) >= 0)
        session.GetSelection().SetFocusEdges(range.start, range.end);
}

}  // namespace

// The helpers get the session while it is still being built, so they may keep the reference but
// can't count on later members yet. Without a factory the table handler manager stays null for
// good, hence the tests before its uses.
WriteDocumentSession::WriteDocumentSession(int documentId, const std::string& path,
                                           qro_common::Document* document,
                                           qro_ctrl::NativeInterface& facade)
    : PagedSession(documentId, path, document, facade),
      layoutThread_(*this),
      drawingCacheRequester_(*this),
      layoutChanges_(*this),
      formatContext_(std::make_unique<FormatContext>()),
      tableHandlerManager_(TableHandlerManagerFactory::instance
                               ? TableHandlerManagerFactory::instance->CreateManager(*this)
                               : nullptr) {}

// Close has to come first: it waits for the workers, which could otherwise still use the undo
// managers and pages that are cleared next. It can't be left to the base class, whose destructor
// runs after the layout thread and the cache requester are gone.
WriteDocumentSession::~WriteDocumentSession() {
    Close();
    GetPreviewUndoManager().Clear();
    GetMainUndoManager().Clear();
    GetDocumentView()->SetPageFlowLayout(nullptr);  // pages take their headers out of the document
}

// Only asks and returns at once; both may still be running afterwards. Whoever needs them finished
// must also wait, as Close does.
void WriteDocumentSession::StopBackgroundJob() {
    layoutThread_.RequestStop();
    drawingCacheRequester_.RequestStop();
}

const char* WriteDocumentSession::GetLayoutStatusName(LayoutStatus status) {
    switch (status) {
        case LAYOUT_NONE:
            return "LAYOUT_NONE";
        case LAYOUT_PROCESSING:
            return "LAYOUT_PROCESSING";
        case LAYOUT_PAUSED:
            return "LAYOUT_PAUSED";
        case LAYOUT_ENDED:
            return "LAYOUT_ENDED";
        case LAYOUT_FORCE_STOP:
            return "LAYOUT_FORCE_STOP";
        case LAYOUT_PREPARE_UPDATE:
            return "LAYOUT_PREPARE_UPDATE";
        case LAYOUT_UPDATE_PROCESSING:
            return "LAYOUT_UPDATE_PROCESSING";
        case LAYOUT_READY:
            return "LAYOUT_READY";
    }
    return "Undefined status";
}

// Document ids count only together with the module: an event with this session's id but module
// type 1 is not its own.
bool WriteDocumentSession::IsOwnEvent(const qro_ctrl::ActionEvent& event) const {
    return event.GetModuleType() == 0 &&
           event.GetDocumentId() == static_cast<unsigned int>(GetDocumentId());
}

void WriteDocumentSession::OnActionStarted(qro_ctrl::ActionEvent& event) {
    if (event.GetCode() == EventCode::LAYOUT_STARTED && IsOwnEvent(event))
        GetDocumentView()->SetLayoutRunning(true);
}

void WriteDocumentSession::OnActionEnded(qro_ctrl::ActionEvent& event) {
    // The size is told to all sessions at once, whatever document the event names.
    if (event.GetCode() == EventCode::VIEW_SIZE_CHANGED) {
        // Must stay ahead of the IsOwnEvent test, which would drop the size for every session but
        // the one that the event names.
        OnViewSizeChanged(event.GetInt32(0), event.GetInt32(1));
        return;
    }
    if (!IsOwnEvent(event))
        return;
    switch (event.GetCode()) {
        case EventCode::IMPORT_ENDED:
            ClearCaretRectangle();
            GetDocumentView()->Invalidate();
            SetFilterStatus(FILTER_ENDED);
            break;
        case EventCode::EXPORT_ENDED:
            // The status may be that of another one by now.
            if (!HasReleasedDocument())
                SetFilterStatus(FILTER_ENDED);
            break;
        case EventCode::CLOSING:
            // The destructor calls Close again later, so everything in it has to bear a second
            // run.
            Close();
            break;
        case EventCode::ZOOM_CHANGED:
            OnZoomChanged();
            break;
        case EventCode::LAYOUT_ENDED:
            OnLayoutEnded();
            break;
        case EventCode::SELECTION_CHANGED:
        case EventCode::SHAPE_SELECTION_CHANGED:
            OnSelectionChanged();
            break;
        case EventCode::CONTENT_LAID_OUT:
            OnContentLaidOut();
            break;
        case EventCode::FIND_STARTED:
            GetDocumentView()->SetFindRunning(true);
            break;
        case EventCode::FIND_RESULT:
            GetDocumentView()->SetFindRunning(false);
            break;
        default:
            break;
    }
}

void WriteDocumentSession::ValidateBitmaps(const qro_drawing::Shape& shape) {
    drawingCacheRequester_.ValidateCache(&shape);
}

void WriteDocumentSession::ForgetBitmaps(const qro_drawing::Shape& shape) {
    drawingCacheRequester_.Forget(shape);
}

void WriteDocumentSession::CollectPageFields(int storyId, HeaderFooterPageStatus& status) {
    collectPageFields(*GetDocument(), storyId, status);
}

void WriteDocumentSession::UpdatePageFields(int storyId, const HeaderFooterPageStatus& fields,
                                            int pageIndex) {
    updatePageFields(*this, storyId, fields, pageIndex);
}

void WriteDocumentSession::ClearTableHandlers() {
    if (tableHandlerManager_)
        tableHandlerManager_->Clear();
}

void WriteDocumentSession::SetFindContext(std::unique_ptr<FindContext> context) {
    findContext_ = std::move(context);
}

void WriteDocumentSession::SetClipContents(std::unique_ptr<ClipContents> clip) {
    // The assignment destroys the former clip, so the mutex keeps that from happening under a
    // reader that holds it too.
    const std::lock_guard lock(GetLayoutTreeMutex());
    clipContents_ = std::move(clip);
}

// Without pages or a focus range the answer is no. Selected shapes and a bare caret always pass;
// only a stretch of text has to end within the page limit.
bool WriteDocumentSession::CanDocumentBePreviewed() {
    constexpr int MOST_PAGES = 8;
    std::optional<Range> selected;
    {
        const std::lock_guard lock(GetLayoutTreeMutex());
        const Range* focus = GetSelection().GetFocusRange();
        if (!GetDocumentView()->GetPageFlowLayout() || !focus)
            return false;
        if (GetSelection().GetType() == WriteSelection::SHAPES || focus->IsEmpty())
            return true;
        // The copy outlives the lock. The focus pointer must not be used after this block, as the
        // selection may change once the mutex is free.
        selected = *focus;
    }
    return endsWithinPages(*this, *selected, MOST_PAGES);
}

void WriteDocumentSession::OnSelectionChanged() {
    const std::lock_guard lock(GetLayoutTreeMutex());
    // Comes before the layout info is fetched, so that this is done for the selection with whole
    // fields and not for the raw one.
    confirmFieldRange(*this);
    LayoutUtils::GetDotLayoutInfo(*this);
    if (findContext_)
        findContext_->SetSelectionMoved(true);
}

// What was found is lost with an edit, unless that has replaced a match.
void WriteDocumentSession::OnContentLaidOut() {
    const std::lock_guard lock(GetLayoutTreeMutex());
    GetSelection().ClearNavigationOrigin();
    if (!findContext_)
        return;
    // The flag covers a single layout. After a replacement the first call clears it and keeps the
    // matches; a further edit then finds it false and, with say 5 matches, drops the context. A
    // search without matches is kept.
    if (findContext_->GetReplacing())
        findContext_->SetReplacing(false);
    else if (findContext_->GetTotal() > 0)
        findContext_.reset();
}

void WriteDocumentSession::ClearCaretRectangle() {
    const std::lock_guard lock(GetLayoutTreeMutex());
    GetSelection().ClearCaretRectangle();
}

void WriteDocumentSession::OnViewSizeChanged(int width, int height) {
    const std::lock_guard lock(GetLayoutTreeMutex());
    ClearTableHandlers();
    WriteDocumentView& view = *GetDocumentView();
    view.SetSize(static_cast<float>(width), static_cast<float>(height));
    GetSelection().ClearCaretRectangle();
    view.SetZoom(GetDocument()->GetZoom());
    view.Invalidate();
}

void WriteDocumentSession::OnZoomChanged() {
    const std::lock_guard lock(GetLayoutTreeMutex());
    GetSelection().ClearCaretRectangle();
    WriteDocumentView& view = *GetDocumentView();
    // The visible pages are read before the new zoom is set, so the request below names those that
    // were in view at the old one.
    const int first = view.GetFirstVisiblePageIndex();
    const int last = view.GetLastVisiblePageIndex();
    view.SetZoom(GetDocument()->GetZoom());
    ClearTableHandlers();
    drawingCacheRequester_.RequestCache(first, last);
}

void WriteDocumentSession::OnLayoutEnded() {
    WriteDocumentView& view = *GetDocumentView();
    {
        const std::lock_guard lock(GetLayoutTreeMutex());
        view.SetLayoutRunning(false);
        // The first finished layout applies the zoom in full and marks that as done. Later ones
        // keep the zoom and only bring the document size up to date.
        if (view.GetZoomApplied()) {
            view.UpdateDocumentSize();
        } else {
            view.SetZoom(view.GetZoom());
            view.SetZoomApplied(true);
        }
        GetSelection().ClearCaretRectangle();
        // The pages may show other layouts now. What is being dragged goes on.
        if (tableHandlerManager_ && !tableHandlerManager_->GetActivatedHandler())
            tableHandlerManager_->Clear();
    }
    // The pass may have changed what is visible.
    if (view.GetDrawn())
        drawingCacheRequester_.RequestCache(-1, -1);
    // Set last, so that whoever sees this status finds the running flag, the zoom and the caret
    // already dealt with.
    SetLayoutStatus(LAYOUT_ENDED);
}

void WriteDocumentSession::Close() {
    // The order matters: stops are requested before the wait, which would otherwise last until the
    // work ended by itself, and the view closes only when no worker is left. With an import and an
    // export both running, neither is told to stop. Don't call this with the layout-tree mutex
    // held, since a worker waiting for it could never finish.
    SetClosing(true);
    // Half a document is of no use to anybody, half a file is: a save is left to finish.
    if (HasWorker(IMPORT) && !HasWorker(EXPORT))
        RequestStopFiltering();
    StopBackgroundJob();
    WaitForAllWorkers();
    GetDocumentView()->Close();
}

}  // namespace qro_write_ctrl
