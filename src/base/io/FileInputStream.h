#pragma once

#include "base/io/SeekableInputStream.h"

#include <cstdio>
#include <string>

namespace qro_base {

// Reads a file. The flag of the constructors has no effect.
class FileInputStream : public SeekableInputStream {
public:
    FileInputStream(const char* path, bool flag);
    FileInputStream(const std::string& path, bool flag);
    FileInputStream& operator=(const FileInputStream& other);
    ~FileInputStream() override;

    int Read() override;
    unsigned long Read(char* buffer, unsigned long length) override;
    bool Close() override;
    unsigned long Available() override;
    bool Skip(unsigned long count) override;
    unsigned long Tell() override;
    bool Seek(unsigned long offset, int whence) override;

private:
    void Init(const char* path, bool flag);

    std::FILE* file_ = nullptr;
    unsigned long length_ = 0; // measured when the file is opened
};

} // namespace qro_base
