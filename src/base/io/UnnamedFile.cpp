#include "base/io/UnnamedFile.h"

#include <fcntl.h>
#include <linux/memfd.h>
#include <sys/syscall.h>
#include <unistd.h>
#include <algorithm>
#include <filesystem>

#include "base/environment/Environment.h"
#include "base/io/File.h"
#include "base/io/TemporaryFiles.h"

namespace qro_base {

std::unique_ptr<UnnamedFile> UnnamedFile::Create(const std::string& folder,
                                                 std::string_view bytes) {
    constexpr mode_t PRIVATE = 0600;
    if (!confirmFilePathExists(folder.c_str()))
        return nullptr;
    std::string path;
    int descriptor = open(folder.c_str(), O_TMPFILE | O_RDWR | O_CLOEXEC, PRIVATE);
    if (descriptor < 0)
        descriptor = CreateTemporaryFile(folder + "/", PRIVATE, path);
    if (descriptor < 0)
        return nullptr;
    std::unique_ptr<UnnamedFile> file(new UnnamedFile(descriptor));
    // Before anything is in it.
    if (!path.empty() && unlink(path.c_str()) != 0)
        return nullptr;
    return file->Write(bytes) ? std::move(file) : nullptr;
}

std::unique_ptr<UnnamedFile> UnnamedFile::CreateInMemory(std::string_view bytes) {
    const int descriptor = static_cast<int>(syscall(SYS_memfd_create, "", MFD_CLOEXEC));
    if (descriptor < 0)
        return nullptr;
    std::unique_ptr<UnnamedFile> file(new UnnamedFile(descriptor));
    return file->Write(bytes) ? std::move(file) : nullptr;
}

std::unique_ptr<UnnamedFile> UnnamedFile::CreateAnywhere(off_t size) {
    if (const std::string* storage = Environment::GetInstance()->GetFileStoragePath()) {
        if (std::unique_ptr<UnnamedFile> file = Create(*storage, {}); file && file->HasRoom(size))
            return file;
    }
    std::error_code error;
    const std::filesystem::path folder = std::filesystem::temp_directory_path(error);
    std::unique_ptr<UnnamedFile> file = error ? nullptr : Create(folder.string(), {});
    if (file && file->HasRoom(size))
        return file;
    return CreateInMemory({});
}

std::unique_ptr<UnnamedFile> UnnamedFile::CreateNameable(const std::string& folder) {
    const int descriptor = open(folder.c_str(), O_TMPFILE | O_RDWR | O_CLOEXEC, 0666);
    return std::unique_ptr<UnnamedFile>(descriptor < 0 ? nullptr : new UnnamedFile(descriptor));
}

UnnamedFile::~UnnamedFile() {
    close(descriptor_);
}

std::string UnnamedFile::GetPath() const {
    return "/proc/self/fd/" + std::to_string(descriptor_);
}

bool UnnamedFile::HasRoom(off_t size) const {
    constexpr off_t MUCH = 1 << 20;
    const off_t end = lseek(descriptor_, 0, SEEK_END);
    const bool hasRoom = end >= 0 && posix_fallocate(descriptor_, end, std::max(size, MUCH)) == 0;
    return ftruncate(descriptor_, end) == 0 && hasRoom;
}

bool UnnamedFile::Write(std::string_view bytes) const {
    while (!bytes.empty()) {
        const ssize_t count = write(descriptor_, bytes.data(), bytes.size());
        if (count <= 0)
            return false;
        bytes.remove_prefix(static_cast<size_t>(count));
    }
    return true;
}

bool UnnamedFile::SetName(const std::string& path) const {
    return linkat(AT_FDCWD, GetPath().c_str(), AT_FDCWD, path.c_str(), AT_SYMLINK_FOLLOW) == 0;
}

}  // namespace qro_base
