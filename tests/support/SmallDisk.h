#pragma once

#include <sched.h>
#include <sys/mount.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>
#include <functional>
#include <string>

#include "base/io/UnnamedFile.h"

namespace test_support {

constexpr int NO_DISK = 2;

// Works in a process of its own, for which the folder is a disk of so many bytes. Answers what the
// work does, or NO_DISK where the system lets nobody mount one.
inline int RunWithSmallDisk(const std::string& folder, size_t size,
                            const std::function<int()>& work) {
    const pid_t process = fork();
    if (process == 0) {
        const std::string user = "0 " + std::to_string(geteuid()) + " 1";
        const std::string group = "0 " + std::to_string(getegid()) + " 1";
        if (unshare(CLONE_NEWUSER | CLONE_NEWNS) != 0)
            _exit(NO_DISK);
        // Nobody else may make files there.
        std::ofstream("/proc/self/setgroups") << "deny";
        std::ofstream("/proc/self/uid_map") << user;
        std::ofstream("/proc/self/gid_map") << group;
        const std::string options = "size=" + std::to_string(size);
        if (mount("none", folder.c_str(), "tmpfs", 0, options.c_str()) != 0 ||
            !qro_base::UnnamedFile::Create(folder, {}))
            _exit(NO_DISK);
        _exit(work());
    }
    int status = -1;
    return waitpid(process, &status, 0) == process && WIFEXITED(status) ? WEXITSTATUS(status) : -1;
}

}  // namespace test_support
