#include "base/io/TemporaryFiles.h"

#include <fcntl.h>
#include <unistd.h>
#include <algorithm>
#include <atomic>
#include <cerrno>
#include <chrono>
#include <filesystem>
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
    return dash != name.npos && IsNumber(name.substr(0, dash)) && IsNumber(name.substr(dash + 1));
}

bool IsOld(const fs::directory_entry& entry) {
    std::error_code error;
    if (entry.symlink_status(error).type() != fs::file_type::regular)
        return false;
    const auto time = entry.last_write_time(error);
    return !error && fs::file_time_type::clock::now() - time > std::chrono::hours(1);
}

}  // namespace

std::string GetTemporaryPrefix(pid_t process) {
    return std::string(PREFIX) + std::to_string(process) + "-";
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

void RemoveOldTemporaryFiles(const std::string& folder) {
    // The library ends the process when a folder's iterator finds no memory.
    const CleanUp cleanUp;
    std::error_code error;
    fs::directory_iterator entry(folder, error);
    for (; !error && entry != fs::directory_iterator(); entry.increment(error)) {
        std::error_code ignored;
        if (IsTemporaryName(entry->path().filename().native()) && IsOld(*entry))
            fs::remove(entry->path(), ignored);
    }
}

std::string GetFolder(const std::string& path) {
    return path.substr(0, path.rfind('/') + 1);
}

}  // namespace qro_base
