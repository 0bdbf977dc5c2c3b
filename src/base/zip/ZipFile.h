#pragma once

#include <ctime>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

namespace qro_base {

class ZipEntry;
class ZipFileImpl;

// A zip package opened for reading. A path that isn't a readable package gives no entries.
class ZipFile {
public:
    // flag chooses the library: true zziplib, false minizip.
    ZipFile(const char* path, bool flag);
    ZipFile(const ZipFile&) = delete;
    ZipFile& operator=(const ZipFile&) = delete;
    virtual ~ZipFile();

    // The first entry of exactly this name, or null. The package owns it.
    ZipEntry* GetEntry(const char* name) const;

    // The entry that a part of this name stands in, or null. Names of parts are URIs: the case of
    // ASCII letters doesn't count, and "%20" is a blank.
    ZipEntry* FindEntry(std::string_view partName) const;

    // In the order of the package's directory.
    const std::vector<ZipEntry*>& GetEntries() const { return entries_; }

    // Readers of long parts ask now and then whether to end.
    void SetStopCheck(std::function<bool()> isStopped) { isStopped_ = std::move(isStopped); }
    bool IsStopped() const { return isStopped_ && isStopped_(); }

    ZipFileImpl& GetImpl() const { return *impl_; }

private:
    // Reads a package anew whose entries or their sizes the library doesn't find.
    void ReadHugePackage(const char* path);

    std::unique_ptr<ZipFileImpl> impl_;
    std::vector<ZipEntry*> entries_; // owned
    std::unordered_map<std::string, ZipEntry*> entriesByPartName_;
    std::clock_t start_;
    std::function<bool()> isStopped_;
};

} // namespace qro_base
