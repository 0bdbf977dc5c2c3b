#include "olefs/OleOutputStream.h"

#include <algorithm>
#include <cstdio>
#include <string_view>

#include "olefs/CompoundFileLayout.h"
#include "olefs/OleFileSystem.h"
#include "olefs/SectorWriter.h"
#include "olefs/StreamEntry.h"

namespace qro_olefs {

OleOutputStream::OleOutputStream(SectorWriter& writer, StreamEntry& entry)
    : writer_(writer), entry_(entry) {
    SetOpen(true);
}

bool OleOutputStream::Write(const char* buffer, unsigned long length) {
    const std::string_view bytes(buffer, length);
    const unsigned long end = position_ + length;
    if (sectors_.empty() && end < OleFileSystem::MINI_STREAM_LIMIT) {
        start_.resize(std::max<size_t>(start_.size(), end));
        start_.replace(position_, length, bytes);
        position_ = end;
    } else {
        if (sectors_.empty() && !start_.empty()) {
            const unsigned long position = std::exchange(position_, 0);
            WriteSectors(std::exchange(start_, {}));
            position_ = position;
        }
        WriteSectors(bytes);
    }
    size_ = std::max(size_, position_);
    return true;
}

void OleOutputStream::WriteSectors(std::string_view bytes) {
    constexpr size_t SECTOR_SIZE = SectorWriter::SECTOR_SIZE;
    const size_t end = position_ + bytes.size();
    while (sectors_.size() * SECTOR_SIZE < end)
        sectors_.push_back(writer_.AddSector(sectors_.empty() ? END_OF_CHAIN : sectors_.back()));
    while (!bytes.empty()) {
        const size_t first = position_ / SECTOR_SIZE;
        const size_t offset = position_ % SECTOR_SIZE;
        // Sectors that follow each other in the file are written at once.
        size_t next = first + 1;
        while (next * SECTOR_SIZE < end && sectors_[next] == sectors_[next - 1] + 1)
            ++next;
        const std::string_view run = bytes.substr(0, (next - first) * SECTOR_SIZE - offset);
        writer_.Write(sectors_[first], offset, run);
        position_ += run.size();
        bytes.remove_prefix(run.size());
    }
}

bool OleOutputStream::Close() {
    entry_.size = size_;
    entry_.startSector = sectors_.empty() ? writer_.AddMiniStream(start_) : sectors_.front();
    return true;
}

bool OleOutputStream::Seek(unsigned long offset, int whence) {
    const unsigned long start = whence == SEEK_CUR ? position_ : whence == SEEK_END ? size_ : 0;
    const unsigned long target = start + offset;
    if (target > size_)
        return false;
    position_ = target;
    return true;
}

bool OleOutputStream::Skip(unsigned long count) {
    const unsigned long inside = std::min(count, size_ - position_);
    position_ += inside;
    const std::string zeros(count - inside, '\0');
    return Write(zeros.data(), zeros.size());
}

}  // namespace qro_olefs
