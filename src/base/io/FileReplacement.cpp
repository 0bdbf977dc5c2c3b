#include "base/io/FileReplacement.h"

#include <fcntl.h>
#include <linux/magic.h>
#include <sys/stat.h>
#include <sys/statfs.h>
#include <unistd.h>
#include <cerrno>
#include <cstdio>
#include <filesystem>

#include "base/environment/CleanUp.h"
#include "base/io/CopyFile.h"
#include "base/io/OverwriteFile.h"
#include "base/io/TemporaryFiles.h"
#include "base/io/UnnamedFile.h"
#include "base/io/WriteFile.h"

namespace qro_base {

namespace {

constexpr mode_t PERMISSION_BITS = 07777;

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

std::string NameFolder(const std::string& path) {
    const std::string folder = GetFolder(path);
    return folder.empty() ? "." : folder;
}

bool IsOfProcess(const std::string& folder) {
    struct statfs status;
    return statfs(folder.c_str(), &status) == 0 && status.f_type == PROC_SUPER_MAGIC;
}

bool IsWritable(const std::string& path) {
    const int file = open(path.c_str(), O_WRONLY | O_CLOEXEC);
    if (file >= 0)
        close(file);
    return file >= 0;
}

// Whether it is the folder that doesn't want another file.
bool IsRefusal(int error) {
    return error == EACCES || error == EPERM || error == EROFS || error == EBUSY;
}

}  // namespace

FileReplacement::FileReplacement(const std::string& path) : path_(path), kind_(FollowLinks(path_)) {
    struct stat old;
    exists_ = stat(path_.c_str(), &old) == 0;
    if (exists_)
        permissions_ = old.st_mode & PERMISSION_BITS;
}

FileReplacement::~FileReplacement() {
    if (!temporary_.empty())
        std::remove(temporary_.c_str());
}

FileReplacement::Kind FileReplacement::FollowLinks(std::string& path) {
    constexpr int MAX_LINKS = 40;
    struct stat status;
    if (stat(path.c_str(), &status) == 0 && !S_ISREG(status.st_mode))
        return Kind::DEVICE;
    for (int count = 0; count < MAX_LINKS; ++count) {
        if (lstat(path.c_str(), &status) != 0 || !S_ISLNK(status.st_mode))
            return Kind::FILE;
        const std::string folder = NameFolder(path);
        if (IsOfProcess(folder))
            return Kind::DESCRIPTOR;
        std::error_code error;
        const std::filesystem::path next = std::filesystem::read_symlink(path, error);
        if (error)
            break;
        path = std::filesystem::path(folder) / next;
    }
    return Kind::DEVICE;
}

bool FileReplacement::Write(const std::function<bool(OutputStream&)>& write) {
    return WriteByPath([&](const std::string& path) { return WriteFile(path, write); });
}

bool FileReplacement::WriteByPath(const PathWriter& write) {
    if (kind_ == Kind::DEVICE)
        return write(path_);
    if (exists_ && !IsWritable(path_))
        return false;
    if (kind_ == Kind::FILE) {
        // The new file may need their room.
        RemoveLeftOverTemporaryFiles(NameFolder(path_));
        // A file without a name vanishes with a process that is killed.
        if (const auto file = UnnamedFile::CreateNameable(NameFolder(path_)))
            return WriteUnnamed(*file, write);
        if (CreateNamed())
            return WriteNamed(write);
        if (!exists_ || !IsRefusal(errno))
            return false;
    }
    elsewhere_ = UnnamedFile::CreateAnywhere();
    if (!elsewhere_ || write(elsewhere_->GetPath()))
        return elsewhere_ != nullptr;
    if (elsewhere_->HasRoom())
        return false;
    // The file has filled the disk, but may fit into memory.
    elsewhere_ = UnnamedFile::CreateInMemory({});
    return elsewhere_ && write(elsewhere_->GetPath());
}

bool FileReplacement::WriteUnnamed(const UnnamedFile& file, const PathWriter& write) {
    if (!write(file.GetPath()) || !Synchronize(file.GetPath()))
        return false;
    CopyPermissions(file.GetPath());
    std::string name = MakeTemporaryPath(GetFolder(path_));
    if (file.SetName(name)) {
        temporary_ = std::move(name);
        return true;
    }
    // Where the system forbids it a name, another file gets its bytes.
    return CreateNamed() && WriteNamed([&](const std::string& name) {
               return WriteFile(name,
                                [&](OutputStream& out) { return CopyFile(file.GetPath(), out); });
           });
}

bool FileReplacement::WriteNamed(const PathWriter& write) {
    if (!write(temporary_) || !Synchronize(temporary_))
        return false;
    CopyPermissions(temporary_);
    return true;
}

bool FileReplacement::CreateNamed() {
    constexpr mode_t PRIVATE = 0600;
    constexpr mode_t USUAL = 0666;
    std::string name;
    const int file = CreateTemporaryFile(GetFolder(path_), exists_ ? PRIVATE : USUAL, name);
    if (file < 0)
        return false;
    close(file);
    temporary_ = std::move(name);
    return true;
}

void FileReplacement::CopyPermissions(const std::string& path) const {
    if (exists_)
        chmod(path.c_str(), permissions_);
}

bool FileReplacement::Finish() {
    if (!TakePlace())
        return false;
    if (kind_ == Kind::FILE) {
        // The new file is there: a lack of memory may not make that a failure.
        const CleanUp cleanUp;
        const std::string folder = NameFolder(path_);
        // Otherwise a power failure could bring the old file back.
        Synchronize(folder);
    }
    return true;
}

bool FileReplacement::TakePlace() {
    if (kind_ == Kind::DEVICE)
        return true;
    if (elsewhere_)
        return OverwriteFile(path_, elsewhere_->GetPath());
    if (std::rename(temporary_.c_str(), path_.c_str()) != 0)
        return exists_ && IsRefusal(errno) && OverwriteFile(path_, temporary_);
    temporary_.clear();
    return true;
}

}  // namespace qro_base
