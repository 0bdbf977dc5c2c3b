/*
 * Writes through a C file that Init opens with the first mode that works. Bytes may wait in the
 * buffer of the C library until Close, so a full disk may show only in its answer, which the
 * destructor drops.
 */
#include "base/io/FileOutputStream.h"

#include "base/io/File.h"

namespace qro_base {

FileOutputStream::FileOutputStream(const char* path) {
    Init(path, "r+");
}

FileOutputStream::FileOutputStream(const std::string& path) {
    Init(path.c_str(), "r+");
}

FileOutputStream::FileOutputStream(const std::string& path, const char* mode) {
    Init(path.c_str(), mode);
}

FileOutputStream& FileOutputStream::operator=(const FileOutputStream& other) {
    OutputStream::operator=(other);
    return *this;
}

FileOutputStream::~FileOutputStream() {
    FileOutputStream::Close();
}

void FileOutputStream::Init(const char* path, const char* mode) {
    // "w+" comes last because it empties an existing file. For a missing file without a given
    // mode, "r+" fails and "w+" creates it.
    for (const char* attempt : {mode, "r+", "w+"}) {
        file_ = OpenFile(path, attempt);
        if (file_) {
            SetOpen(true);
            return;
        }
    }
}

bool FileOutputStream::Write(char byte) {
    return Write(&byte, 1);
}

bool FileOutputStream::Write(const char* buffer, unsigned long length) {
    // A partial write counts as a failure, though its first bytes may have reached the file.
    return file_ && std::fwrite(buffer, 1, length, file_) == length;
}

bool FileOutputStream::Close() {
    std::FILE* file = std::exchange(file_, nullptr);
    // Must be asked before fclose, which ends the life of the file. An earlier failed write makes
    // the answer false even if closing succeeds.
    const bool written = file && std::ferror(file) == 0;
    return file && std::fclose(file) == 0 && written;
}

unsigned long FileOutputStream::Tell() {
    const off_t position = file_ ? ftello(file_) : 0;
    return position > 0 ? static_cast<unsigned long>(position) : 0;
}

bool FileOutputStream::Seek(unsigned long offset, int whence) {
    return file_ && fseeko(file_, static_cast<off_t>(offset), whence) == 0;
}

} // namespace qro_base
