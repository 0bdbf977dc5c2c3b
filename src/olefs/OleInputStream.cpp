#include "olefs/OleInputStream.h"

#include <algorithm>
#include <cstdio>

#include "olefs/OleFileSystem.h"

namespace qro_olefs {

OleInputStream::OleInputStream(OleFileSystem& fileSystem, uint64_t size, uint32_t startSector)
    : file_(fileSystem.CreateInputStream()),
      sectorSize_(size < OleFileSystem::MINI_STREAM_LIMIT ? OleFileSystem::MINI_SECTOR_SIZE
                                                          : fileSystem.GetSectorSize()),
      sectorOffsets_(fileSystem.GetSectorOffsets(size, startSector)),
      size_(std::min<uint64_t>(size, sectorOffsets_.size() * sectorSize_)) {
    SetOpen(file_->IsOpen());
}

int OleInputStream::Read() {
    char byte;
    return Read(&byte, 1) == 1 ? static_cast<unsigned char>(byte) : -1;
}

unsigned long OleInputStream::Read(char* buffer, unsigned long length) {
    const unsigned long wanted = std::min(length, Available());
    unsigned long count = 0;
    while (count < wanted) {
        size_t sector = position_ / sectorSize_;
        const unsigned long offset = position_ % sectorSize_;
        const uint64_t start = sectorOffsets_[sector] + offset;
        // Sectors that follow each other in the file are read at once.
        unsigned long run = sectorSize_ - offset;
        while (run < wanted - count &&
               sectorOffsets_[sector + 1] == sectorOffsets_[sector] + sectorSize_) {
            run += sectorSize_;
            ++sector;
        }
        run = std::min(run, wanted - count);
        if (!file_->Seek(start, SEEK_SET))
            break;
        const unsigned long read = file_->Read(buffer + count, run);
        count += read;
        position_ += read;
        if (read < run)
            break;
    }
    return count;
}

bool OleInputStream::Close() {
    return file_->Close();
}

bool OleInputStream::Skip(unsigned long count) {
    const unsigned long skipped = std::min(count, Available());
    position_ += skipped;
    return skipped == count;
}

bool OleInputStream::Seek(unsigned long offset, int whence) {
    const unsigned long start = whence == SEEK_CUR ? position_ : whence == SEEK_END ? size_ : 0;
    const unsigned long target = start + offset;
    if (target > size_)
        return false;
    position_ = target;
    return true;
}

}  // namespace qro_olefs
