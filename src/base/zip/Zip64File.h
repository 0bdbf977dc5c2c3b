#pragma once

#include "base/zip/ZipFileImpl.h"

#include <cstdint>
#include <fstream>
#include <string>
#include <string_view>
#include <vector>
#include <zlib.h>

namespace qro_base {

// Reads a package whose directory or entries keep their numbers in the fields for huge ones. Some
// programs use these for all packages, and the zip libraries don't read them.
class Zip64File : public ZipFileImpl {
public:
    explicit Zip64File(const char* path);
    Zip64File(const Zip64File&) = delete;
    Zip64File& operator=(const Zip64File&) = delete;
    ~Zip64File() override;

    bool GetEntries(std::vector<ZipEntry*>& entries) override;
    bool OpenEntry(const char* name) override;
    long ReadEntry(char* buffer, unsigned long length) override;
    bool CloseEntry() override;

private:
    // As the directory claims it.
    struct Record {
        std::string name;
        uint64_t start = 0;
        uint64_t packedSize = 0;
        uint64_t size = 0;
        bool compressed = false;
        bool readable = false; // neither encrypted nor packed in another way
    };

    std::string ReadBytes(uint64_t start, uint64_t size);
    std::string ReadDirectory();
    static Record ReadRecord(std::string_view bytes);
    long Unpack(char* buffer, unsigned long length);

    std::ifstream file_;
    std::vector<Record> records_;

    // The open entry.
    const Record* record_ = nullptr;
    uint64_t remaining_ = 0; // of its packed bytes
    z_stream stream_ {};
    std::vector<char> input_;
};

} // namespace qro_base
