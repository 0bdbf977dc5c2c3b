/*
 * Checks what editing and layout leave behind when memory or threads run out. Editing commands run
 * with one failing allocation at ever later places, and each must either have happened entirely,
 * with a step in the history, or not at all. Layouts must produce pages or tell the host of the
 * shortage, on the calling thread and on a worker. The document is compared through text
 * descriptions taken before and after, and events are emptied before each trial so that only its
 * own messages count.
 */
#include <pthread.h>

#include <algorithm>
#include <functional>

#include <gtest/gtest.h>

#include "ctrl/actions/EventCodes.h"
#include "memory/FailingNew.h"
#include "support/DocumentState.h"
#include "support/EditedDocument.h"
#include "write/ctrl/editing/clipboard/PasteContents.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/model/Story.h"

using namespace qro_write_ctrl;

namespace {

class ShortMemoryTest : public testing::Test {
protected:
    std::string Describe() { return test_support::DescribeDocument(document.session); }
    // Takes all events, not just the counted ones, so a call also serves to clear the list before
    // a trial.
    int CountShortages() {
        const auto events = document.interface.notifier.Take();
        return static_cast<int>(std::ranges::count(events, qro_ctrl::EventCode::MEMORY_SHORT,
                                                   &test_support::HostEvent::code));
    }

