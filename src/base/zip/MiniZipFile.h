#pragma once

#include "base/zip/ZipFileImpl.h"

namespace qro_base {

// Reads a package with minizip.
class MiniZipFile : public ZipFileImpl {
public:
    explicit MiniZipFile(const char* path);
    MiniZipFile(const MiniZipFile&) = delete;
    MiniZipFile& operator=(const MiniZipFile&) = delete;
    ~MiniZipFile() override;

    bool GetEntries(std::vector<ZipEntry*>& entries) override;
    bool OpenEntry(const char* name) override;
    long ReadEntry(char* buffer, unsigned long length) override;
    bool CloseEntry() override;

private:
    void* archive_; // minizip's handle, null when the package didn't open
};

} // namespace qro_base
