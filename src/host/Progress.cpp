/*
 * Rewrites one line on standard error in place. Begin, Advance and Clear take the mutex before
 * they call Show, which takes none itself.
 */
#include "host/Progress.h"

#include <unistd.h>
#include <cstdio>

namespace qro_host {

Progress::Progress() : isShown_(isatty(STDERR_FILENO)) {}

void Progress::Begin(const std::string& task) {
    const std::lock_guard lock(mutex_);
    task_ = task;
    Show(task_);
}

void Progress::Advance(int done, int total) {
    constexpr std::chrono::milliseconds INTERVAL(50);
    const std::lock_guard lock(mutex_);
    // Updates that come too early are dropped, not kept for later. Begin sets the time too, so a
    // new task's name stands alone for 50 ms.
    if (Clock::now() - lastShown_ < INTERVAL)
        return;
    const std::string count = std::to_string(done);
    Show(task_ + ": " + (total > 0 ? count + " of " + std::to_string(total) : count));
}

void Progress::Clear() {
    const std::lock_guard lock(mutex_);
    Show("");
}

void Progress::Show(const std::string& line) {
    if (!isShown_)
        return;
    // Goes back to the first column and erases the line, so that a shorter text leaves no rest of
    // a longer one.
    constexpr char ERASE_LINE[] = "\r\033[K";
    std::fprintf(stderr, "%s%s", ERASE_LINE, line.c_str());
    lastShown_ = Clock::now();
}

}  // namespace qro_host
