#pragma once

#include <cstdio>
#include <string>

namespace qro_base {

// A file to measure and to read whole. Unlike the streams, Seek answers 0 on success.
class File {
public:
    // flag 0 opens for reading, any other value for updating an existing file.
    File(const char* path, int flag);
    File(const std::string* path, int flag);
    File(const File&) = delete;
    File& operator=(const File&) = delete;
    virtual ~File();

    virtual unsigned long Read(char* buffer, unsigned long length) const;
    virtual unsigned long Write(const char* buffer, unsigned long length);

    bool Init(const char* path, int flag);
    int Seek(unsigned long offset) const;
    int Seek(unsigned long offset, int whence) const;
    long Tell();
    bool IsOpen() const { return open_; }

private:
    std::FILE* file_ = nullptr;
    bool open_ = false;
};

// Opens as fopen does, but never a folder, which "r" would accept.
std::FILE* OpenFile(const char* path, const char* mode);

// Makes sure that the folder exists and creates every missing level. A file at the path counts.
bool confirmFilePathExists(const char* path);

// Whether a file or folder exists at the path.
bool isFileExists(const char* path);

} // namespace qro_base
