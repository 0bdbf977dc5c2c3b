#include "base/io/TemporaryFiles.h"

#include <fcntl.h>
#include <signal.h>
#include <unistd.h>
#include <algorithm>
#include <atomic>
#include <cerrno>
#include <charconv>
#include <chrono>
#include <filesystem>
#include <fstream>
#include <functional>
#include <iterator>
#include <string_view>

#include "base/environment/CleanUp.h"

namespace qro_base {

namespace {

namespace fs = std::filesystem;

constexpr std::string_view PREFIX = ".qro-";

bool IsNumber(std::string_view text) {
    return !text.empty() && std::ranges::all_of(text, [](char c) { return c >= '0' && c <= '9'; });
}

bool IsTemporaryName(std::string_view name) {
    if (!name.starts_with(PREFIX))
        return false;
    name.remove_prefix(PREFIX.size());
    const size_t dash = name.find('-');
    if (dash == name.npos || !IsNumber(name.substr(0, dash)))
        return false;
    name.remove_prefix(dash + 1);
    // Where the system could not be told, its number is missing.
    const size_t second = name.find('-');
    return IsNumber(name.substr(0, second)) &&
           (second == name.npos || IsNumber(name.substr(second + 1)));
}

// Tells apart the systems that may share a folder, as the number of a process means something in
// its own system only, and until that starts again. A number and a dash; empty when it can't be
// told.
std::string IdentifySystem() {
    constexpr size_t LENGTH = 36;
    std::string start(LENGTH, '\0');
    const int file = open("/proc/sys/kernel/random/boot_id", O_RDONLY | O_CLOEXEC);
    if (file < 0)
        return {};
    const ssize_t count = read(file, start.data(), start.size());
    close(file);
    // Containers of one system number their processes on their own.
    std::error_code error;
    const fs::path processes = fs::read_symlink("/proc/self/ns/pid", error);
    if (error || count != static_cast<ssize_t>(start.size()))
        return {};
    return std::to_string(std::hash<std::string>()(start + processes.native())) + "-";
}

const std::string& GetSystem() {
    static const std::string system = IdentifySystem();
    return system;
}

// A killed process keeps its number until its parent has asked how it ended, which some never do.
bool IsRunning(pid_t process) {
    if (kill(process, 0) != 0 && errno == ESRCH)
        return false;
    std::ifstream file("/proc/" + std::to_string(process) + "/stat");
    const std::string status{std::istreambuf_iterator<char>(file), {}};
    // Behind the name, which may hold anything. Others' processes may be hidden.
    const size_t name = status.rfind(") ");
    return name == status.npos || status[name + 2] != 'Z';
}

// Whether a process of this system made the file and is gone.
bool IsAbandoned(std::string_view name) {
    name.remove_prefix(PREFIX.size());
    pid_t process = 0;
    const auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), process);
    if (error != std::errc() || process <= 0 || GetSystem().empty())
        return false;
    name.remove_prefix(static_cast<size_t>(end - name.data()) + 1);
    return name.starts_with(GetSystem()) && !IsRunning(process);
}

bool IsLeftOver(const fs::directory_entry& entry) {
    const std::string name = entry.path().filename().native();
    std::error_code error;
    if (!IsTemporaryName(name) || entry.symlink_status(error).type() != fs::file_type::regular)
        return false;
    if (IsAbandoned(name))
        return true;
    const auto time = entry.last_write_time(error);
    return !error && fs::file_time_type::clock::now() - time > std::chrono::hours(1);
}

}  // namespace

std::string GetTemporaryPrefix(pid_t process) {
    return std::string(PREFIX) + std::to_string(process) + "-" + GetSystem();
}

std::string MakeTemporaryPath(const std::string& folder) {
    static std::atomic<unsigned int> count = 0;
    return folder + GetTemporaryPrefix(getpid()) + std::to_string(count++);
}

int CreateTemporaryFile(const std::string& folder, mode_t permissions, std::string& path) {
    // An earlier process may have had the same number.
    constexpr int MAX_ATTEMPTS = 1000;
    int file = -1;
    for (int attempt = 0; attempt < MAX_ATTEMPTS; ++attempt) {
        path = MakeTemporaryPath(folder);
        file = open(path.c_str(), O_RDWR | O_CREAT | O_EXCL | O_CLOEXEC, permissions);
        if (file >= 0 || errno != EEXIST)
            break;
    }
    return file;
}

void RemoveLeftOverTemporaryFiles(const std::string& folder) {
    // The library ends the process when a folder's iterator finds no memory.
    const CleanUp cleanUp;
    std::error_code error;
    fs::directory_iterator entry(folder, error);
    for (; !error && entry != fs::directory_iterator(); entry.increment(error)) {
        std::error_code ignored;
        if (IsLeftOver(*entry))
            fs::remove(entry->path(), ignored);
    }
}

std::string GetFolder(const std::string& path) {
    return path.substr(0, path.rfind('/') + 1);
}

}  // namespace qro_base
