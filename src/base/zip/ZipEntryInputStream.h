#pragma once

#include "base/io/InputStream.h"

namespace qro_base {

class ZipFile;
class ZipFileImpl;

// Reads one entry of a package, which must outlive the stream. Read an entry and close it before
// opening the next one of the same package.
class ZipEntryInputStream : public InputStream {
public:
    ZipEntryInputStream(ZipFile& package, const char* name);
    ZipEntryInputStream& operator=(const ZipEntryInputStream& other);

    int Read() override;

    // At the end of the entry it answers the value with all bits set.
    unsigned long Read(char* buffer, unsigned long length) override;

    // False for an entry of 0 bytes.
    bool Close() override;

    // What is left by the size that the package claims: grow buffers as data arrives.
    unsigned long Available() override;

    // Always false: entries are read front to back.
    bool Skip(unsigned long count) override;

private:
    ZipFileImpl& impl_;
    int size_ = 0;
    int remaining_ = 0;
    bool entryOpen_ = false;
};

} // namespace qro_base
