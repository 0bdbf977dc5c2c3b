/*
 * Checks how background layout passes start, pause, stop and follow one another, and how the
 * session's status reflects this. The tests hand small lambdas to the layout thread in place of
 * real layout work, then compare counters or strings that the passes change. The last test uses no
 * pass: it sends layout events to the session's listeners and looks at the view, the selection and
 * the status.
 */
#include "write/ctrl/session/LayoutThread.h"

#include <gtest/gtest.h>

#include <atomic>
#include <chrono>
#include <stdexcept>
#include <string>
#include <thread>

#include "ctrl/actions/ActionEvent.h"
#include "ctrl/actions/EventCodes.h"
#include "support/TestNativeInterface.h"
#include "write/ctrl/session/Relayout.h"
#include "write/ctrl/session/WriteDocumentSession.h"

namespace {

using namespace qro_write_ctrl;

class LayoutThreadsTest : public testing::Test {
protected:
    // A pass that lasts until it is told to stop.
    LayoutThread::Pass Endless(std::atomic<int>& ended) {
        // The pass ends only on LAYOUT_FORCE_STOP, so a pause doesn't end it. The counter is
        // captured by reference and must outlive the pass.
        return [this, &ended] {
            while (session.GetLayoutStatus() != LAYOUT_FORCE_STOP)
                std::this_thread::yield();
            ++ended;
        };
    }

    // The order of these members matters: the session is built with the interface, and the thread
    // is a reference taken from the session.
    test_support::TestNativeInterface interface;
    WriteDocumentSession session{0, "", new qro_write::Document, interface};
    LayoutThread& thread = session.GetLayoutThread();
};

TEST_F(LayoutThreadsTest, PausesResumesAndStops) {
    // Without a pass, pausing and stopping leave the status at LAYOUT_NONE.
    session.PauseBackgroundJob();
    session.StopBackgroundJob();
    EXPECT_EQ(session.GetLayoutStatus(), LAYOUT_NONE);

    std::atomic<int> ended = 0;
    ASSERT_TRUE(thread.Start(Endless(ended)));
    EXPECT_EQ(session.GetLayoutStatus(), LAYOUT_PROCESSING);
    session.PauseBackgroundJob();
    EXPECT_EQ(session.GetLayoutStatus(), LAYOUT_PAUSED);
    session.ResumeBackgroundJob();
    EXPECT_EQ(session.GetLayoutStatus(), LAYOUT_PROCESSING);

    // A new pass ends the one before, as an edit does.
    ASSERT_TRUE(thread.Start(Endless(ended)));
    // Read straight after Start, so Start has to wait until the earlier pass has ended.
    EXPECT_EQ(ended, 1);
    CheckBackgroundLayouting(&session);
    EXPECT_EQ(ended, 2);
    EXPECT_EQ(session.GetLayoutStatus(), LAYOUT_ENDED);
    // Run has finished the pass when it returns, so the counter can be checked at once.
    EXPECT_TRUE(thread.Run([&ended] { ++ended; }));
    EXPECT_EQ(ended, 3);

    // Once the session is closing, both ways to begin a pass are refused. An endless pass accepted
    // by Run would block the test here.
    session.SetClosing(true);
    EXPECT_FALSE(thread.Start(Endless(ended)));
    EXPECT_FALSE(thread.Run(Endless(ended)));
}

TEST_F(LayoutThreadsTest, FollowsARequestOfItsOwnEvent) {
    std::string order;
    const auto pass = [&] {
        order += "a";
        EXPECT_TRUE(thread.Start([&] { order += "c"; }));
        EXPECT_TRUE(thread.Run([&] { order += "d"; }));  // in place of the one before
        order += "b";
    };
    // Requests made inside a pass wait until it ends, so "b" comes before "d". The later request
    // replaces the earlier one, so "c" never appears.
    EXPECT_TRUE(thread.Run(pass));
    EXPECT_EQ(order, "abd");
    ASSERT_TRUE(thread.Start(pass));
    session.WaitForAllWorkers();
    EXPECT_EQ(order, "abdabd");
    EXPECT_EQ(session.GetLayoutStatus(), LAYOUT_ENDED);
}

TEST_F(LayoutThreadsTest, SurvivesAPassThatFails) {
    // An exception that left a std::thread's function would terminate the process, so the thread
    // has to catch it and stay usable for the next pass.
    const auto pass = [] { throw std::runtime_error("no memory"); };
    EXPECT_TRUE(thread.Run(pass));
    ASSERT_TRUE(thread.Start(pass));
    thread.Stop();
    EXPECT_EQ(session.GetLayoutStatus(), LAYOUT_ENDED);
    bool run = false;
    EXPECT_TRUE(thread.Run([&run] { run = true; }));
    EXPECT_TRUE(run);
}

TEST_F(LayoutThreadsTest, AStopOrAPauseCutsTheDelayShort) {
    using Clock = std::chrono::steady_clock;
    constexpr int A_MINUTE = 60'000'000;
    const Clock::time_point start = Clock::now();
    // Starts at -1 so that the 0 which WaitToBegin returns after a stop can be told from no
    // answer.
    std::atomic<int> answer = -1;
    const auto pass = [&] { answer = thread.WaitToBegin(A_MINUTE); };
    ASSERT_TRUE(thread.Start(pass));
    thread.Stop();
    EXPECT_EQ(answer, 0);
    ASSERT_TRUE(thread.Start(pass));
    session.PauseBackgroundJob();
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
    session.ResumeBackgroundJob();
    thread.Stop();
    // Sitting out even one of the delays would take a minute, well over this limit.
    EXPECT_LT(Clock::now() - start, std::chrono::seconds(30));
}

TEST_F(LayoutThreadsTest, TheEndOfAPassAppliesTheZoomOnce) {
    WriteDocumentView& view = *session.GetDocumentView();
    int value = 1;
    const auto notify = [&](int code, int docId) {
        qro_ctrl::ActionEvent event(code, 0, docId);
        event.AddInt32(&value);
        event.AddInt32(&value);
        if (code == qro_ctrl::EventCode::LAYOUT_STARTED)
            qro_ctrl::notifyActionStarted(event, session.GetActionListeners());
        else
            qro_ctrl::notifyActionEnded(event, session.GetActionListeners());
    };
    // Gives the selection a caret rectangle, so that its removal at the end of the layout can be
    // seen.
    session.GetSelection().SetCaretRectangle({1, 2, 3, 4});
    notify(qro_ctrl::EventCode::LAYOUT_STARTED, 0);
    EXPECT_TRUE(view.GetLayoutRunning());
    notify(qro_ctrl::EventCode::LAYOUT_ENDED, 1);  // of another document
    EXPECT_TRUE(view.GetLayoutRunning());
    notify(qro_ctrl::EventCode::LAYOUT_ENDED, 0);
    EXPECT_FALSE(view.GetLayoutRunning());
    EXPECT_TRUE(view.GetZoomApplied());
    EXPECT_EQ(session.GetLayoutStatus(), LAYOUT_ENDED);
    EXPECT_EQ(session.GetSelection().GetCaretRectangle(), nullptr);
    EXPECT_STREQ(WriteDocumentSession::GetLayoutStatusName(LAYOUT_ENDED), "LAYOUT_ENDED");
    // 8 belongs to no named status and has to get the fallback text.
    EXPECT_STREQ(WriteDocumentSession::GetLayoutStatusName(static_cast<LayoutStatus>(8)),
                 "Undefined status");
}

}  // namespace
