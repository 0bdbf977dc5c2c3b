#include "olefs/SectorWriter.h"

#include <algorithm>
#include <cstdio>
#include <iterator>
#include <numeric>

#include "base/io/SeekableOutputStream.h"
#include "olefs/CompoundFileLayout.h"
#include "olefs/DirectoryRecords.h"
#include "olefs/OleFileSystem.h"

namespace qro_olefs {

namespace {

constexpr size_t NUMBERS_PER_SECTOR = SectorWriter::SECTOR_SIZE / 4;
// The header names the first sectors of the table of sectors, and a chain of sectors the others.
constexpr size_t NUMBERS_IN_HEADER = (HEADER_SIZE - DIFAT) / 4;

size_t CountUnits(size_t size, size_t unit) {
    return (size + unit - 1) / unit;
}

void SetNumber(std::string& bytes, size_t offset, uint32_t number, int size = 4) {
    for (int i = 0; i < size; ++i)
        bytes[offset + i] = static_cast<char>(number >> 8 * i);
}

// The numbers, filled up to whole sectors.
std::string MakeTable(const std::vector<uint32_t>& numbers) {
    std::string table(CountUnits(numbers.size(), NUMBERS_PER_SECTOR) * SectorWriter::SECTOR_SIZE,
                      '\xFF');
    for (size_t i = 0; i < numbers.size(); ++i)
        SetNumber(table, 4 * i, numbers[i]);
    return table;
}

std::string MakeHeader() {
    std::string header(HEADER_SIZE, '\0');
    std::copy(std::begin(SIGNATURE), std::end(SIGNATURE), header.begin());
    SetNumber(header, MINOR_VERSION, 0x3E, 2);
    SetNumber(header, MAJOR_VERSION, 3, 2);
    SetNumber(header, BYTE_ORDER_MARK, 0xFFFE, 2);
    SetNumber(header, SECTOR_SHIFT, 9, 2);
    SetNumber(header, MINI_SECTOR_SHIFT, 6, 2);
    SetNumber(header, MINI_STREAM_CUTOFF, OleFileSystem::MINI_STREAM_LIMIT);
    return header;
}

}  // namespace

SectorWriter::SectorWriter(std::unique_ptr<qro_base::SeekableOutputStream> out)
    : out_(std::move(out)), failed_(!out_ || !out_->IsOpen()) {}

SectorWriter::~SectorWriter() = default;

uint32_t SectorWriter::AddSector(uint32_t previous) {
    const auto sector = static_cast<uint32_t>(fat_.size());
    if (previous < sector)
        fat_[previous] = sector;
    fat_.push_back(END_OF_CHAIN);
    return sector;
}

void SectorWriter::Write(uint32_t sector, size_t offset, std::string_view bytes) {
    const uint64_t position = (sector + uint64_t{1}) * SECTOR_SIZE + offset;
    if (failed_ || bytes.empty())
        return;
    failed_ = (position != position_ && !out_->Seek(position, SEEK_SET)) ||
              !out_->Write(bytes.data(), bytes.size());
    position_ = position + bytes.size();
}

uint32_t SectorWriter::AddMiniStream(std::string_view bytes) {
    if (bytes.empty())
        return END_OF_CHAIN;
    const auto first = static_cast<uint32_t>(miniFat_.size());
    miniStream_ += bytes;
    const size_t end = CountUnits(miniStream_.size(), OleFileSystem::MINI_SECTOR_SIZE);
    miniStream_.resize(end * OleFileSystem::MINI_SECTOR_SIZE);
    while (miniFat_.size() + 1 < end)
        miniFat_.push_back(static_cast<uint32_t>(miniFat_.size() + 1));
    miniFat_.push_back(END_OF_CHAIN);
    return first;
}

uint32_t SectorWriter::WriteChain(std::string_view bytes) {
    const auto first = static_cast<uint32_t>(fat_.size());
    uint32_t last = END_OF_CHAIN;
    for (size_t count = CountUnits(bytes.size(), SECTOR_SIZE); count > 0; --count)
        last = AddSector(last);
    Write(first, 0, bytes);
    return bytes.empty() ? END_OF_CHAIN : first;
}

bool SectorWriter::Finish(StorageEntry& root, uint32_t entryCount) {
    root.startSector = WriteChain(miniStream_);
    root.size = miniStream_.size();

    // Places without an entry have no links either.
    std::string directory = MakeDirectoryRecords(root, entryCount);
    while (directory.size() % SECTOR_SIZE != 0) {
        const size_t record = directory.size();
        directory.resize(record + ENTRY_SIZE, '\0');
        for (const size_t link : {LEFT_SIBLING, RIGHT_SIBLING, CHILD})
            SetNumber(directory, record + link, NONE);
    }
    std::string header = MakeHeader();
    SetNumber(header, FIRST_DIRECTORY_SECTOR, WriteChain(directory));
    SetNumber(header, MINI_FAT_SECTOR_COUNT,
              static_cast<uint32_t>(CountUnits(miniFat_.size(), NUMBERS_PER_SECTOR)));
    SetNumber(header, FIRST_MINI_FAT_SECTOR, WriteChain(MakeTable(miniFat_)));
    WriteTables(header);
    const bool closed = out_ && out_->Close();
    return closed && !failed_;
}

void SectorWriter::WriteTables(std::string& header) {
    // The sectors of both tables are entries of the first one themselves.
    size_t fatCount = 0;
    size_t difatCount = 0;
    for (size_t needed = 1; needed > fatCount;) {
        fatCount = needed;
        difatCount = fatCount > NUMBERS_IN_HEADER
                         ? CountUnits(fatCount - NUMBERS_IN_HEADER, NUMBERS_PER_SECTOR - 1)
                         : 0;
        needed = CountUnits(fat_.size() + fatCount + difatCount, NUMBERS_PER_SECTOR);
    }
    const auto firstFat = static_cast<uint32_t>(fat_.size());
    const auto firstDifat = static_cast<uint32_t>(firstFat + fatCount);
    fat_.insert(fat_.end(), fatCount, FAT_SECTOR);
    fat_.insert(fat_.end(), difatCount, DIFAT_SECTOR);
    Write(firstFat, 0, MakeTable(fat_));

    Sectors fatSectors(fatCount);
    std::iota(fatSectors.begin(), fatSectors.end(), firstFat);
    const size_t inHeader = std::min(fatCount, NUMBERS_IN_HEADER);
    for (size_t i = 0; i < NUMBERS_IN_HEADER; ++i)
        SetNumber(header, DIFAT + 4 * i, i < inHeader ? fatSectors[i] : NONE);
    // Each sector of the chain ends with the number of the next one.
    Sectors difat;
    for (size_t i = inHeader; i < fatCount; ++i) {
        difat.push_back(fatSectors[i]);
        if (difat.size() % NUMBERS_PER_SECTOR == NUMBERS_PER_SECTOR - 1)
            difat.push_back(
                static_cast<uint32_t>(firstDifat + difat.size() / NUMBERS_PER_SECTOR + 1));
    }
    std::string chain = MakeTable(difat);
    if (difatCount > 0)
        SetNumber(chain, chain.size() - 4, END_OF_CHAIN);
    Write(firstDifat, 0, chain);

    SetNumber(header, FAT_SECTOR_COUNT, static_cast<uint32_t>(fatCount));
    SetNumber(header, DIFAT_SECTOR_COUNT, static_cast<uint32_t>(difatCount));
    SetNumber(header, FIRST_DIFAT_SECTOR, difatCount > 0 ? firstDifat : END_OF_CHAIN);
    failed_ = failed_ || !out_->Seek(0, SEEK_SET) || !out_->Write(header.data(), header.size());
}

}  // namespace qro_olefs
