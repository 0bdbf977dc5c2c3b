#include "base/io/ReplaceFile.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>
#include <atomic>
#include <cerrno>
#include <cstdio>

#include "base/io/BufferedOutputStream.h"
#include "base/io/CopyFile.h"
#include "base/io/FileOutputStream.h"
#include "base/io/UnnamedFile.h"

namespace qro_base {

namespace {

using Writer = std::function<bool(OutputStream&)>;

// Neither another thread nor another process uses the same name.
std::string MakeTemporaryPath(const std::string& path) {
    static std::atomic<unsigned int> count = 0;
    return path + "." + std::to_string(getpid()) + "-" + std::to_string(count++);
}

bool WriteFile(const std::string& path, const Writer& write) {
    constexpr unsigned long BUFFER_SIZE = 32768;
    auto* file = new FileOutputStream(path, "w");
    BufferedOutputStream buffered(file, BUFFER_SIZE);
    if (!file->IsOpen())
        return false;
    const bool written = write(buffered) && buffered.Flush();
    return buffered.Close() && written;
}

// Until its bytes are on the disk, a power failure could leave an empty file in place of the old
// one.
bool Synchronize(const std::string& path) {
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0)
        return false;
    // Not every file system can tell.
    const bool isSafe = fsync(file) == 0 || errno == EINVAL;
    close(file);
    return isSafe;
}

bool WriteSafely(const std::string& path, const Writer& write) {
    return WriteFile(path, write) && Synchronize(path);
}

// A file without a name vanishes with a process that is killed.
bool WriteNewFile(const std::string& path, const Writer& write) {
    const size_t slash = path.rfind('/');
    const std::unique_ptr<UnnamedFile> file =
        UnnamedFile::CreateNameable(slash == std::string::npos ? "." : path.substr(0, slash + 1));
    if (!file)
        return WriteSafely(path, write);
    if (!WriteSafely(file->GetPath(), write))
        return false;
    // Where the system forbids it a name, another file gets its bytes.
    return file->SetName(path) ||
           WriteSafely(path, [&](OutputStream& out) { return CopyFile(file->GetPath(), out); });
}

}  // namespace

bool ReplaceFile(const std::string& path, const Writer& write) {
    struct stat old;
    const bool exists = lstat(path.c_str(), &old) == 0;
    if (exists && !S_ISREG(old.st_mode))
        return WriteFile(path, write);

    const std::string temporary = MakeTemporaryPath(path);
    if (WriteNewFile(temporary, write)) {
        // Not every file system has permissions to keep.
        if (exists)
            chmod(temporary.c_str(), old.st_mode);
        if (std::rename(temporary.c_str(), path.c_str()) == 0)
            return true;
    }
    std::remove(temporary.c_str());
    return false;
}

}  // namespace qro_base
