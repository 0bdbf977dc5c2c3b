/*
 * Holds the header of a DOC file as an array of raw bytes and reads or changes its values in
 * place, at fixed offsets and with the lowest byte first. For reading, the constructor loads the
 * bytes, and ReadDecrypted replaces those behind the clear start. For writing, SetDefaultInfo has
 * to come before SetPair and SetNewVersion, as both depend on the number of pairs that it stores;
 * Write then puts out the whole array.
 */
#include "write/filter/doc/FIB.h"

#include <algorithm>
#include <cstdio>

#include "base/io/ByteWriter.h"
#include "base/io/SeekableInputStream.h"

namespace qro_write_filter {

namespace {

// An offset, not a number of pairs: the count stands here, in two bytes, and the pairs begin right
// behind it.
constexpr size_t PAIR_COUNT = 152;
constexpr size_t PAIRS = 154;
constexpr size_t PAIR_SIZE = 8;

// The character counts, in the order of TEXT.
constexpr size_t TEXT_LENGTHS[FIB::TEXT_COUNT] = {76, 80, 84, 92, 96, 100, 104};

struct Default {
    uint16_t offset;
    uint16_t value;
};

// Everything else stays 0.
constexpr Default DEFAULTS[] = {
    {0, 0xA5EC},           // wIdent
    {2, 0x00C1},           // nFib
    {4, 0xC05F},           //
    {6, 0x0409},           // lid
    {10, 0x52F8},          // fHasPic, cQuickSaves 15, fWhichTblStm, fExtChar, fFarEast
    {12, 0x00BF},          // nFibBack
    {18, 0x1000},          // reserved2
    {32, 14},              // csw
    {34, 0x6A62},          //
    {36, 0x6A62},          //
    {38, 0x452C},          //
    {40, 0x452C},          //
    {60, 0x0412},          // lidFE
    {62, 22},              // cslw
    {68, 0x2F4E},          //
    {72, 0x2F4E},          //
    {108, 0xFFFF},         //
    {110, 0x000F},         //
    {120, 0xFFFF},         //
    {122, 0x000F},         //
    {132, 0xFFFF},         //
    {134, 0x000F},         //
    {PAIR_COUNT, 0x00B7},  // cbRgFcLcb
};

}  // namespace

FIB::FIB(qro_base::SeekableInputStream& in) {
    if (in.Seek(0, SEEK_SET))
        in.Read(reinterpret_cast<char*>(bytes_.data()), bytes_.size());
}

// The first CLEAR_SIZE bytes stay as the constructor read them. The rest is taken from the same
// offset in the decrypted stream.
void FIB::ReadDecrypted(qro_base::SeekableInputStream& decrypted) {
    if (decrypted.Seek(CLEAR_SIZE, SEEK_SET))
        decrypted.Read(reinterpret_cast<char*>(bytes_.data()) + CLEAR_SIZE, SIZE - CLEAR_SIZE);
}

// Stores a count of 0x00B7, or 183 pairs. While the count is 0, SetPair drops what it is given.
void FIB::SetDefaultInfo() {
    for (const auto& [offset, value] : DEFAULTS)
        WriteUInt16(offset, value);
}

void FIB::Write(qro_base::ByteWriter& out) const {
    out.WriteBytes(bytes_);
}

int FIB::GetNewVersion() const {
    // Behind the pairs stand the number of further values and, as the first of them, the version.
    const size_t offset = PAIRS + PAIR_SIZE * ReadUInt16(PAIR_COUNT);
    // With 183 pairs, the number of further values is at 154 + 8 * 183 = 1618 and the version at
    // 1620. The count is used as it stands, not limited as in GetPairCount, so one that leads out
    // of the array gives 0.
    return offset + 4 <= SIZE && ReadUInt16(offset) > 0 ? ReadUInt16(offset + 2) : 0;
}

void FIB::SetNewVersion(int version) {
    const size_t offset = PAIRS + PAIR_SIZE * ReadUInt16(PAIR_COUNT);
    if (offset + 4 > SIZE)
        return;
    // Announces five further values, of which the version is the first and the one set here.
    WriteUInt16(offset, 5);
    WriteUInt16(offset + 2, static_cast<uint32_t>(version));
}

uint32_t FIB::GetTextLength(TEXT text) const {
    // Far more than files hold, and little enough that places behind all texts fit into an int.
    constexpr uint32_t MAX_LENGTH = INT32_MAX / (TEXT_COUNT + 1);
    return std::min(ReadUInt32(TEXT_LENGTHS[text]), MAX_LENGTH);
}

void FIB::SetTextLength(TEXT text, uint32_t length) {
    WriteUInt32(TEXT_LENGTHS[text], length);
}

void FIB::SetTextRange(uint32_t start, uint32_t end) {
    WriteUInt32(24, start);
    WriteUInt32(28, end);
}

void FIB::SetMainSize(uint32_t size) {
    WriteUInt32(64, size);
}

// A pair behind the stored count comes back empty, so callers can ask for pairs that a file with a
// shorter header doesn't have.
FIB::Pair FIB::GetPair(PAIR pair) const {
    const size_t index = static_cast<size_t>(pair);
    if (index >= GetPairCount())
        return {};
    const size_t offset = PAIRS + PAIR_SIZE * index;
    return {ReadUInt32(offset), ReadUInt32(offset + 4)};
}

void FIB::SetPair(PAIR pair, Pair value) {
    const size_t index = static_cast<size_t>(pair);
    if (index >= GetPairCount())
        return;
    const size_t offset = PAIRS + PAIR_SIZE * index;
    WriteUInt32(offset, value.fc);
    WriteUInt32(offset + 4, value.lcb);
}

// Limits the count from the file to the pairs that fit into the array, so that GetPair and SetPair
// stay inside it.
size_t FIB::GetPairCount() const {
    return std::min<size_t>(ReadUInt16(PAIR_COUNT), (SIZE - PAIRS) / PAIR_SIZE);
}

void FIB::WriteUInt16(size_t offset, uint32_t value) {
    bytes_[offset] = static_cast<uint8_t>(value);
    bytes_[offset + 1] = static_cast<uint8_t>(value >> 8);
}

// The low half goes first: 0x12345678 is stored as 78 56 34 12.
void FIB::WriteUInt32(size_t offset, uint32_t value) {
    WriteUInt16(offset, value);
    WriteUInt16(offset + 2, value >> 16);
}

}  // namespace qro_write_filter
