/*
 * Writes a zip package through minizip, entry by entry. The handle archive_ is set by the
 * constructor and taken away by Close, and the other calls test it before they use the library.
 * Library failures pass through Check, which keeps them in failed_, so a caller may write
 * everything first and ask once at the end.
 */
#include "base/zip/ZipEntryOutputStream.h"

#include <cstdio>
#include <ctime>
#include <minizip/zip.h>
#include <zlib.h>

namespace qro_base {

namespace {

// Zip times carry no zone, so local time is stored. The year stays counted from 1900, such as 124
// for 2024, which minizip accepts.
void SetCurrentTime(tm_zip& date) {
    const std::time_t now = std::time(nullptr);
    std::tm local {};
    localtime_r(&now, &local);
    date.tm_sec = local.tm_sec;
    date.tm_min = local.tm_min;
    date.tm_hour = local.tm_hour;
    date.tm_mday = local.tm_mday;
    date.tm_mon = local.tm_mon;
    date.tm_year = local.tm_year;
}

} // namespace

ZipEntryOutputStream::ZipEntryOutputStream(const char* path) : path_(path) {
    zlib_filefunc64_def functions;
    fill_fopen64_filefunc(&functions);
    archive_ = zipOpen2_64(path_.c_str(), APPEND_STATUS_CREATE, nullptr, &functions);
    SetOpen(Check(archive_ != nullptr));
}

ZipEntryOutputStream& ZipEntryOutputStream::operator=(const ZipEntryOutputStream& other) {
    OutputStream::operator=(other);
    return *this;
}

ZipEntryOutputStream::~ZipEntryOutputStream() {
    // Completes a package that nobody closed; after an earlier Close the handle is null and
    // nothing happens.
    ZipEntryOutputStream::Close();
}

bool ZipEntryOutputStream::Write(char /*byte*/) {
    return false;
}

bool ZipEntryOutputStream::Write(const char* buffer, unsigned long length) {
    constexpr unsigned long MAX_BLOCK = 1 << 30; // the library counts in 32 bits
    if (length == 0) {
        // An empty write answers false without counting as a failure of the package.
        return false;
    }
    if (!archive_) {
        return Check(false);
    }
    while (length > 0) {
        // 2.5 GiB go out as blocks of 1, 1 and 0.5 GiB.
        const unsigned long block = std::min(length, MAX_BLOCK);
        if (zipWriteInFileInZip(archive_, buffer, static_cast<unsigned int>(block)) != ZIP_OK) {
            return Check(false);
        }
        buffer += block;
        length -= block;
    }
    return true;
}

bool ZipEntryOutputStream::Close() {
    // The handle is gone before zipClose frees it, whatever that answers, so the destructor can't
    // close it twice. A repeated Close answers false but leaves failed_ as it was.
    void* archive = std::exchange(archive_, nullptr);
    return archive && Check(zipClose(archive, nullptr) == ZIP_OK);
}

bool ZipEntryOutputStream::CloseEntry() {
    return Check(archive_ && zipCloseFileInZip(archive_) == ZIP_OK);
}

bool ZipEntryOutputStream::PutNextEntry(const ZipEntry& entry, bool compress) {
    // Remembered before the library is asked, so an entry that fails to open is in the list too.
    entries_.push_back(entry);
    zip_fileinfo info {};
    SetCurrentTime(info.tmz_date);
    // Negative window bits give raw deflate data without a zlib header, as zip entries need it.
    // Method 0 stores the bytes as they are.
    if (archive_ && zipOpenNewFileInZip3(archive_, entry.GetName().c_str(), &info, nullptr, 0,
                                         nullptr, 0, nullptr, compress ? Z_DEFLATED : 0,
                                         Z_DEFAULT_COMPRESSION, 0,
                                         -MAX_WBITS, DEF_MEM_LEVEL, Z_DEFAULT_STRATEGY, nullptr,
                                         0) == ZIP_OK) {
        return true;
    }
    std::printf("error in opening %s in zipfile\n", entry.GetName().c_str());
    return Check(false);
}

bool ZipEntryOutputStream::Check(bool succeeded) {
    failed_ = failed_ || !succeeded;
    return succeeded;
}

} // namespace qro_base
