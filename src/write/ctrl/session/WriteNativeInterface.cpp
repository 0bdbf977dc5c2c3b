#include "write/ctrl/session/WriteNativeInterface.h"

#include <cmath>

#include "base/environment/Environment.h"
#include "common/colors/ThemeManager.h"
#include "ctrl/INativeEventNotifier.h"
#include "ctrl/actions/ActionContext.h"
#include "ctrl/actions/ActionEvent.h"
#include "ctrl/actions/EventCodes.h"
#include "ctrl/filter/IImportFilterFactory.h"
#include "write/ctrl/actions/ActionIds.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_ctrl {

using qro_ctrl::EventCode;

WriteSessionLease WriteNativeInterface::GetSession(int docId) const {
    qro_ctrl::ActionContext* context = owner_.GetActionContext(0);
    return context ? WriteSessionLease(context->Acquire(docId)) : WriteSessionLease();
}

qro_ctrl::ActionListeners& WriteNativeInterface::GetActionListeners(
    qro_ctrl::ActionContext& context, int docId) {
    qro_ctrl::ModuleDocumentSession* session = context.GetDocumentSession(docId);
    return session ? session->GetActionListeners() : noListeners_;
}

int WriteNativeInterface::GetFileType(const char* path) {
    qro_ctrl::ActionContext* context = owner_.GetActionContext(GetDocType());
    return context && path ? context->GetImportFilterFactory()->FindFileType(path) : 0;
}

bool WriteNativeInterface::IsLargeFile(const char* path, int fileType, int level) {
    qro_ctrl::ActionContext* context = owner_.GetActionContext(GetDocType());
    return context && path && context->GetImportFilterFactory()->IsTooLarge(path, fileType, level);
}

void WriteNativeInterface::OnActionEnded(qro_ctrl::ActionEvent& event,
                                         qro_ctrl::INativeEventNotifier* notifier) {
    switch (event.GetCode()) {
        case EventCode::TABLE_CHANGED:
        case EventCode::SHAPE_INSERTED:
        case EventCode::SHAPE_CHANGED:
        case EventCode::SHAPES_GROUPED:
        case EventCode::SHAPES_UNGROUPED:
        case EventCode::SHAPE_SELECTION_CHANGED:
            notifier->NotifyEvent(static_cast<int>(event.GetCode()),
                                  static_cast<int>(event.GetDocumentId()), event.GetInt32(0),
                                  event.GetInt32(1));
            break;
        default:
            break;
    }
}

void WriteNativeInterface::Layout(int docId, bool async, int pageBudget) {
    owner_.Run(GetDocType(), ActionId::LAYOUT, docId, async, pageBudget);
}

bool WriteNativeInterface::DrawPage(int docId, qro_renderer::Canvas& canvas, int pageIndex,
                                    int mode, float width, float height) {
    return owner_.Run(GetDocType(), ActionId::DRAW_PAGE, docId, &canvas, pageIndex, mode, width,
                      height);
}

bool WriteNativeInterface::InsertHyperlinkInfo(int docId, bool keepSelection,
                                               const std::u16string& target,
                                               const std::u16string& tooltip,
                                               const std::u16string& text) {
    return owner_.Run(GetDocType(), ActionId::INSERT_HYPERLINK, docId, false, keepSelection, target,
                      tooltip, text);
}

bool WriteNativeInterface::UpdateHyperlinkInfo(int docId, bool keepText,
                                               const std::u16string& target,
                                               const std::u16string& tooltip,
                                               const std::u16string& text) {
    return owner_.Run(GetDocType(), ActionId::UPDATE_HYPERLINK, docId, keepText, target, tooltip,
                      text);
}

void WriteNativeInterface::DeleteHyperlink(int docId) {
    owner_.Run(GetDocType(), ActionId::DELETE_HYPERLINK, docId);
}

int WriteNativeInterface::GetTotalPageCount(int docId) {
    const WriteSessionLease session = GetSession(docId);
    return session ? session->GetDocumentView()->GetPageCount() : 0;
}

unsigned int WriteNativeInterface::GetDocumentColor(int docId) {
    static constexpr qro_common::Color WHITE = qro_common::ColorValue::WHITE;
    const WriteSessionLease session = GetSession(docId);
    if (!session)
        return WHITE.GetARGB(nullptr, nullptr).Pack();
    const qro_write::Document& document = *session->GetDocument();
    const qro_common::Color& background = document.GetBackgroundColor();
    const bool shown =
        !background.IsAutomatic() && document.GetDocProperties().GetDisplayBackgroundShape();
    return (shown ? background : WHITE)
        .GetARGB(document.GetThemeManager().GetColorScheme(), nullptr)
        .Pack();
}

