#pragma once

#include <string>
#include <vector>

#include "base/io/SeekableOutputStream.h"

namespace qro_olefs {

class SectorWriter;
class StreamEntry;

// Writes one stream of a new compound file. Several may be open at once. Whether the bytes reached
// the file shows when that is saved.
class OleOutputStream final : public qro_base::SeekableOutputStream {
public:
    OleOutputStream(SectorWriter& writer, StreamEntry& entry);

    bool Write(char byte) override { return Write(&byte, 1); }
    bool Write(const char* buffer, unsigned long length) override;
    // Gives the entry its size and its place in the file.
    bool Close() override;
    unsigned long Tell() override { return position_; }
    // False for a place behind the end.
    bool Seek(unsigned long offset, int whence) override;
    // Moves forward, and fills the stream with zeros where it ends before.
    bool Skip(unsigned long count);

private:
    void WriteSectors(std::string_view bytes);

    SectorWriter& writer_;
    StreamEntry& entry_;
    std::string start_;  // the whole stream, while it is short enough for mini sectors
    std::vector<uint32_t> sectors_;
    unsigned long position_ = 0;
    unsigned long size_ = 0;
};

}  // namespace qro_olefs
