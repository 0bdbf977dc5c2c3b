#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/NonCopyable.h"

namespace qro_base {
class SeekableOutputStream;
}

namespace qro_olefs {

class StorageEntry;

// Writes the sectors of a new compound file, and in the end the tables that link them. A failure is
// remembered until then.
class SectorWriter : public qro_base::NonCopyable {
public:
    static constexpr size_t SECTOR_SIZE = 512;

    // Without a stream, which a source that can't be written answers, all fails.
    explicit SectorWriter(std::unique_ptr<qro_base::SeekableOutputStream> out);
    ~SectorWriter() override;

    // A new sector at the end of a chain; `previous` is its last one, or END_OF_CHAIN.
    uint32_t AddSector(uint32_t previous);
    // Writes bytes from an offset in the sector on. They may go on in the sectors that follow it in
    // the file.
    void Write(uint32_t sector, size_t offset, std::string_view bytes);
    // Keeps the bytes of a stream below the limit. Answers its first mini sector.
    uint32_t AddMiniStream(std::string_view bytes);

    // Writes the directory and the tables and closes the file. False when anything has failed.
    bool Finish(StorageEntry& root, uint32_t entryCount);

private:
    using Sectors = std::vector<uint32_t>;

    // Writes the bytes into a chain of their own and answers its first sector.
    uint32_t WriteChain(std::string_view bytes);
    void WriteTables(std::string& header);

    std::unique_ptr<qro_base::SeekableOutputStream> out_;
    uint64_t position_ = 0;  // in the file
    bool failed_;
    Sectors fat_;
    Sectors miniFat_;
    std::string miniStream_;
};

}  // namespace qro_olefs
