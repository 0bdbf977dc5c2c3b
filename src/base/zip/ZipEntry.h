#pragma once

#include <string>

namespace qro_base {

// One entry of a zip package: its stored name and uncompressed size.
class ZipEntry {
public:
    explicit ZipEntry(const char* name) : name_(name) {}
    explicit ZipEntry(const std::string& name) : name_(name) {}
    ZipEntry(const char* name, long size) : name_(name), size_(size) {}
    virtual ~ZipEntry() = default;

    const std::string& GetName() const { return name_; }

    // As the package claims it; 0 for an entry made from a name. Don't allocate it unseen.
    long GetSize() const { return size_; }

private:
    std::string name_;
    long size_ = 0;
};

} // namespace qro_base
