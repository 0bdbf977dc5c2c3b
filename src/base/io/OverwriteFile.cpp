#include "base/io/OverwriteFile.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>
#include <cerrno>
#include <memory>
#include <vector>

#include "base/io/UnnamedFile.h"

namespace qro_base {

namespace {

class Descriptor {
public:
    Descriptor(const std::string& path, int flags) : file_(open(path.c_str(), flags | O_CLOEXEC)) {}
    ~Descriptor() {
        if (file_ >= 0)
            close(file_);
    }
    Descriptor(const Descriptor&) = delete;
    Descriptor& operator=(const Descriptor&) = delete;

    int Get() const { return file_; }
    // Negative when it can't be told.
    off_t GetSize() const {
        struct stat status;
        return fstat(file_, &status) == 0 ? status.st_size : -1;
    }

private:
    const int file_;
};

bool WriteAt(int file, const char* bytes, size_t size, off_t offset) {
    while (size > 0) {
        const ssize_t count = pwrite(file, bytes, size, offset);
        if (count < 0 && errno == EINTR)
            continue;
        if (count <= 0)
            return false;
        bytes += count;
        size -= static_cast<size_t>(count);
        offset += count;
    }
    return true;
}

// Copies so many bytes from the start of one file to that of another.
bool Copy(int from, int to, off_t size, std::vector<char>& buffer) {
    for (off_t offset = 0; offset < size;) {
        const ssize_t count = pread(from, buffer.data(), buffer.size(), offset);
        if (count < 0 && errno == EINTR)
            continue;
        if (count <= 0 || !WriteAt(to, buffer.data(), static_cast<size_t>(count), offset))
            return false;
        offset += count;
    }
    return true;
}

// Whatever has room for the bytes; not every file system can tell.
bool ReserveRoom(int file, off_t size) {
    return size == 0 || fallocate(file, FALLOC_FL_KEEP_SIZE, 0, size) == 0 ||
           (errno != ENOSPC && errno != EDQUOT && errno != EFBIG);
}

bool Synchronize(int file) {
    return fsync(file) == 0 || errno == EINVAL;
}

}  // namespace

bool OverwriteFile(const std::string& path, const std::string& source) {
    constexpr size_t BUFFER_SIZE = 1 << 20;
    const Descriptor from(source, O_RDONLY);
    const Descriptor to(path, O_RDWR);
    const off_t size = from.GetSize();
    const off_t oldSize = to.GetSize();
    const std::unique_ptr<UnnamedFile> kept = UnnamedFile::CreateAnywhere(oldSize);
    if (size < 0 || oldSize < 0 || !kept)
        return false;
    const Descriptor old(kept->GetPath(), O_RDWR);
    std::vector<char> buffer(BUFFER_SIZE);
    if (!Copy(to.Get(), old.Get(), oldSize, buffer))
        return false;

    if (ReserveRoom(to.Get(), size) && Copy(from.Get(), to.Get(), size, buffer) &&
        ftruncate(to.Get(), size) == 0 && Synchronize(to.Get()))
        return true;
    // Their room is still theirs.
    Copy(old.Get(), to.Get(), oldSize, buffer);
    if (ftruncate(to.Get(), oldSize) == 0)
        Synchronize(to.Get());
    return false;
}

}  // namespace qro_base
