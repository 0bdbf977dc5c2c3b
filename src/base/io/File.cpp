/*
 * Wraps a C file whose calls answer 0 or -1 when nothing is open, and offers helpers for paths.
 * Both constructors go through Init and OpenFile, so a null path or a folder leaves the object
 * closed.
 */
#include "base/io/File.h"

#include <cerrno>
#include <sys/stat.h>
#include <unistd.h>

namespace qro_base {

File::File(const char* path, int flag) {
    Init(path, flag);
}

File::File(const std::string* path, int flag) {
    Init(path ? path->c_str() : nullptr, flag);
}

File::~File() {
    if (file_) {
        std::fclose(file_);
    }
}

bool File::Init(const char* path, int flag) {
    if (file_) {
        // The old file goes first, so a failed Init leaves nothing open.
        std::fclose(file_);
    }
    file_ = OpenFile(path, flag == 0 ? "r" : "r+");
    open_ = file_ != nullptr;
    return open_;
}

unsigned long File::Read(char* buffer, unsigned long length) const {
    return file_ ? std::fread(buffer, 1, length, file_) : 0;
}

// After a Read, C requires a Seek before writing to the same file, unless the read met its end.
unsigned long File::Write(const char* buffer, unsigned long length) {
    return file_ ? std::fwrite(buffer, 1, length, file_) : 0;
}

int File::Seek(unsigned long offset) const {
    return Seek(offset, SEEK_SET);
}

int File::Seek(unsigned long offset, int whence) const {
    return file_ ? fseeko(file_, static_cast<off_t>(offset), whence) : -1;
}

long File::Tell() {
    return file_ ? ftello(file_) : -1;
}

std::FILE* OpenFile(const char* path, const char* mode) {
    std::FILE* file = path ? std::fopen(path, mode) : nullptr;
    struct stat status;
    // Asks the opened file rather than the path, which could lead elsewhere by then.
    if (file && (fstat(fileno(file), &status) != 0 || S_ISDIR(status.st_mode))) {
        std::fclose(file);
        return nullptr;
    }
    return file;
}

// Works from the deepest level up: for "a/b/c" with only "a" present, it calls itself for "a/b",
// which finds "a" and is created, and then creates "c".
bool confirmFilePathExists(const char* path) {
    if (!path) {
        return false;
    }
    if (isFileExists(path)) {
        return true;
    }
    const std::string text = path;
    // Shorter texts have no parent to look for, and size() - 2 would wrap.
    if (text.size() >= 2) {
        // A separator at the very end belongs to the last level.
        const size_t separator = text.find_last_of("/\\", text.size() - 2);
        if (separator != std::string::npos &&
            !confirmFilePathExists(text.substr(0, separator).c_str())) {
            return false;
        }
    }
    // EEXIST counts as success because another process may create the folder after the check
    // above.
    return mkdir(path, 0775) == 0 || errno == EEXIST;
}

bool isFileExists(const char* path) {
    return path && access(path, F_OK) == 0;
}

} // namespace qro_base
