/*
 * Checks that a target file keeps its old contents until a new one is complete, using writers that
 * meet failures at chosen moments. The session supplies the storage path and the filter status,
 * which the tests change to see when a failed write is tried again.
 */
#include "write/filter/TargetFile.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/resource.h>

#include <fstream>

#include "support/TemporaryFolder.h"
#include "support/TestFilterSession.h"

namespace {

class TargetFileTest : public testing::Test {
protected:
    // The writer, like one on a full disk, fails so many times after some bytes.
    bool Write(int failures) {
        callCount_ = 0;
        return qro_write_filter::WriteTargetFile(session_, path_, [&](const std::string& path) {
            EXPECT_EQ(folder_.Read("letter"), "old") << "before the new file is complete";
            std::ofstream(path) << (callCount_ < failures ? "half" : "whole");
            return callCount_++ >= failures;
        });
    }

    const test_support::TemporaryFolder folder_;
    const std::string path_ = folder_.Write("letter", "old");
    test_support::TestFilterSession session_{path_};
    int callCount_ = 0;
};

TEST_F(TargetFileTest, NeedsNoRoomInTheStorageOfTheApplication) {
    session_.SetStoragePath(folder_.GetPath("storage"));
    // A third try would succeed, so this shows that there are no more than two.
    EXPECT_FALSE(Write(2));
    EXPECT_EQ(folder_.Read("letter"), "old");
    EXPECT_TRUE(Write(1));
    EXPECT_EQ(folder_.Read("letter"), "whole");

    folder_.Write("letter", "old");
    // A path below a plain file can't be made into a folder, so there's no storage to use.
    session_.SetStoragePath(path_ + "/no-folder");
    EXPECT_TRUE(Write(0));
    EXPECT_EQ(folder_.Read("letter"), "whole");
}

// The copy in the storage takes the room that the new file needs.
TEST_F(TargetFileTest, NeedsRoomForOneNewFileAlone) {
    session_.SetStoragePath(folder_.GetPath("storage"));
    rlimit usual;
    getrlimit(RLIMIT_FSIZE, &usual);
    // Going over the limit would end the process by this signal. Ignored, it lets the write fail
    // with an error.
    const sighandler_t handler = signal(SIGXFSZ, SIG_IGN);
    EXPECT_TRUE(qro_write_filter::WriteTargetFile(session_, path_, [&](const std::string& path) {
        EXPECT_EQ(folder_.Read("letter"), "old");
        const bool isFirst = callCount_++ == 0;
        setrlimit(RLIMIT_FSIZE, &usual);
        std::ofstream(path) << "whole";
        // After the first call no file can grow past 1 byte, so what follows the writer runs out
        // of room. The second call lifts the limit before it writes.
        const rlimit full = {1, usual.rlim_max};
        if (isFirst)
            setrlimit(RLIMIT_FSIZE, &full);
        return true;
    }));
    setrlimit(RLIMIT_FSIZE, &usual);
    signal(SIGXFSZ, handler);
    EXPECT_EQ(callCount_, 2);
    EXPECT_EQ(folder_.Read("letter"), "whole");
}

TEST_F(TargetFileTest, EndsWhenItIsStopped) {
    session_.SetStoragePath(folder_.GetPath("storage"));
    session_.SetFilterStatus(qro_filter::DocumentSession::FILTER_STOP_REQUESTED);
    EXPECT_FALSE(Write(1));
    // Without the stop this would be 2, as Write(1) succeeds at the second try.
    EXPECT_EQ(callCount_, 1);
    EXPECT_EQ(folder_.Read("letter"), "old");
}

}  // namespace
