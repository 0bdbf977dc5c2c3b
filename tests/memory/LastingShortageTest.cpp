/*
 * Runs saving, opening and layout while 40 allocations in a row fail, on whichever threads, and
 * checks that the host still learns how the work ended. TryEverywhere moves the start of the
 * shortage further back until the work gets through without meeting it. Each round drops old
 * events, runs the work under the shortage, lifts it and only then checks. The fixture's document
 * and folder are shared by all rounds of a test, so the checks put back what a round has changed.
 */
#include <algorithm>
#include <string>

#include <gtest/gtest.h>

#include "ctrl/actions/EventCodes.h"
#include "ctrl/filter/IExportFilterFactory.h"
#include "ctrl/filter/IFilterListener.h"
#include "ctrl/filter/IImportFilterFactory.h"
#include "memory/FailingNew.h"
#include "support/EditedDocument.h"
#include "support/TemporaryFolder.h"

namespace {

using qro_ctrl::EventCode;
using qro_filter::IExportFilterFactory;
using test_support::HostEvent;

// Where memory doesn't come back at once, what follows a failure finds none either: neither the
// clean-up nor the message to the host.
class LastingShortageTest : public testing::Test {
protected:
    // Builds the document before any shortage begins. The footnote gives it a second text besides
    // the main one.
    LastingShortageTest() {
        document.builder.AddParagraph(u"one");
        document.builder.BeginParagraph();
        document.builder.AddText(u"two");
        document.builder.AddFootnote(u"note");
        document.builder.EndParagraph();
        document.Open();
    }

    template <typename Work, typename Check>
    void TryEverywhere(const Work& work, const Check& check) {
        // Long enough that a retry or the clean-up right after the first failure meets the
        // shortage too.
        constexpr int SHORTAGE = 40;
        bool hasFailed = true;
        // The steps grow with the number: 1 to 8 one by one, then 10, 12, 14, 16, 19. The loop
        // ends with the first round in which nothing failed, or with the first failed check, whose
        // number the trace shows.
        for (int number = 1; hasFailed && !HasFailure(); number += 1 + number / 8) {
            SCOPED_TRACE(number);
            document.interface.notifier.Take();
            test_support::failAllocations(number, SHORTAGE);
            work();
            // Must be read before the next call, which clears the flag. The shortage in turn must
            // end before the check, which allocates memory itself.
            hasFailed = test_support::hasAllocationFailed();
            test_support::failAllocations(0, 0);
            check();
        }
    }

    int GetId() const { return static_cast<int>(document.session.GetDocumentId()); }
    // How the save ended; the host waits until it hears of it.
    int GetEnd() {
        // Taking the events also empties the list, so this works once per round. Without an end
        // event the check fails and -1 keeps the missing event from being read.
        const auto events = document.interface.notifier.Take();
        const auto end = std::ranges::find(events, int{EventCode::EXPORT_ENDED}, &HostEvent::code);
        EXPECT_NE(end, events.end());
        return end != events.end() ? static_cast<int>(end->b) : -1;
    }

    test_support::EditedDocument document;
    const test_support::TemporaryFolder folder;
};

TEST_F(LastingShortageTest, SavesTellTheirEnd) {
    for (const int format :
         {IExportFilterFactory::DOCX, IExportFilterFactory::DOC, IExportFilterFactory::HTML}) {
        SCOPED_TRACE(format);
        const std::string path = folder.GetPath("letter");
        folder.Write("letter", "old");
        const auto save = [&] {
            document.interface.Save(0, GetId(), path.c_str(), format);
            // The save goes on in a worker. Without the wait, the shortage could be lifted before
            // the worker has met it.
            document.session.WaitForWorkers(qro_filter::DocumentSession::EXPORT);
        };
        TryEverywhere(save, [&] {
            const bool isSaved = GetEnd() == qro_filter::IFilterListener::SUCCESS;
            // Success and a changed file must go together: a failed save has to leave "old" in
            // place, and a reported success must have replaced it.
            EXPECT_EQ(folder.Read("letter") != "old", isSaved);
            folder.Write("letter", "old");
        });
    }
}

TEST_F(LastingShortageTest, OpeningAndLayoutEndWell) {
    const std::string path = folder.GetPath("letter.docx");
    // The file to open is written while memory is still plentiful, and the wait makes sure it is
    // complete.
    document.interface.Save(0, GetId(), path.c_str(), IExportFilterFactory::DOCX);
    ASSERT_TRUE(document.interface.notifier.WaitFor(EventCode::EXPORT_ENDED, GetId()));
    const std::string storage = folder.GetPath("storage");
    const auto open = [&] {
        document.interface.Open(0, path.c_str(), "", qro_filter::IImportFilterFactory::DOCX, "",
                                storage.c_str(), false);
    };
    TryEverywhere(open, [&] {
        const auto events = document.interface.notifier.Take();
        const auto find = [&](int code) {
            return std::ranges::find(events, code, &HostEvent::code);
        };
        // Without a document nothing has begun that could end.
        const auto ended = find(EventCode::IMPORT_ENDED);
        EXPECT_TRUE(ended != events.end() || (find(EventCode::SESSION_CREATED) == events.end() &&
                                              find(EventCode::MEMORY_SHORT) != events.end()));
        // Also closes sessions whose import failed, so that they don't pile up over the rounds.
        if (ended != events.end())
            document.interface.Close(0, ended->docId);
    });
    // There is nothing to compare here: the layout passes if it returns from each shortage without
    // a crash or an escaping exception.
    TryEverywhere([&] { document.Run(qro_write_ctrl::ActionId::LAYOUT, false, 0); }, [] {});
}

}  // namespace
