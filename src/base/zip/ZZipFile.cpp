#include "base/zip/ZZipFile.h"

#include "base/zip/ZipEntry.h"

#include <fcntl.h>
#include <zzip/zzip.h>

namespace qro_base {

// The library would open "a.zip" when "a" is missing, so the file is opened here.
ZZipFile::ZZipFile(const char* path) {
    const int file = path ? open(path, O_RDONLY | O_CLOEXEC) : -1;
    if (file >= 0) {
        directory_ = zzip_dir_fdopen(file, nullptr); // closes the file itself when it fails
    }
}

ZZipFile::~ZZipFile() {
    ZZipFile::CloseEntry(); // an open entry would keep the package open
    if (directory_) {
        zzip_dir_close(directory_);
    }
}

bool ZZipFile::GetEntries(std::vector<ZipEntry*>& entries) {
    if (!directory_) {
        return false;
    }
    ZZIP_DIRENT entry;
    while (zzip_dir_read(directory_, &entry)) {
        entries.push_back(new ZipEntry(entry.d_name, entry.st_size));
    }
    return true;
}

bool ZZipFile::OpenEntry(const char* name) {
    if (!directory_) {
        return false;
    }
    CloseEntry();
    entry_ = zzip_file_open(directory_, name, 0);
    return entry_ != nullptr;
}

long ZZipFile::ReadEntry(char* buffer, unsigned long length) {
    return entry_ ? zzip_read(entry_, buffer, length) : 0;
}

bool ZZipFile::CloseEntry() {
    if (!entry_) {
        return false;
    }
    zzip_file_close(entry_);
    entry_ = nullptr;
    return true;
}

} // namespace qro_base
