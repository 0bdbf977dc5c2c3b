/*
 * Opens a package with the chosen library and falls back to Zip64File when that finds no entries
 * or sizes that stand elsewhere. The constructor settles the reader and the entries first and
 * builds the index of folded names last, because the index points into the entries. Lookups go
 * either by exact name through the list or by part name through the index.
 */
#include "base/zip/ZipFile.h"

#include <algorithm>
#include <cstdint>
#include <limits>
#include <utility>

#include "base/Log.h"
#include "base/zip/MiniZipFile.h"
#include "base/zip/ZZipFile.h"
#include "base/zip/Zip64File.h"
#include "base/zip/ZipEntry.h"

namespace qro_base {

namespace {

// The digit's value; -1 for another character.
int ReadHexDigit(char digit) {
    if (digit >= '0' && digit <= '9')
        return digit - '0';
    // Setting bit 0x20 makes capitals small: 'F' (0x46) becomes 'f' (0x66), which gives 15.
    const char letter = static_cast<char>(digit | 0x20);
    return letter >= 'a' && letter <= 'f' ? letter - 'a' + 10 : -1;
}

// What equal names of parts have in common.
std::string FoldPartName(std::string_view name) {
    std::string folded;
    folded.reserve(name.size());
    for (size_t i = 0; i < name.size(); ++i) {
        char byte = name[i];
        // A '%' without two hex digits behind it stays as it is.
        if (byte == '%' && i + 2 < name.size()) {
            const int high = ReadHexDigit(name[i + 1]);
            const int low = ReadHexDigit(name[i + 2]);
            if (high >= 0 && low >= 0) {
                byte = static_cast<char>(high << 4 | low);
                i += 2;
            }
        }
        // Folding comes after decoding, so "%41", "A" and "a" all become "a".
        folded += byte >= 'A' && byte <= 'Z' ? static_cast<char>(byte | 0x20) : byte;
    }
    return folded;
}

} // namespace

ZipFile::ZipFile(const char* path, bool flag) : start_(std::clock()) {
    if (flag) {
        impl_ = std::make_unique<ZZipFile>(path);
    } else {
        impl_ = std::make_unique<MiniZipFile>(path);
    }
    impl_->GetEntries(entries_);
    ReadHugePackage(path);
    for (ZipEntry* entry : entries_) {
        // Of names that fold alike, the first in the directory is kept.
        entriesByPartName_.emplace(FoldPartName(entry->GetName()), entry);
    }
}

void ZipFile::ReadHugePackage(const char* path) {
    constexpr auto ELSEWHERE = std::numeric_limits<uint32_t>::max();
    // A size field of 0xFFFFFFFF means that the real size is in the ZIP64 field. The cast to 32
    // bits catches it both as 4294967295 and as -1.
    const bool isRead = !entries_.empty() && std::ranges::none_of(entries_, [](ZipEntry* entry) {
        return static_cast<uint32_t>(entry->GetSize()) == ELSEWHERE;
    });
    if (isRead) {
        return;
    }
    auto package = std::make_unique<Zip64File>(path);
    std::vector<ZipEntry*> entries;
    // If this reader fails as well, the library's reader and entries stay in use.
    if (!package->GetEntries(entries)) {
        return;
    }
    impl_ = std::move(package);
    // The swap leaves the library's entries in the local list, to be deleted below. No index
    // points to them yet.
    entries_.swap(entries);
    for (const ZipEntry* entry : entries) {
        delete entry;
    }
}

ZipFile::~ZipFile() {
    for (ZipEntry* entry : entries_) {
        delete entry;
    }
    impl_.reset();
    Log(LogPriority::Error, PROFILE_TAG, "Elapsed Time of ZipFile == %.3f sec",
        static_cast<double>(std::clock() - start_) / 1000000.0);
}

ZipEntry* ZipFile::GetEntry(const char* name) const {
    for (ZipEntry* entry : entries_) {
        if (entry->GetName() == name) {
            return entry;
        }
    }
    return nullptr;
}

ZipEntry* ZipFile::FindEntry(std::string_view partName) const {
    // The same folding as for the index, so "/A%20b" finds an entry stored as "/a b".
    const auto found = entriesByPartName_.find(FoldPartName(partName));
    return found != entriesByPartName_.end() ? found->second : nullptr;
}

} // namespace qro_base
