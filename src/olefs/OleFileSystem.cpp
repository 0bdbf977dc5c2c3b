/*
 * Reads a compound file into a tree of entries and builds new ones. Opening goes from the header
 * to the sector table, then to the directory, which is found through that table, and last to the
 * tables for small streams. GetSectorOffsets later uses these tables to locate a stream's bytes.
 * Writing starts with CreateRootStorage, goes on with the entries and their streams, and ends with
 * Save. Failures to open show in the flags, which are set one after the other as the checks
 * succeed.
 */
#include "olefs/OleFileSystem.h"

#include <algorithm>
#include <cstdio>
#include <iterator>
#include <string>

#include "base/characters/Utf8.h"
#include "base/io/SeekableInputStream.h"
#include "base/io/SeekableOutputStream.h"
#include "olefs/CompoundFileLayout.h"
#include "olefs/OleSource.h"
#include "olefs/SectorWriter.h"
#include "olefs/StreamEntry.h"

namespace qro_olefs {

namespace {

// Storages in storages are read no deeper than this.
constexpr int MAXIMUM_DEPTH = 100;

uint16_t ReadUInt16(const uint8_t* bytes) {
    return static_cast<uint16_t>(bytes[0] | bytes[1] << 8);
}

uint32_t ReadUInt32(const uint8_t* bytes) {
    return ReadUInt16(bytes) | static_cast<uint32_t>(ReadUInt16(bytes + 2)) << 16;
}

std::string ReadName(const uint8_t* entry) {
    // The length counts the bytes of the closing zero.
    const size_t units = std::min<size_t>(ReadUInt16(entry + NAME_LENGTH), NAME_LENGTH) / 2;
    std::u16string name;
    // Adding to i instead of subtracting from units matters when the length is 0, because units is
    // unsigned. A length of 10 gives 5 units, of which 4 are the name.
    for (size_t i = 0; i + 1 < units; ++i)
        name += static_cast<char16_t>(ReadUInt16(entry + 2 * i));
    return qro_base::ToUtf8(name);
}

StorageEntry::ClassId ReadClassId(const uint8_t* entry) {
    StorageEntry::ClassId classId;
    std::copy_n(entry + CLASS_ID, classId.size(), classId.begin());
    return classId;
}

}  // namespace

// The source is kept for later streams and must live as long as this object. A source without a
// compound file leaves isValid false but can still be written to.
OleFileSystem::OleFileSystem(OleSource* source) : source_(source) {
    const std::unique_ptr<qro_base::SeekableInputStream> in(CreateInputStream());
    if (in->IsOpen())
        Open(*in);
    in->Close();
}

OleFileSystem::~OleFileSystem() = default;

qro_base::SeekableInputStream* OleFileSystem::CreateInputStream() const {
    return source_->CreateInputStream();
}

StorageEntry* OleFileSystem::CreateRootStorage(const StorageEntry::ClassId& classId) {
    // Creating the output stream may discard what the source held, as BufferOleSource does, so the
    // old content must not be needed any more.
    writer_ = std::make_unique<SectorWriter>(
        std::unique_ptr<qro_base::SeekableOutputStream>(source_->CreateOutputStream()));
    root = std::make_unique<StorageEntry>(0, "Root Entry", END_OF_CHAIN, 0, classId);
    // The root has id 0, so the next entry gets 1. Ids are given without gaps, which makes this
    // count the number of directory records too.
    entryCount_ = 1;
    return root.get();
}

StorageEntry* OleFileSystem::CreateStorageEntry(StorageEntry& parent, const std::string& name,
                                                const StorageEntry::ClassId& classId) {
    // The files of other programs have a 0 there, for want of a stream.
    auto* entry = new StorageEntry(entryCount_++, name, 0, 0, classId);
    parent.AddChild(entry);
    return entry;
}

StreamEntry* OleFileSystem::CreateStreamEntry(StorageEntry& parent, const std::string& name) {
    // The new stream has no sectors yet, so its chain ends where it begins.
    auto* entry = new StreamEntry(entryCount_++, name, END_OF_CHAIN, 0);
    parent.AddChild(entry);
    return entry;
}

bool OleFileSystem::Save() {
    // False if CreateRootStorage was never called, since there is no writer then.
    return writer_ && writer_->Finish(*root, entryCount_);
}

void OleFileSystem::Open(qro_base::SeekableInputStream& in) {
    const unsigned long fileSize = in.Available();
    hasContent = fileSize > 0;
    std::vector<uint8_t> header(HEADER_SIZE);
    // Fewer bytes than the signature has can't be a compound file. A header that is longer but
    // incomplete still sets isOleFile below, and is turned down only by the size check after it.
    if (in.Read(reinterpret_cast<char*>(header.data()), HEADER_SIZE) < std::size(SIGNATURE))
        return;
    isOleFile = std::equal(std::begin(SIGNATURE), std::end(SIGNATURE), header.begin());
    const int version = ReadUInt16(&header[MAJOR_VERSION]);
    if (!isOleFile || fileSize < HEADER_SIZE || (version != 3 && version != 4))
        return;
    sectorSize_ = version == 3 ? 512 : 4096;
    // Sector numbers from the file are checked against this before ReadNumbers seeks to them.
    sectorCount_ = fileSize / sectorSize_;

    if (!ReadFat(in, header) || !ReadDirectory(in, ReadUInt32(&header[FIRST_DIRECTORY_SECTOR])))
        return;
    // From here on damage no longer makes the file invalid: what fails below affects only the
    // small streams.
    isValid = true;
    miniStream_ = GetChain(fat_, root->startSector);
    for (const uint32_t sector : GetChain(fat_, ReadUInt32(&header[FIRST_MINI_FAT_SECTOR]))) {
        // Stops instead of skipping, because a number's index in the table is the mini sector it
        // belongs to, and a gap would shift all that follow.
        if (!ReadNumbers(in, sector, miniFat_))
            break;
    }
}

bool OleFileSystem::ReadFat(qro_base::SeekableInputStream& in, const std::vector<uint8_t>& header) {
    const uint32_t count = ReadUInt32(&header[FAT_SECTOR_COUNT]);
    // A table can't have more sectors than the file, and this also bounds the loops below.
    if (count > sectorCount_)
        return false;
    // The header names the first sectors of the table, and a chain of sectors the others.
    Sectors fatSectors;
    // The header has room for 109 numbers, from 0x4C up to its end at 512.
    for (size_t offset = DIFAT; offset < HEADER_SIZE && fatSectors.size() < count; offset += 4)
        fatSectors.push_back(ReadUInt32(&header[offset]));
    uint32_t next = ReadUInt32(&header[FIRST_DIFAT_SECTOR]);
    while (fatSectors.size() < count) {
        if (!ReadNumbers(in, next, fatSectors))
            return false;
        // The last number of such a sector names the next one and isn't part of the list. A sector
        // of 512 bytes thus adds 127, so a chain that runs in a circle ends too, once the count is
        // reached. For a count of 200, 109 and 127 make 236, and the surplus is cut off.
        next = fatSectors.back();
        fatSectors.pop_back();
    }
    fatSectors.resize(count);
    // The order must be kept, as the number at index n of fat_ tells which sector follows sector
    // n.
    return std::all_of(fatSectors.begin(), fatSectors.end(),
                       [&](uint32_t sector) { return ReadNumbers(in, sector, fat_); });
}

// Appends to the numbers, or leaves them untouched when it answers false. Special numbers such as
// END_OF_CHAIN fail the range check. If the sector is only partly there, the rest counts as zeros.
bool OleFileSystem::ReadNumbers(qro_base::SeekableInputStream& in, uint32_t sector,
                                Sectors& numbers) const {
    std::vector<uint8_t> bytes(sectorSize_);
    if (sector >= sectorCount_ || !in.Seek(GetSectorOffset(sector), SEEK_SET) ||
        in.Read(reinterpret_cast<char*>(bytes.data()), sectorSize_) == 0)
        return false;
    for (size_t offset = 0; offset < sectorSize_; offset += 4)
        numbers.push_back(ReadUInt32(&bytes[offset]));
    return true;
}

OleFileSystem::Sectors OleFileSystem::GetChain(const Sectors& table, uint32_t first) {
    Sectors chain;
    // A longer chain runs in a circle.
    for (uint32_t sector = first; sector < table.size() && chain.size() < table.size();
         sector = table[sector])
        chain.push_back(sector);
    return chain;
}

bool OleFileSystem::ReadDirectory(qro_base::SeekableInputStream& in, uint32_t firstSector) {
    std::vector<uint8_t> directory;
    for (const uint32_t sector : GetChain(fat_, firstSector)) {
        const size_t size = directory.size();
        directory.resize(size + sectorSize_);
        // A sector that can't be read remains as zeros, and records of type 0 make no entries.
        if (!in.Seek(GetSectorOffset(sector), SEEK_SET) ||
            in.Read(reinterpret_cast<char*>(&directory[size]), sectorSize_) == 0)
            break;
    }
    if (directory.empty() || directory[TYPE] != ROOT)
        return false;
    const uint8_t* first = directory.data();
    root = std::make_unique<StorageEntry>(0, ReadName(first), ReadUInt32(first + START_SECTOR),
                                          ReadUInt32(first + STREAM_SIZE), ReadClassId(first));

    // A record still to be visited, with the storage that will hold it and its depth.
    struct Link {
        uint32_t id;
        StorageEntry* parent;
        int depth;
    };
    // A stack of its own replaces recursion, since siblings may be linked in a long row.
    std::vector<Link> links = {{ReadUInt32(first + CHILD), root.get(), 1}};
    // Each record is visited once at most, so links that run in a circle or back to the root come
    // to an end.
    std::vector<bool> met(directory.size() / ENTRY_SIZE);
    met[0] = true;
    while (!links.empty()) {
        const Link link = links.back();
        links.pop_back();
        // NONE is dropped here as well, being beyond the last record.
        if (link.id >= met.size() || met[link.id] || link.depth > MAXIMUM_DEPTH)
            continue;
        met[link.id] = true;
        const uint8_t* bytes = &directory[link.id * ENTRY_SIZE];
        // Siblings keep the depth, and are followed whatever the type of this record is, so an
        // unknown one doesn't hide those behind it.
        links.push_back({ReadUInt32(bytes + LEFT_SIBLING), link.parent, link.depth});
        links.push_back({ReadUInt32(bytes + RIGHT_SIBLING), link.parent, link.depth});

        const uint32_t start = ReadUInt32(bytes + START_SECTOR);
        uint64_t size = ReadUInt32(bytes + STREAM_SIZE);
        // Files with short sectors may have anything in the upper half.
        if (sectorSize_ > 512)
            size |= static_cast<uint64_t>(ReadUInt32(bytes + STREAM_SIZE + 4)) << 32;
        if (bytes[TYPE] == STREAM) {
            link.parent->AddChild(new StreamEntry(link.id, ReadName(bytes), start, size));
        } else if (bytes[TYPE] == STORAGE) {
            auto* storage =
                new StorageEntry(link.id, ReadName(bytes), start, size, ReadClassId(bytes));
            // Children stand in the order of the visit, not sorted by name.
            link.parent->AddChild(storage);
            links.push_back({ReadUInt32(bytes + CHILD), storage, link.depth + 1});
        }
    }
    return true;
}

// The size decides which table the start sector belongs to. A damaged chain may give fewer offsets
// than the size needs.
std::vector<uint64_t> OleFileSystem::GetSectorOffsets(uint64_t size, uint32_t startSector) const {
    std::vector<uint64_t> offsets;
    if (size >= MINI_STREAM_LIMIT) {
        for (const uint32_t sector : GetChain(fat_, startSector))
            offsets.push_back(GetSectorOffset(sector));
        return offsets;
    }
    for (const uint32_t sector : GetChain(miniFat_, startSector)) {
        // The small streams lie together in the mini stream, which itself is made of ordinary
        // sectors. With mini sectors of 64 bytes and sectors of 512, mini sector 10 begins at 640,
        // which is byte 128 of the mini stream's second sector.
        const uint64_t offset = sector * uint64_t{MINI_SECTOR_SIZE};
        if (offset / sectorSize_ >= miniStream_.size())
            break;
        offsets.push_back(GetSectorOffset(miniStream_[offset / sectorSize_]) +
                          offset % sectorSize_);
    }
    return offsets;
}

}  // namespace qro_olefs
