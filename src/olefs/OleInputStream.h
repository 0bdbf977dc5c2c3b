#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "base/io/SeekableInputStream.h"

namespace qro_olefs {

class OleFileSystem;

// Reads one stream of a compound file, whose sectors may lie anywhere in it. A stream whose sectors
// end before its size ends there.
class OleInputStream final : public qro_base::SeekableInputStream {
public:
    OleInputStream(OleFileSystem& fileSystem, uint64_t size, uint32_t startSector);

    int Read() override;
    unsigned long Read(char* buffer, unsigned long length) override;
    bool Close() override;
    unsigned long Available() override { return size_ - position_; }
    bool Skip(unsigned long count) override;
    unsigned long Tell() override { return position_; }
    bool Seek(unsigned long offset, int whence) override;

private:
    std::unique_ptr<qro_base::SeekableInputStream> file_;
    unsigned long sectorSize_;
    std::vector<uint64_t> sectorOffsets_;  // in the file, in the order of the stream
    unsigned long size_ = 0;
    unsigned long position_ = 0;
};

}  // namespace qro_olefs
