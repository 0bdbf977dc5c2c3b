#include "host/Supervisor.h"

#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>
#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>

namespace qro_host {

namespace {

namespace fs = std::filesystem;

constexpr int SIGNAL_EXIT_CODE = 128;

// Passes on what should end the work, and answers how it ended.
int WaitFor(pid_t worker, const sigset_t& signals) {
    int status = SIGKILL;
    while (waitpid(worker, &status, WNOHANG) == 0) {
        const int signal = sigwaitinfo(&signals, nullptr);
        if (signal > 0 && signal != SIGCHLD)
            kill(worker, signal);
    }
    return status;
}

}  // namespace

int RunSupervised(const std::function<int(const std::string& folder)>& work) {
    // A parent that ignores its children has left this to us, and nothing could be waited for.
    signal(SIGCHLD, SIG_DFL);
    sigset_t signals;
    sigset_t before;
    sigemptyset(&signals);
    for (const int signal : {SIGCHLD, SIGINT, SIGTERM, SIGHUP})
        sigaddset(&signals, signal);
    sigprocmask(SIG_BLOCK, &signals, &before);

    std::error_code error;
    std::string folder = fs::temp_directory_path(error) / "qro-run-XXXXXX";
    if (error || !mkdtemp(folder.data())) {
        std::fprintf(stderr, "run: no temporary folder: %s\n", std::strerror(errno));
        return 2;
    }
    const pid_t worker = fork();
    if (worker == 0) {
        // Without its supervisor nobody would clean up behind it.
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        sigprocmask(SIG_SETMASK, &before, nullptr);
        std::exit(work(folder));
    }
    const int status = worker > 0 ? WaitFor(worker, signals) : SIGKILL;
    fs::remove_all(folder, error);
    sigprocmask(SIG_SETMASK, &before, nullptr);
    if (WIFEXITED(status))
        return WEXITSTATUS(status);
    return SIGNAL_EXIT_CODE + WTERMSIG(status);
}

}  // namespace qro_host
