#pragma once

#include "base/io/OutputStream.h"
#include "base/zip/ZipEntry.h"

#include <string>
#include <vector>

namespace qro_base {

// Writes a new zip package: PutNextEntry, writes and CloseEntry for each entry, then Close.
class ZipEntryOutputStream : public OutputStream {
public:
    explicit ZipEntryOutputStream(const char* path);
    ZipEntryOutputStream& operator=(const ZipEntryOutputStream& other);
    ~ZipEntryOutputStream() override;

    // Packages are written in blocks only: always false.
    bool Write(char byte) override;

    // False for a length of 0.
    bool Write(const char* buffer, unsigned long length) override;

    // Completes the package; later calls of any kind fail.
    bool Close() override;

    // Whether anything has gone wrong since the package was created. After Close it tells whether
    // all of the package is in the file.
    bool HasFailed() const { return failed_; }

    virtual bool CloseEntry();
    // What can't be made smaller, such as a photo, had better not be compressed again.
    virtual bool PutNextEntry(const ZipEntry& entry, bool compress = true);

    // Every entry started so far.
    const std::vector<ZipEntry>& GetEntries() const { return entries_; }

private:
    // Remembers a failure.
    bool Check(bool succeeded);

    std::string path_;
    void* archive_; // minizip's handle, null when the package isn't open
    std::vector<ZipEntry> entries_;
    bool failed_ = false;
};

} // namespace qro_base
