#include "base/io/UnnamedFile.h"

#include <fcntl.h>
#include <stdlib.h>
#include <unistd.h>

#include "base/io/File.h"

namespace qro_base {

std::unique_ptr<UnnamedFile> UnnamedFile::Create(const std::string& folder,
                                                 std::string_view bytes) {
    std::string path = folder + "/XXXXXX";
    const int descriptor =
        confirmFilePathExists(folder.c_str()) ? mkostemp(path.data(), O_CLOEXEC) : -1;
    if (descriptor < 0)
        return nullptr;
    std::unique_ptr<UnnamedFile> file(new UnnamedFile(descriptor));
    // Before anything is in it.
    if (unlink(path.c_str()) != 0)
        return nullptr;
    while (!bytes.empty()) {
        const ssize_t count = write(descriptor, bytes.data(), bytes.size());
        if (count <= 0)
            return nullptr;
        bytes.remove_prefix(static_cast<size_t>(count));
    }
    return file;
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

bool UnnamedFile::SetName(const std::string& path) const {
    return linkat(AT_FDCWD, GetPath().c_str(), AT_FDCWD, path.c_str(), AT_SYMLINK_FOLLOW) == 0;
}

}  // namespace qro_base
