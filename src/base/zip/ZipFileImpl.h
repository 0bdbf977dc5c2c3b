#pragma once

#include <vector>

namespace qro_base {

class ZipEntry;

// Reads a zip package through one of the zip libraries. At most one entry is open at a time.
class ZipFileImpl {
public:
    virtual ~ZipFileImpl() = default;

    // Appends the entries in the order of the package's directory; the caller owns them.
    virtual bool GetEntries(std::vector<ZipEntry*>& entries) = 0;
    virtual bool OpenEntry(const char* name) = 0;

    // Answers a count, or a negative number on an error.
    virtual long ReadEntry(char* buffer, unsigned long length) = 0;
    virtual bool CloseEntry() = 0;
};

} // namespace qro_base
