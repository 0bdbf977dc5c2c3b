/*
 * Maps the package operations onto one minizip handle. Listing, locating and reading all use the
 * handle's current entry, so an entry must be opened before it is read, and listing moves away
 * from it. Without a handle, calls fail or read nothing.
 */
#include "base/zip/MiniZipFile.h"

#include "base/zip/ZipEntry.h"

#include <limits>
#include <minizip/unzip.h>

namespace qro_base {

MiniZipFile::MiniZipFile(const char* path) : archive_(path ? unzOpen64(path) : nullptr) {}

MiniZipFile::~MiniZipFile() {
    if (archive_) {
        unzCloseCurrentFile(archive_);
        unzClose(archive_);
    }
}

bool MiniZipFile::GetEntries(std::vector<ZipEntry*>& entries) {
    unz_global_info64 package {};
    if (!archive_ || unzGetGlobalInfo64(archive_, &package) != UNZ_OK) {
        return false;
    }
    // An empty package is a success without entries.
    if (package.number_entry == 0 || unzGoToFirstFile(archive_) != UNZ_OK) {
        return true;
    }
    ZPOS64_T taken = 0;
    do {
        unz_file_info64 info;
        char name[256] {}; // its last byte ends a name that the library cut
        if (unzGetCurrentFileInfo64(archive_, &info, name, sizeof name - 1, nullptr, 0, nullptr,
                                    0) != UNZ_OK) {
            // What was listed before the damage is kept, and the result is still true.
            break;
        }
        entries.push_back(new ZipEntry(name, static_cast<long>(info.uncompressed_size)));
    } while (++taken < package.number_entry && unzGoToNextFile(archive_) == UNZ_OK);
    return true;
}

bool MiniZipFile::OpenEntry(const char* name) {
    // Locating makes the entry current, and opening acts on the current entry, so the order
    // counts.
    return archive_ && unzLocateFile(archive_, name, 0) == UNZ_OK &&
           unzOpenCurrentFile(archive_) == UNZ_OK;
}

long MiniZipFile::ReadEntry(char* buffer, unsigned long length) {
    // The library returns an int, so a longer request is shortened and the caller has to read on.
    constexpr unsigned long MAX_LENGTH = std::numeric_limits<int>::max();
    return archive_ ? unzReadCurrentFile(archive_, buffer,
                                         static_cast<unsigned int>(std::min(length, MAX_LENGTH)))
                    : 0;
}

bool MiniZipFile::CloseEntry() {
    // Also false when the entry was read to its end and its checksum doesn't match.
    return archive_ && unzCloseCurrentFile(archive_) == UNZ_OK;
}

} // namespace qro_base
