/*
 * Streams the unpacked bytes of one entry through the package's reader, which holds the open
 * entry. remaining_ starts at the claimed size, limits what a read asks for, and at 0 makes reads
 * answer the end value. A failed open leaves it at 0, so such a stream is at its end from the
 * start.
 */
#include "base/zip/ZipEntryInputStream.h"

#include "base/zip/ZipEntry.h"
#include "base/zip/ZipFile.h"
#include "base/zip/ZipFileImpl.h"

namespace qro_base {

ZipEntryInputStream::ZipEntryInputStream(ZipFile& package, const char* name)
    : impl_(package.GetImpl()) {
    const ZipEntry* entry = package.GetEntry(name);
    if (!entry || !impl_.OpenEntry(name)) {
        return;
    }
    size_ = remaining_ = static_cast<int>(entry->GetSize());
    entryOpen_ = true;
    SetOpen(true);
}

// Takes over the base's state alone: impl_ is a reference and can't be bound to another package.
ZipEntryInputStream& ZipEntryInputStream::operator=(const ZipEntryInputStream& other) {
    InputStream::operator=(other);
    return *this;
}

int ZipEntryInputStream::Read() {
    char byte;
    // Without the cast a byte of 0xFF could come out as -1, the end value.
    return Read(&byte, 1) == 1 ? static_cast<unsigned char>(byte) : -1;
}

unsigned long ZipEntryInputStream::Read(char* buffer, unsigned long length) {
    constexpr unsigned long END = ~0UL;
    if (remaining_ <= 0) {
        return END;
    }
    if (length == 0) {
        return 0;
    }
    length = std::min(length, static_cast<unsigned long>(remaining_));
    const long count = impl_.ReadEntry(buffer, length);
    if (count < 0) {
        remaining_ = 0;
        return END;
    }
    // A short answer ends the entry, even when the package claimed more.
    const bool ended = static_cast<unsigned long>(count) < length;
    remaining_ = ended ? 0 : static_cast<int>(std::max(remaining_ - count, 0L));
    return count;
}

bool ZipEntryInputStream::Close() {
    // entryOpen_ keeps a second Close from closing an entry that another stream has opened since.
    const bool closed = entryOpen_ && impl_.CloseEntry();
    entryOpen_ = false;
    return closed && size_ > 0;
}

unsigned long ZipEntryInputStream::Available() {
    return IsOpen() ? std::max(remaining_, 0) : 0;
}

bool ZipEntryInputStream::Skip(unsigned long /*count*/) {
    return false;
}

} // namespace qro_base
