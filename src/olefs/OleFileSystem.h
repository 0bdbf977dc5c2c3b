#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "base/NonCopyable.h"
#include "olefs/StorageEntry.h"

namespace qro_base {
class SeekableInputStream;
}

namespace qro_olefs {

class OleSource;
class SectorWriter;
class StreamEntry;

// A compound file: storages and streams in one file, as DOC documents and encrypted packages are.
// It reads the directory at once, and the streams when asked. To write one, create the root, then
// the other entries, write and close their streams, and save.
class OleFileSystem : public qro_base::NonCopyable {
public:
    // Smaller streams lie in mini sectors, inside a stream that the root has for them.
    static constexpr uint64_t MINI_STREAM_LIMIT = 4096;
    static constexpr unsigned long MINI_SECTOR_SIZE = 64;

    // The source belongs to the caller and must outlive the file system.
    explicit OleFileSystem(OleSource* source);
    ~OleFileSystem() override;

    // Begins a new file, in place of all that the source holds.
    StorageEntry* CreateRootStorage(const StorageEntry::ClassId& classId = {});
    // Their parent owns them. A name has at most 31 characters.
    StorageEntry* CreateStorageEntry(StorageEntry& parent, const std::string& name,
                                     const StorageEntry::ClassId& classId = {});
    StreamEntry* CreateStreamEntry(StorageEntry& parent, const std::string& name);
    // Completes the new file. False when any of it could not be written.
    bool Save();
    // Of the new file.
    SectorWriter& GetWriter() { return *writer_; }

    qro_base::SeekableInputStream* CreateInputStream() const;
    unsigned long GetSectorSize() const { return sectorSize_; }
    // The bytes of the file that was read, in whole sectors.
    uint64_t GetSize() const { return sectorCount_ * sectorSize_; }
    // Where in the file the sectors of a stream lie, as far as they are there.
    std::vector<uint64_t> GetSectorOffsets(uint64_t size, uint32_t startSector) const;

    bool hasContent = false;             // there are bytes at all
    bool isOleFile = false;              // they begin as a compound file does
    bool isValid = false;                // and the directory could be read
    std::unique_ptr<StorageEntry> root;  // null unless it is valid

private:
    using Sectors = std::vector<uint32_t>;

    void Open(qro_base::SeekableInputStream& in);
    // Whether the sectors of all tables lie in the file.
    bool ReadFat(qro_base::SeekableInputStream& in, const std::vector<uint8_t>& header);
    bool ReadDirectory(qro_base::SeekableInputStream& in, uint32_t firstSector);
    // Appends the numbers in a sector; false when the file ends before it.
    bool ReadNumbers(qro_base::SeekableInputStream& in, uint32_t sector, Sectors& numbers) const;
    uint64_t GetSectorOffset(uint32_t sector) const { return (sector + 1ull) * sectorSize_; }
    // The sectors from the first one on, up to the first that the table doesn't know.
    static Sectors GetChain(const Sectors& table, uint32_t first);

    OleSource* source_;
    unsigned long sectorSize_ = 512;
    uint64_t sectorCount_ = 0;  // that the file has room for
    Sectors fat_;               // from each sector to the next one of its chain
    Sectors miniFat_;
    Sectors miniStream_;

    std::unique_ptr<SectorWriter> writer_;  // null unless a new file has begun
    uint32_t entryCount_ = 0;
};

}  // namespace qro_olefs
