#include "host/Supervisor.h"

#include <fcntl.h>
#include <signal.h>
#include <sys/file.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>
#include <cerrno>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <string_view>

#include "base/io/TemporaryFiles.h"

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

// Locked as long as its supervisor lives.
class WorkFolder {
public:
    WorkFolder() {
        std::error_code error;
        path_ = fs::temp_directory_path(error) / (std::string(PREFIX) + "XXXXXX");
        if (!error && mkdtemp(path_.data()))
            lock_ = Lock(path_);
    }
    WorkFolder(const WorkFolder&) = delete;
    WorkFolder& operator=(const WorkFolder&) = delete;
    ~WorkFolder() {
        std::error_code ignored;
        if (lock_ >= 0)
            fs::remove_all(path_, ignored);
        close(lock_);
    }

    bool IsValid() const { return lock_ >= 0; }
    const std::string& GetPath() const { return path_; }

    // Removes the folders of supervisors that were killed.
    static void RemoveOld() {
        std::error_code error;
        for (const fs::directory_entry& entry :
             fs::directory_iterator(fs::temp_directory_path(error), error)) {
            if (!entry.path().filename().string().starts_with(PREFIX) || !IsOld(entry))
                continue;
            if (const int lock = Lock(entry.path().string()); lock >= 0) {
                fs::remove_all(entry.path(), error);
                close(lock);
            }
        }
    }

private:
    static constexpr std::string_view PREFIX = "qro-run-";

    // A new one may not be locked yet.
    static bool IsOld(const fs::directory_entry& entry) {
        std::error_code error;
        const auto time = entry.last_write_time(error);
        return !error && fs::file_time_type::clock::now() - time > std::chrono::minutes(1);
    }

    // Negative when another process has the folder.
    static int Lock(const std::string& path) {
        const int descriptor = open(path.c_str(), O_RDONLY | O_DIRECTORY | O_NOFOLLOW | O_CLOEXEC);
        if (descriptor >= 0 && flock(descriptor, LOCK_EX | LOCK_NB) == 0)
            return descriptor;
        close(descriptor);
        return -1;
    }

    std::string path_;
    int lock_ = -1;
};

// Files are written whole beside the old one, under a name that tells the process.
void RemoveUnfinished(const std::vector<std::string>& outputs, pid_t worker) {
    const std::string prefix = qro_base::GetTemporaryPrefix(worker);
    std::error_code error;
    for (const std::string& output : outputs) {
        const fs::path path(output);
        const fs::path folder = path.has_parent_path() ? path.parent_path() : fs::path(".");
        for (const fs::directory_entry& entry : fs::directory_iterator(folder, error)) {
            if (entry.path().filename().string().starts_with(prefix))
                fs::remove(entry.path(), error);
        }
    }
}

}  // namespace

int RunSupervised(const std::vector<std::string>& outputs,
                  const std::function<int(const std::string& folder)>& work) {
    // A parent that ignores its children has left this to us, and nothing could be waited for.
    signal(SIGCHLD, SIG_DFL);
    sigset_t signals;
    sigset_t before;
    sigemptyset(&signals);
    for (const int signal : {SIGCHLD, SIGINT, SIGTERM, SIGHUP})
        sigaddset(&signals, signal);
    sigprocmask(SIG_BLOCK, &signals, &before);

    WorkFolder::RemoveOld();
    const WorkFolder folder;
    if (!folder.IsValid()) {
        std::fprintf(stderr, "run: no temporary folder: %s\n", std::strerror(errno));
        return 2;
    }
    const pid_t worker = fork();
    if (worker == 0) {
        // Without its supervisor nobody would clean up behind it.
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        sigprocmask(SIG_SETMASK, &before, nullptr);
        std::exit(work(folder.GetPath()));
    }
    const int status = worker > 0 ? WaitFor(worker, signals) : SIGKILL;
    if (!WIFEXITED(status))
        RemoveUnfinished(outputs, worker);
    sigprocmask(SIG_SETMASK, &before, nullptr);
    if (WIFEXITED(status))
        return WEXITSTATUS(status);
    return SIGNAL_EXIT_CODE + WTERMSIG(status);
}

}  // namespace qro_host