qro_graphics::Rect WriteNativeInterface::GetPageBounds(int docId, int index) {
    const WriteSessionLease session = GetSession(docId);
    if (!session)
        return {};
    const std::lock_guard lock(session->GetLayoutTreeMutex());
    const PageFlowLayout* pages = session->GetDocumentView()->GetPageFlowLayout();
    const qro_ctrl::AbstractLayout* page = pages ? pages->GetChild(index) : nullptr;
    return page ? page->GetBounds() : qro_graphics::Rect();
}

const qro_common::ScrollInfo* WriteNativeInterface::GetScrollInfo(int docId) {
    const WriteSessionLease session = GetSession(docId);
    if (!session)
        return nullptr;
    WriteDocumentView& view = *session->GetDocumentView();
    view.UpdateScrollInfo();
    return &view.GetScrollInfo();
}

void WriteNativeInterface::SetDocumentViewBackgroundColor(int docId, unsigned int color) {
    if (const WriteSessionLease session = GetSession(docId))
        session->GetDocumentView()->SetDocumentViewBgColor(color);
}

unsigned int WriteNativeInterface::GetDocumentViewBackgroundColor(int docId) {
    const WriteSessionLease session = GetSession(docId);
    return session ? session->GetDocumentView()->GetDocumentViewBgColor() : 0;
}

float WriteNativeInterface::GetFittedZoomAtScreen(int docId) {
    const WriteSessionLease session = GetSession(docId);
    if (!session)
        return WriteDocumentView::MINIMUM_ZOOM;
    const std::lock_guard lock(session->GetLayoutTreeMutex());
    const WriteDocumentView& view = *session->GetDocumentView();
    const qro_ctrl::AbstractLayout* content = view.GetContentLayout();
    if (!content || content->GetWidth() <= 0)
        return WriteDocumentView::MINIMUM_ZOOM;
    const float resolution = qro_base::Environment::GetInstance()->GetScreenResolution();
    return std::trunc(view.GetWidth()) * 1440 / resolution / content->GetWidth();
}

bool WriteNativeInterface::HasCaret(int docId) {
    const WriteSessionLease session = GetSession(docId);
    if (!session)
        return false;
    const WriteSelection& selection = session->GetSelection();
    return selection.GetType() == WriteSelection::TEXT && selection.GetFocusRange() &&
           selection.GetFocusRange()->IsEmpty() && selection.GetAllRanges().size() <= 1;
}

bool WriteNativeInterface::IsCaretVisible(int docId) {
    const WriteSessionLease session = GetSession(docId);
    if (!session)
        return false;
    WriteSelection& selection = session->GetSelection();
    const Range* focus = selection.GetFocusRange();
    if (!focus || !(selection.GetComposing() || HasCaret(docId)))
        return false;
    const std::lock_guard lock(session->GetLayoutTreeMutex());
    WriteDocumentView& view = *session->GetDocumentView();
    PageFlowLayout* pages = view.GetPageFlowLayout();
    const int pageIndex = selection.GetAdjacentPageIndex();
    if (!pages || !pages->GetChild(pageIndex))
        return false;

    const bool zoomApplied = view.GetZoomApplied();
    if (!zoomApplied) {
        view.SetZoom(view.GetZoom());
        view.SetZoomApplied(true);
    }
    if (!zoomApplied || !selection.GetCaretRectangle()) {
        M2VParam query(*session, focus->storyId, focus->end, focus->endBias == Range::FORWARD);
        pages->ModelToView(query, pageIndex, true);
        if (!query.IsSuccess())
            return false;
        selection.SetCaretRectangle(query.caretRect);
    }
    return view.IsVisible(*selection.GetCaretRectangle());
}

qro_graphics::Rect WriteNativeInterface::GetCaretBounds(int docId) {
    const WriteSessionLease session = GetSession(docId);
    if (!session)
        return {};
    const std::lock_guard lock(session->GetLayoutTreeMutex());
    WriteSelection& selection = session->GetSelection();
    selection.ClearCaretRectangle();
    return IsCaretVisible(docId)
               ? session->GetDocumentView()->ToScreen(*selection.GetCaretRectangle())
               : qro_graphics::Rect();
}

qro_graphics::Rect WriteNativeInterface::GetModifiedBounds(int docId) {
    constexpr float MARGIN_X = 10;
    constexpr float MARGIN_Y = 5;
    const WriteSessionLease session = GetSession(docId);
    if (!session || session->GetDocumentView()->GetModifiedRectangle().width <= 0)
        return {};
    const WriteDocumentView& view = *session->GetDocumentView();
    const qro_graphics::Rect bounds = view.ToScreen(view.GetModifiedRectangle());
    return {bounds.x - MARGIN_X, bounds.y - MARGIN_Y, bounds.width + 2 * MARGIN_X,
            bounds.height + 2 * MARGIN_Y};
}

void WriteNativeInterface::SetCaretBlink(int docId, bool blink) {
    if (const WriteSessionLease session = GetSession(docId))
        session->GetDocumentView()->SetCaretBlink(blink);
}

}  // namespace qro_write_ctrl
