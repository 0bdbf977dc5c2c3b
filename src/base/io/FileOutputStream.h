#pragma once

#include "base/io/SeekableOutputStream.h"

#include <cstdio>
#include <string>

namespace qro_base {

// Writes a file. Without a mode an existing file is updated in place and keeps its length, so
// whoever writes a whole file passes "w".
class FileOutputStream : public SeekableOutputStream {
public:
    explicit FileOutputStream(const char* path);
    explicit FileOutputStream(const std::string& path);
    FileOutputStream(const std::string& path, const char* mode);
    FileOutputStream& operator=(const FileOutputStream& other);
    ~FileOutputStream() override;

    bool Write(char byte) override;
    bool Write(const char* buffer, unsigned long length) override;
    bool Close() override;
    unsigned long Tell() override;
    bool Seek(unsigned long offset, int whence) override;

private:
    void Init(const char* path, const char* mode);

    std::FILE* file_ = nullptr;
};

} // namespace qro_base
