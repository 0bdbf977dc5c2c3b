#include "host/FontCache.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>
#include <zlib.h>
#include <cstdlib>
#include <filesystem>

#include "platform/StartUp.h"
#include "platform/host/HostFonts.h"

namespace qro_host {

namespace {

namespace fs = std::filesystem;

// Programs that know other font folders would take each other's cache for an old one.
std::string NameCache() {
    std::string list;
    for (const std::string& folder : GetHostFontFolders())
        (list += folder) += ':';
    return "fonts-" +
           std::to_string(crc32_z(0, reinterpret_cast<const Bytef*>(list.data()), list.size()));
}

// Empty when the user has none.
fs::path GetCacheFolder() {
    constexpr char NAME[] = "qro";
    // Relative paths in the variable are invalid.
    const char* caches = std::getenv("XDG_CACHE_HOME");
    if (caches && *caches == '/')
        return fs::path(caches) / NAME / NameCache();
    const char* home = std::getenv("HOME");
    return home && *home == '/' ? fs::path(home) / ".cache" / NAME / NameCache() : fs::path();
}

// Held while a file is open; the system lets go of it even after a crash.
class FileLock {
public:
    explicit FileLock(const fs::path& path)
        : file_(open(path.c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600)) {
        if (file_ >= 0)
            flock(file_, LOCK_EX);
    }
    ~FileLock() {
        if (file_ >= 0)
            close(file_);
    }
    FileLock(const FileLock&) = delete;
    FileLock& operator=(const FileLock&) = delete;

    bool IsHeld() const { return file_ >= 0; }

private:
    int file_;
};

// Two programs that start for the first time must not build the cache at once.
bool StartFromCache(const fs::path& folder) {
    std::error_code error;
    fs::create_directories(folder, error);
    const FileLock lock(folder / "lock");
    return lock.IsHeld() && qro_ni::StartUp(folder.string());
}

}  // namespace

bool StartFonts(const std::string& folder) {
    const fs::path cache = GetCacheFolder();
    return (!cache.empty() && StartFromCache(cache)) || qro_ni::StartUp(folder);
}

}  // namespace qro_host
