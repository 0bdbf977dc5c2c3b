#include "base/zip/ZipFile.h"

#include "base/Log.h"
#include "base/zip/MiniZipFile.h"
#include "base/zip/ZZipFile.h"
#include "base/zip/ZipEntry.h"

namespace qro_base {

ZipFile::ZipFile(const char* path, bool flag) : start_(std::clock()) {
    if (flag) {
        impl_ = std::make_unique<ZZipFile>(path);
    } else {
        impl_ = std::make_unique<MiniZipFile>(path);
    }
    impl_->GetEntries(entries_);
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

} // namespace qro_base