    test_support::EditedDocument document;
};

// Wherever memory ends, a command has happened or it hasn't, and the history knows which.
TEST_F(ShortMemoryTest, LeavesDocumentsWhole) {
    document.builder.AddParagraph(u"one two three");
    document.builder.BeginParagraph();
    document.builder.AddText(u"four");
    document.builder.AddFootnote(u"note");
    document.builder.AddText(u"five");
    document.builder.EndParagraph();
    document.builder.AddParagraph(u"six");
    document.Open();
    document.Select(16, 21);
    ASSERT_TRUE(document.Run(ActionId::COPY_CONTENTS));

    // Typing, Enter and deleting are all replacements of a range: equal ends insert, an empty text
    // deletes. The last two flags are opposites, so text still being composed differs from
    // finished text in both.
    const auto type = [this](int start, int end, const std::u16string& text, bool composing) {
        document.Run(ActionId::REPLACE_TEXT, start, end, text, static_cast<int>(text.size()), 0,
                     composing, !composing);
    };
    // The order counts, because each command starts from what the one before left: undoing needs
    // earlier steps, and redoing needs the step that undoing took back.
    const struct {
        const char* name;
        std::function<void()> run;
    } commands[] = {
        {"typing", [&] { type(3, 3, u"x", false); }},
        {"composing", [&] { type(3, 4, u"xy", true); }},
        {"Enter", [&] { type(5, 5, u"\n", false); }},
        {"pasting",
         [&] {
             const int source = PasteContents::COPIED;
             document.Run(ActionId::PASTE_CONTENTS, &source);
         }},
        {"deleting", [&] { type(2, 18, u"", false); }},
        {"formatting", [&] { document.Run(ActionId::CHANGE_FONT_SIZE, 30.0F); }},
        {"undoing", [&] { document.Run(ActionId::UNDO, 1, true); }},
        {"redoing", [&] { document.Run(ActionId::REDO, 1, true); }},
    };
    qro_ctrl::UndoManager& history = document.session.GetUndoManager();
    for (const auto& command : commands) {
        bool hasFailed = true;
        for (int number = 1; hasFailed && !HasFailure(); number += 1 + number / 8) {
            SCOPED_TRACE(testing::Message() << command.name << ", allocation " << number);
            // Selects the same range in each round, so that formatting has the same target and the
            // descriptions are comparable.
            document.Select(2, 6);
            const std::string before = Describe();
            const int steps = history.GetUndoCount();
            CountShortages();
            test_support::failAllocation(number);
            command.run();
            // The flag is read before the trigger is cleared, and the trigger is cleared before
            // the descriptions and checks allocate memory.
            hasFailed = test_support::hasAllocationFailed();
            test_support::failAllocation(0);
            const int shortages = CountShortages();
            EXPECT_LE(shortages, 1);
            const std::string after = Describe();
            // The structure is checked first, whether or not the command took place.
            EXPECT_EQ(test_support::FindBrokenNode(*document.session.GetDocument()->GetMainStory()),
                      "");
            // An unchanged count means the command didn't happen. Then the host must have heard of
            // the shortage exactly once, and the document must be as before.
            if (history.GetUndoCount() == steps) {
                EXPECT_EQ(shortages, 1);
                EXPECT_EQ(test_support::FindDifference(before, after), "");
                continue;
            }
            // Fewer steps than before mean that the command was itself an undo, so its reverse is
            // a redo. With 5 steps before, 4 after call for REDO and 6 for UNDO.
            const bool isUndone = history.GetUndoCount() < steps;
            // Reversing proves that the history holds the whole step, and returns the document to
            // the state from which the next round tries the same command.
            EXPECT_TRUE(document.Run(isUndone ? ActionId::REDO : ActionId::UNDO, 1, true));
            EXPECT_EQ(test_support::FindDifference(before, Describe()), "");
            if (!hasFailed) {
                // After the round without a failure the command is applied again and stays, which
                // is the state the next command builds on.
                EXPECT_TRUE(document.Run(isUndone ? ActionId::UNDO : ActionId::REDO, 1, true));
                EXPECT_EQ(test_support::FindDifference(after, Describe()), "");
            }
        }
    }
}

// Wherever memory ends, the host hears that pages are missing.
TEST_F(ShortMemoryTest, LayoutsTellThatTheyFailed) {
    document.builder.AddParagraph(u"one");
    document.Open();
    PageFlowLayout& pages = *document.session.GetDocumentView()->GetPageFlowLayout();
    for (const bool async : {false, true}) {
        bool hasFailed = true;
        for (int number = 1; hasFailed && !HasFailure(); ++number) {
            SCOPED_TRACE(testing::Message() << (async ? "worker" : "caller") << ", " << number);
            // Drops the pages of the round before, so that pages found afterwards come from this
            // layout.
            pages.RemoveChildren(0);
            CountShortages();
            // The trigger for all threads is needed here, because the worker's allocations don't
            // count on the calling thread.
            test_support::failAllocations(number, 1);
            const bool isDone = document.Run(ActionId::LAYOUT, async, 0);
            // The worker must be done before the flag is read and the trigger cleared, otherwise
            // its failure could be missed.
            document.session.WaitForWorkers(WriteDocumentSession::LAYOUT);
            hasFailed = test_support::hasAllocationFailed();
            test_support::failAllocations(0, 0);
            const int shortages = CountShortages();
            // One of three signs is enough: there are pages, the command returned false, or a
            // shortage was reported. No pages, a true result and silence together fail the test.
            EXPECT_TRUE(pages.GetChildCount() > 0 || !isDone || shortages > 0);
        }
    }
}

// The host must not wait for pages that nobody lays out.
TEST_F(ShortMemoryTest, TheFirstPagesComeWithoutAThread) {
    for (int page = 0; page < 12; ++page)
        document.builder.AddParagraph(std::u16string(4000, u'x'));
    pthread_attr_t attributes;
    ASSERT_EQ(pthread_getattr_default_np(&attributes), 0);
    pthread_attr_t endless = attributes;
    // With a default stack of 2^50 bytes no thread can start, so the asynchronous layout has to
    // cope on the calling thread.
    ASSERT_EQ(pthread_attr_setstacksize(&endless, size_t{1} << 50), 0);
    ASSERT_EQ(pthread_setattr_default_np(&endless), 0);
    EXPECT_TRUE(document.Run(ActionId::LAYOUT, true, 0));
    // Must be undone before the second layout, which is expected to get its thread.
    EXPECT_EQ(pthread_setattr_default_np(&attributes), 0);
    EXPECT_EQ(CountShortages(), 1);
    // Read without waiting: the first pages must be there when the command returns. Fewer than 8
    // shows that the caller laid out only a part and wasn't held up by the whole document.
    const int pageCount = document.session.GetDocumentView()->GetPageCount();
    EXPECT_GT(pageCount, 0);
    EXPECT_LT(pageCount, 8);
    // The others follow as soon as there is one.
    EXPECT_TRUE(document.Run(ActionId::LAYOUT, true, 0));
    EXPECT_TRUE(document.interface.notifier.WaitFor(
        qro_ctrl::EventCode::LAYOUT_ENDED, static_cast<int>(document.session.GetDocumentId())));
    EXPECT_GT(document.session.GetDocumentView()->GetPageCount(), 8);
}

}  // namespace
