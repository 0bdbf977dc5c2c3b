/*
 * Opens a text file under conditions that make opening fail, then saves onto the same path and
 * checks that the file keeps its text. One test denies the import its thread, the other makes a
 * single allocation fail at ever later places. Both end in ExpectHarmless, which judges from the
 * host's events whether the document opened, and saves and closes it.
 */
#include <pthread.h>

#include <algorithm>
#include <new>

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
using test_support::HostEvent;

// What opens without its text must never replace the file that holds it.
class OpeningTest : public testing::Test {
protected:
    void Open(bool async) {
        host.interface.Open(0, path.c_str(), "", qro_filter::IImportFilterFactory::TEXT, "UTF-8",
                            folder.GetPath("storage").c_str(), async);
    }

    // The host saves onto the same path whatever it knows, and closes.
    void ExpectHarmless(bool mustOpen) {
        const std::vector<HostEvent> events = host.interface.notifier.Take();
        const auto created =
            std::ranges::find(events, int{EventCode::SESSION_CREATED}, &HostEvent::code);
        const auto ended =
            std::ranges::find(events, int{EventCode::IMPORT_ENDED}, &HostEvent::code);
        // A session that was announced must also report the end of its import, since the host
        // would otherwise wait for it.
        EXPECT_TRUE(created == events.end() || ended != events.end()) << "nobody tells the end";
        const bool isOpen = ended != events.end() &&
                            static_cast<int>(ended->b) == qro_filter::IFilterListener::SUCCESS;
        EXPECT_TRUE(isOpen || !mustOpen);
        // Without an end event there is no document id to save or close with.
        if (ended == events.end())
            return;
        host.interface.Save(0, ended->docId, path.c_str(), qro_filter::IExportFilterFactory::TEXT);
        EXPECT_TRUE(host.interface.notifier.WaitFor(EventCode::EXPORT_ENDED, ended->docId));
        const auto saved = host.interface.notifier.Take();
        // Saving must succeed exactly when opening did. The text on disk is the same either way: a
        // good save writes back what was read, a refused one leaves the file alone.
        EXPECT_EQ(static_cast<int>(saved.back().b) == qro_filter::IFilterListener::SUCCESS, isOpen);
        EXPECT_EQ(folder.Read("letter.txt"), TEXT);
        host.interface.Close(0, ended->docId);
        // Drops the events of closing, so that the next round finds only its own.
        host.interface.notifier.Take();
    }

    static constexpr char TEXT[] = "the only copy";

    test_support::EditedDocument host;
    // Must stand before path, whose initializer writes into this folder; members are initialized
    // in the order of their declaration.
    const test_support::TemporaryFolder folder;
    const std::string path = folder.Write("letter.txt", TEXT);
};

TEST_F(OpeningTest, WithoutAThread) {
    pthread_attr_t attributes;
    ASSERT_EQ(pthread_getattr_default_np(&attributes), 0);
    pthread_attr_t endless = attributes;
    // A stack of 2^50 bytes is more than the system can map, so starting a thread with default
    // attributes fails.
    ASSERT_EQ(pthread_attr_setstacksize(&endless, size_t{1} << 50), 0);
    ASSERT_EQ(pthread_setattr_default_np(&endless), 0);
    Open(true);
    // The default holds for the whole process. It is put back before the check, whose save may
    // need a thread, and before other tests run.
    EXPECT_EQ(pthread_setattr_default_np(&attributes), 0);
    ExpectHarmless(false);
}

TEST_F(OpeningTest, WhereverMemoryEnds) {
    bool hasFailed = true;
    // Goes 1, 2, 3 up to 16, then on by 2 and more, until a round passes without a failure.
    for (int number = 1; hasFailed && !HasFailure(); number += 1 + number / 16) {
        SCOPED_TRACE(number);
        test_support::failAllocation(number);
        try {
            Open(false);
        } catch (const std::bad_alloc&) {
            // The request itself found no memory.
        }
        // Has to be read before failAllocation(0) clears it. Only a round without a failed
        // allocation obliges the document to open.
        hasFailed = test_support::hasAllocationFailed();
        test_support::failAllocation(0);
        ExpectHarmless(!hasFailed);
    }
}

}  // namespace
