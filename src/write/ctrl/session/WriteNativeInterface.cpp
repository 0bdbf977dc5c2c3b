/*
 * Answers the host's general questions about a document and passes finished actions on to it. The
 * methods for an open document take a lease on its session through GetSession and give a fixed
 * fallback when there is none, so the host may ask with any id. Questions about files need no
 * session and go to the import filter factory of the module's action context.
 */
#include "write/ctrl/session/WriteNativeInterface.h"

#include "common/colors/ThemeManager.h"
#include "ctrl/INativeEventNotifier.h"
#include "ctrl/actions/ActionContext.h"
#include "ctrl/actions/ActionEvent.h"
#include "ctrl/actions/EventCodes.h"
#include "ctrl/filter/IImportFilterFactory.h"
#include "write/ctrl/queries/ViewQueries.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_ctrl {

using qro_ctrl::EventCode;

// The lease is empty when there is no context, so callers test it before use. Keep it in a named
// variable for as long as the session is being used.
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
    // False also comes back for a null path or a missing context, so it doesn't prove that the
    // file is small.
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
            // Each code listed here must carry two integers, as both are read without a check.
            // Other codes end here and never touch the notifier.
            notifier->NotifyEvent(static_cast<int>(event.GetCode()),
                                  static_cast<int>(event.GetDocumentId()), event.GetInt32(0),
                                  event.GetInt32(1));
            break;
        default:
            break;
    }
}

unsigned int WriteNativeInterface::GetDocumentColor(int docId) {
    static constexpr qro_common::Color WHITE = qro_common::ColorValue::WHITE;
    const WriteSessionLease session = GetSession(docId);
    if (!session)
        return WHITE.GetARGB(nullptr, nullptr).Pack();
    const qro_write::Document& document = *session->GetDocument();
    const qro_common::Color& background = document.GetBackgroundColor();
    // The background needs both a colour of its own and the document's setting to display it. A
    // red background with that setting off still gives white.
    const bool shown =
        !background.IsAutomatic() && document.GetDocProperties().GetDisplayBackgroundShape();
    return (shown ? background : WHITE)
        .GetARGB(document.GetThemeManager().GetColorScheme(), nullptr)
        .Pack();
}

const qro_common::ScrollInfo* WriteNativeInterface::GetScrollInfo(int docId) {
    const WriteSessionLease session = GetSession(docId);
    if (!session)
        return nullptr;
    WriteDocumentView& view = *session->GetDocumentView();
    view.UpdateScrollInfo();
    // The lease ends with this return but the pointer leads into the view, so it is good only
    // while the session lives.
    return &view.GetScrollInfo();
}

void WriteNativeInterface::SetDocumentViewBackgroundColor(int docId, unsigned int color) {
    if (const WriteSessionLease session = GetSession(docId))
        session->GetDocumentView()->SetDocumentViewBgColor(color);
}

unsigned int WriteNativeInterface::GetDocumentViewBackgroundColor(int docId) {
    const WriteSessionLease session = GetSession(docId);
    // The 0 for a document that isn't open can't be told from a stored colour of 0.
    return session ? session->GetDocumentView()->GetDocumentViewBgColor() : 0;
}

float WriteNativeInterface::GetFittedZoomAtScreen(int docId) {
    const WriteSessionLease session = GetSession(docId);
    if (!session)
        return WriteDocumentView::MINIMUM_ZOOM;
    // Declared after the lease and therefore released before it, so the mutex is unlocked while
    // its session is still held.
    const std::lock_guard lock(session->GetLayoutTreeMutex());
    return getFittedZoom(*session);
}

void WriteNativeInterface::SetCaretBlink(int docId, bool blink) {
    if (const WriteSessionLease session = GetSession(docId))
        session->GetDocumentView()->SetCaretBlink(blink);
}

}  // namespace qro_write_ctrl
