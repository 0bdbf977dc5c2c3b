/*
 * Brings the application's fonts and its prepared font cache into the storage folder, then hands
 * out single files of that cache on request. The constructor and Reload both run Load, which sees
 * to the fonts first, then to the archive, and leaves the archive open for the Extract methods.
 * Those differ only in the entry name they build; the private Extract looks it up and writes it
 * below the font info folder. Without a host nothing is unpacked or copied.
 */
#include "platform/fonts/AndroidFontInfoFileExtracter.h"

#include <algorithm>
#include <array>
#include <cstdio>

#include "base/io/File.h"
#include "base/io/OutputStream.h"
#include "base/io/ReplaceFile.h"
#include "base/zip/ZipEntry.h"
#include "base/zip/ZipEntryInputStream.h"
#include "base/zip/ZipFile.h"
#include "fonts/files/FontSettings.h"
#include "platform/fonts/IFontExtracter.h"

namespace qro_ni {

namespace {

// False when the entry isn't as long as the archive says.
bool Copy(qro_base::ZipEntryInputStream& entry, qro_base::OutputStream& file) {
    std::array<char, 32768> buffer;
    // For 70000 bytes the reads ask for at most 32768, 32768 and 4464. A read that gives nothing,
    // or more than is still due, ends the copy, so that a short entry doesn't pass for a whole
    // one.
    unsigned long missing = entry.Available();
    while (missing > 0) {
        const unsigned long count = entry.Read(buffer.data(), std::min(buffer.size(), missing));
        if (count == 0 || count > missing || !file.Write(buffer.data(), count))
            return false;
        missing -= count;
    }
    return true;
}

}  // namespace

AndroidFontInfoFileExtracter::AndroidFontInfoFileExtracter(IFontExtracter* host,
                                                           const std::string& storageFolder)
    : host_(host), storageFolder_(storageFolder) {
    Load(false);
}

AndroidFontInfoFileExtracter::~AndroidFontInfoFileExtracter() = default;

void AndroidFontInfoFileExtracter::Reload() {
    // Closed first, because Load deletes and replaces the file that it reads.
    archive_.reset();
    Load(true);
}

void AndroidFontInfoFileExtracter::Load(bool reload) {
    UnpackFonts(reload);
    const std::string archive = storageFolder_ + qro_common::getCompressedFontInfoFileName();
    if (host_ && reload)
        std::remove(archive.c_str());
    // What a failed copy leaves behind is deleted, or the next start would find a file there and
    // not ask the host again.
    if (host_ && !qro_base::isFileExists(archive.c_str()) && !host_->CopyFontInfo(storageFolder_))
        std::remove(archive.c_str());
    archive_ = std::make_unique<qro_base::ZipFile>(archive.c_str(), true);
}

// A folder that is there may lack fonts, after a start without room for all of them. An empty file
// beside it says that it is complete.
void AndroidFontInfoFileExtracter::UnpackFonts(bool again) {
    const std::string fonts = storageFolder_ + qro_common::getAssetFontStorageName();
    // The folder's closing slash is cut off, so "a/b/" gives "a/b.complete".
    const std::string mark = fonts.substr(0, fonts.size() - 1) + ".complete";
    if (!host_ ||
        (!again && qro_base::isFileExists(fonts.c_str()) && qro_base::isFileExists(mark.c_str())))
        return;
    // The mark goes before the unpacking and comes back only after a full one. A start that breaks
    // off in between finds no mark and unpacks again.
    std::remove(mark.c_str());
    if (host_->Extract(fonts))
        qro_base::ReplaceFile(mark, [](qro_base::OutputStream&) { return true; });
}

bool AndroidFontInfoFileExtracter::Extract(const std::string& name) {
    const qro_base::ZipEntry* entry = archive_->GetEntry(name.c_str());
    // A missing entry is a failure. An empty one counts as extracted, though no file is written
    // for it.
    if (!entry || entry->GetSize() == 0)
        return entry != nullptr;
    qro_base::ZipEntryInputStream stream(*archive_, name.c_str());
    const bool extracted =
        stream.IsOpen() && qro_base::ReplaceCacheFile(
                               storageFolder_ + qro_common::getFontInfoStorageName() + name,
                               [&](qro_base::OutputStream& file) { return Copy(stream, file); });
    stream.Close();
    return extracted;
}

bool AndroidFontInfoFileExtracter::ExtractFontTable() {
    return Extract(qro_common::getFontInfoTableName());
}

bool AndroidFontInfoFileExtracter::ExtractFontChain() {
    return Extract(qro_common::getFontChainName());
}

bool AndroidFontInfoFileExtracter::ExtractDefaultFontsList() {
    return Extract(qro_common::getDefaultFontsName());
}

bool AndroidFontInfoFileExtracter::ExtractScriptDefaultFontsList() {
    return Extract(qro_common::getScriptDefaultFontsName());
}

bool AndroidFontInfoFileExtracter::ExtractScriptDefaultFontsList(const char* languageTag) {
    return Extract(std::string(qro_common::getScriptDefaultFontsName()) + "_" + languageTag);
}

void AndroidFontInfoFileExtracter::ExtractFontInfoData(int number) {
    Extract(qro_common::getFontInfoDataDirectoryName() + std::to_string(number));
}

}  // namespace qro_ni
