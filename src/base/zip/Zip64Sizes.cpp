/*
 * Collects the uncompressed sizes that stand in the ZIP64 extra fields of a package's central
 * directory. The search begins at the file's tail with the end record, goes through the locator to
 * the longer record if there is one, and loads the directory as one string. The entries are then
 * walked in views of that string, so it has to outlive the loop. Lengths and offsets come from the
 * file and are clamped to the bytes at hand, so a damaged package gives fewer sizes or none.
 */
#include "base/zip/Zip64Sizes.h"

#include <algorithm>
#include <cstdint>
#include <fstream>
#include <limits>
#include <string_view>

namespace qro_base {

namespace {

constexpr std::string_view DIRECTORY_END("PK\5\6", 4);
constexpr std::string_view HUGE_DIRECTORY_END("PK\6\6", 4);
constexpr std::string_view HUGE_DIRECTORY_LOCATOR("PK\6\7", 4);
constexpr std::string_view DIRECTORY_ENTRY("PK\1\2", 4);
constexpr size_t DIRECTORY_END_SIZE = 22;
constexpr size_t HUGE_DIRECTORY_END_SIZE = 56;
constexpr size_t LOCATOR_SIZE = 20;
constexpr size_t ENTRY_SIZE = 46;
constexpr uint16_t ZIP64_FIELD = 1;

// 0 behind the end.
uint64_t ReadNumber(std::string_view bytes, size_t offset, size_t size) {
    uint64_t number = 0;
    // Zip numbers are little-endian, so the last byte goes in first: the bytes 34 12 (hex) give
    // 0x1234.
    for (size_t i = size; i-- > 0 && offset + size <= bytes.size();)
        number = number << 8 | static_cast<unsigned char>(bytes[offset + i]);
    return number;
}

std::string ReadBytes(std::ifstream& file, uint64_t offset, uint64_t size) {
    // A failed read or seek would otherwise make the next seek and tellg fail too.
    file.clear();
    file.seekg(0, std::ios::end);
    const auto end = static_cast<uint64_t>(std::max<std::streamoff>(file.tellg(), 0));
    offset = std::min(offset, end);
    // A claimed size never allocates more than the file holds: 4 GB claimed at offset 900 of a
    // 1000-byte file gives 100 bytes.
    std::string bytes(std::min(size, end - offset), '\0');
    file.seekg(static_cast<std::streamoff>(offset));
    file.read(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    return bytes;
}

// Of all entries, one behind the other.
std::string ReadDirectory(std::ifstream& file) {
    // The end record may be followed by a comment of up to 65535 bytes, so it begins within the
    // last 65577 bytes together with its locator.
    constexpr std::streamoff LONGEST_TAIL = LOCATOR_SIZE + DIRECTORY_END_SIZE + 0xFFFF;
    file.seekg(0, std::ios::end);
    const std::streamoff start = std::max<std::streamoff>(file.tellg() - LONGEST_TAIL, 0);
    const std::string tail = ReadBytes(file, static_cast<uint64_t>(start), LONGEST_TAIL);
    const size_t end = tail.rfind(DIRECTORY_END);
    if (end == tail.npos)
        return {};
    // The directory of a huge package has a longer record, and its place stands before this one.
    if (end >= LOCATOR_SIZE &&
        std::string_view(tail).substr(end - LOCATOR_SIZE).starts_with(HUGE_DIRECTORY_LOCATOR)) {
        // The locator keeps the longer record's offset in 8 bytes from its byte 8 on. If no such
        // record stands there, the 4-byte numbers of the short record are used.
        const std::string record = ReadBytes(file, ReadNumber(tail, end - LOCATOR_SIZE + 8, 8),
                                             HUGE_DIRECTORY_END_SIZE);
        if (record.starts_with(HUGE_DIRECTORY_END))
            return ReadBytes(file, ReadNumber(record, 48, 8), ReadNumber(record, 40, 8));
    }
    return ReadBytes(file, ReadNumber(tail, end + 16, 4), ReadNumber(tail, end + 12, 4));
}

// The first number in the field is the uncompressed size; -1 without the field.
long FindSize(std::string_view fields) {
    // A field is a 2-byte id, a 2-byte length and the data. The size takes bytes 4 to 11, hence
    // the 12.
    while (fields.size() >= 4) {
        const size_t size = ReadNumber(fields, 2, 2);
        if (ReadNumber(fields, 0, 2) == ZIP64_FIELD && size >= 8 && fields.size() >= 12) {
            return static_cast<long>(
                std::min<uint64_t>(ReadNumber(fields, 4, 8), std::numeric_limits<int>::max()));
        }
        // The step is at least the 4 bytes of the header, so the loop ends even with lengths of 0.
        fields.remove_prefix(std::min(fields.size(), 4 + size));
    }
    return -1;
}

}  // namespace

std::unordered_map<std::string, long> ReadZip64Sizes(const char* path) {
    std::ifstream file(path, std::ios::binary);
    const std::string directory = ReadDirectory(file);
    std::unordered_map<std::string, long> sizes;
    for (std::string_view rest = directory;
         rest.size() >= ENTRY_SIZE && rest.starts_with(DIRECTORY_ENTRY);) {
        const size_t nameSize = ReadNumber(rest, 28, 2);
        const size_t fieldSize = ReadNumber(rest, 30, 2);
        const size_t commentSize = ReadNumber(rest, 32, 2);
        const std::string_view fields = rest.substr(std::min(rest.size(), ENTRY_SIZE + nameSize));
        // Entries without the field stay out of the map, and the first of several equal names
        // keeps its size.
        if (const long size = FindSize(fields.substr(0, fieldSize)); size >= 0)
            sizes.emplace(rest.substr(ENTRY_SIZE, nameSize), size);
        rest.remove_prefix(std::min(rest.size(), ENTRY_SIZE + nameSize + fieldSize + commentSize));
    }
    return sizes;
}

}  // namespace qro_base
