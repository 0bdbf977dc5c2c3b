/*
 * Carries out a single layout pass and makes sure its listeners hear an end even when nothing was
 * laid out. doLayout waits for leave to begin and then hands the context to the page flow builder.
 * A refusal or an exception leads to the notifiers instead, which send nothing when the context
 * has no listeners.
 */
#include "write/ctrl/session/LayoutThread.h"

#include <ctime>
#include <exception>
#include <new>

#include "base/Log.h"
#include "ctrl/actions/ActionEvent.h"
#include "ctrl/actions/EventCodes.h"
#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/PagedSession.h"
#include "write/ctrl/layout/pages/PageFlowLayoutBuilder.h"

namespace qro_write_ctrl {

namespace {

void notifyMemoryShort(LayoutContext& context) {
    if (!context.listeners)
        return;
    PagedSession& session = context.GetSession();
    qro_ctrl::ActionEvent event(qro_ctrl::EventCode::MEMORY_SHORT, session.GetDocumentType(),
                                session.GetDocumentId());
    qro_ctrl::notifyActionEnded(event, *context.listeners);
}

// For a pass that hasn't reported its end itself.
void notifyLayoutStopped(LayoutContext& context) {
    if (!context.listeners)
        return;
    PagedSession& session = context.GetSession();
    int pageCount = session.GetDocumentView()->GetPageCount();
    int completed = 0;
    qro_ctrl::ActionEvent event(qro_ctrl::EventCode::LAYOUT_ENDED, session.GetDocumentType(),
                                session.GetDocumentId());
    // The order counts: the page count first, then the completed flag. 0 marks an end that leaves
    // the layout unfinished, where goOnInBackground in MissingPages.cpp sends 1.
    event.AddInt32(&pageCount);
    event.AddInt32(&completed);
    qro_ctrl::notifyActionEnded(event, *context.listeners);
}

}  // namespace

void doLayout(const LayoutThread& thread, LayoutContext& context, int delayInMicroseconds) {
    using qro_base::LogPriority;
    const std::clock_t start = std::clock();
    try {
        // False means that a stop came during the wait. The builder then never runs, so the end
        // has to be reported here.
        if (thread.WaitToBegin(delayInMicroseconds))
            PageFlowLayoutBuilder().Layout(context);
        else
            notifyLayoutStopped(context);
    } catch (const std::bad_alloc&) {
        // std::bad_alloc derives from std::exception, so its handler must stay first, or the
        // shortage would pass for an ordinary failure.
        qro_base::Log(LogPriority::Error, "QRO-LAYOUT", "Memory is too short for more pages");
        notifyMemoryShort(context);
        notifyLayoutStopped(context);
    } catch (const std::exception& error) {
        qro_base::Log(LogPriority::Error, "QRO-LAYOUT", "A layout failed: %s", error.what());
        notifyLayoutStopped(context);
    }
    qro_base::Log(LogPriority::Error, qro_base::PROFILE_TAG, "Elapsed Time of Layout == %.3f sec",
                  static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC);
}

}  // namespace qro_write_ctrl
