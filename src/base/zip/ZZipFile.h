/*
 * Holds a package handle and at most one open entry, which reading continues from; opening another
 * entry closes the previous one.
 */
#pragma once

#include "base/zip/ZipFileImpl.h"

struct zzip_dir;
struct zzip_file;

namespace qro_base {

// Reads a package with zziplib.
class ZZipFile : public ZipFileImpl {
public:
    explicit ZZipFile(const char* path);
    ZZipFile(const ZZipFile&) = delete;
    ZZipFile& operator=(const ZZipFile&) = delete;
    ~ZZipFile() override;

    bool GetEntries(std::vector<ZipEntry*>& entries) override;
    bool OpenEntry(const char* name) override;
    long ReadEntry(char* buffer, unsigned long length) override;
    bool CloseEntry() override;

private:
    zzip_dir* directory_ = nullptr;
    // Null while no entry is open; closed before the directory it came from.
    zzip_file* entry_ = nullptr;
};

} // namespace qro_base
