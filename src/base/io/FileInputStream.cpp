/*
 * Reads a C file and measures its length once, on opening, for Available to compare with the
 * position. When opening fails, or after Close, file_ is null and the methods answer as at the end
 * of the data or with false.
 */
#include "base/io/FileInputStream.h"

#include "base/io/File.h"

namespace qro_base {

FileInputStream::FileInputStream(const char* path, bool flag) {
    Init(path, flag);
}

FileInputStream::FileInputStream(const std::string& path, bool flag) {
    Init(path.c_str(), flag);
}

// Leaves file_ and length_ alone: two objects with the same file would both close it.
FileInputStream& FileInputStream::operator=(const FileInputStream& other) {
    InputStream::operator=(other);
    return *this;
}

FileInputStream::~FileInputStream() {
    FileInputStream::Close();
}

void FileInputStream::Init(const char* path, bool /*flag*/) {
    file_ = OpenFile(path, "r");
    if (!file_) {
        return;
    }
    // What can't seek, such as a pipe, keeps the length 0: it can be read, but Available answers
    // 0.
    if (fseeko(file_, 0, SEEK_END) == 0) {
        length_ = Tell();
        std::rewind(file_);
    }
    SetOpen(true);
}

int FileInputStream::Read() {
    return file_ ? std::getc(file_) : -1;
}

unsigned long FileInputStream::Read(char* buffer, unsigned long length) {
    return file_ ? std::fread(buffer, 1, length, file_) : 0;
}

bool FileInputStream::Close() {
    // Clearing file_ first lets the destructor call Close again without closing twice.
    std::FILE* file = std::exchange(file_, nullptr);
    return file && std::fclose(file) == 0;
}

unsigned long FileInputStream::Available() {
    if (!IsOpen() || !file_) {
        return 0;
    }
    const unsigned long position = Tell();
    // A Seek may pass the end: position 12 of 10 gives 0 instead of a wrapped number.
    return position < length_ ? length_ - position : 0;
}

// True even when the new place lies behind the end, which fseeko accepts.
bool FileInputStream::Skip(unsigned long count) {
    return Seek(count, SEEK_CUR);
}

unsigned long FileInputStream::Tell() {
    const off_t position = file_ ? ftello(file_) : 0;
    return position > 0 ? static_cast<unsigned long>(position) : 0;
}

bool FileInputStream::Seek(unsigned long offset, int whence) {
    return file_ && fseeko(file_, static_cast<off_t>(offset), whence) == 0;
}

} // namespace qro_base
