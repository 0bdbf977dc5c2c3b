/*
 * Turns the pages of a session into text: the engine lays the document out, then draws page after
 * page on a canvas that records the calls. A fresh description throws the layouts away first and
 * then takes the same path, so both results can be compared line by line.
 */
#include "support/DrawnPages.h"

#include "ctrl/NativeInterface.h"
#include "support/RecordingCanvas.h"
#include "write/ctrl/actions/ActionIds.h"
#include "write/ctrl/session/WriteDocumentSession.h"

namespace test_support {

using qro_write_ctrl::ActionId;

std::string DescribePages(qro_ctrl::NativeInterface& engine,
                          qro_write_ctrl::WriteDocumentSession& session) {
    constexpr int WORD_PROCESSOR = 0;
    constexpr int FOR_PRINTING = 2;
    constexpr float WIDTH = 600;
    const int id = static_cast<int>(session.GetDocumentId());
    // The background may still be at it.
    engine.Run(WORD_PROCESSOR, ActionId::LAYOUT, id, false, 0);
    std::string pages;
    for (int index = 0; index < session.GetDocumentView()->GetPageCount(); ++index) {
        // A new canvas for each page keeps the calls of one page out of the next.
        RecordingCanvas canvas;
        pages += "page " + std::to_string(index) + "\n";
        engine.Run(WORD_PROCESSOR, ActionId::DRAW_PAGE, id,
                   static_cast<qro_renderer::Canvas*>(&canvas), index, FOR_PRINTING, WIDTH,
                   WIDTH * 2);
        for (const std::string& call : canvas.GetTexts("Draw"))
            pages += call + "\n";
    }
    return pages;
}

void RemovePages(qro_write_ctrl::WriteDocumentSession& session) {
    // Stopped before the lock is taken: waiting for the thread with the mutex held could hang if
    // the thread needs it to finish.
    session.GetLayoutThread().Stop();
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    session.GetLayoutChanges().AddEverything();
    session.GetLayoutChanges().RemoveStaleLayouts();
}

std::string DescribeFreshPages(qro_ctrl::NativeInterface& engine,
                               qro_write_ctrl::WriteDocumentSession& session) {
    RemovePages(session);
    return DescribePages(engine, session);
}

}  // namespace test_support
