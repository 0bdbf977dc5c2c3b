#pragma once

#include <chrono>
#include <mutex>
#include <string>

namespace qro_host {

// One line on the terminal that says what is being done, and how far it is. Silent when standard
// error is no terminal. Any thread may call it.
class Progress {
public:
    Progress();
    ~Progress() { Clear(); }
    Progress(const Progress&) = delete;
    Progress& operator=(const Progress&) = delete;

    void Begin(const std::string& task);
    // The total is 0 where nobody knows it.
    void Advance(int done, int total);
    void Clear();

private:
    using Clock = std::chrono::steady_clock;

    void Show(const std::string& line);

    const bool isShown_;
    std::mutex mutex_;
    std::string task_;
    Clock::time_point lastShown_;
};

}  // namespace qro_host
