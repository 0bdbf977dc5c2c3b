/*
 * Runs work under RunSupervised with three endings: a plain exit, a SIGKILL to itself and a
 * SIGTERM to its parent. Each round checks the returned code and that the temporary folder is
 * empty, whether its files came from the work, a killed process or an older run.
 */
#include "host/Supervisor.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "base/io/TemporaryFiles.h"
#include "support/TemporaryFolder.h"

TEST(SupervisorTest, CleansUpHoweverTheWorkEnds) {
    const test_support::TemporaryFolder temporary;
    setenv("TMPDIR", temporary.GetPath().c_str(), 1);
    struct Case {
        int signal;
        bool toParent;
        int exitCode;
    };
    const std::string output = temporary.GetPath("out.pdf");
    // What a supervisor left that was killed itself.
    const std::string old = temporary.GetPath("qro-run-old");
    std::filesystem::create_directory(old);
    // Made once and backdated by an hour, so the first round has to remove it.
    std::filesystem::last_write_time(
        old, std::filesystem::file_time_type::clock::now() - std::chrono::hours(1));
    for (const Case& ending : {Case{0, false, 3}, Case{SIGKILL, false, 128 + SIGKILL},
                               Case{SIGTERM, true, 128 + SIGTERM}}) {
        const int answer = qro_host::RunSupervised({output}, [&](const std::string& folder) {
            std::ofstream(folder + "/left-behind") << "text";
            if (!std::filesystem::exists(folder + "/left-behind"))
                _exit(1);
            if (ending.signal) {
                std::ofstream(temporary.GetPath(qro_base::GetTemporaryPrefix(getpid()) + "0"))
                    << "half";
                // The pause keeps the work from reaching _exit(3), so 137 (128 + 9) and 143 (128 +
                // 15) have to come from the signal.
                kill(ending.toParent ? getppid() : getpid(), ending.signal);
                pause();
            }
            _exit(3);
            return 0;
        });
        EXPECT_EQ(answer, ending.exitCode);
        EXPECT_TRUE(std::filesystem::is_empty(temporary.GetPath())) << answer;
    }
    unsetenv("TMPDIR");
}
