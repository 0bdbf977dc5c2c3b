/*
 * Lays out named byte strings as a complete compound file in memory. Contents are cut into chained
 * sectors, small ones into mini sectors that are themselves stored as one stream; then come the
 * directory, the allocation table and the header that points to them. Each step needs sector
 * numbers from earlier ones, so the order matters.
 */
#pragma once

#include <cstdint>
#include <map>
#include <string>

namespace test_support {

// The bytes of a compound file with these streams, by name, in its root. At most some 60,000 bytes
// fit.
class TestCompoundFile {
public:
    using Streams = std::map<std::string, std::string>;

    static std::string Make(const Streams& streams) {
        TestCompoundFile file;
        std::string miniStream;
        std::string miniFat;
        std::string entries;
        // Counts places in the directory, where the root takes 0 and the streams start at 1. With
        // three streams the right siblings are 2, 3 and NONE.
        uint32_t id = 0;
        for (const auto& [name, content] : streams) {
            const bool isMini = content.size() < MINI_STREAM_LIMIT;
            const uint32_t start =
                isMini ? AppendChain(miniStream, miniFat, content, MINI_SECTOR_SIZE)
                       : AppendChain(file.sectors_, file.fat_, content, SECTOR_SIZE);
            // Each entry is the right sibling of the one before.
            const uint32_t next = ++id < streams.size() ? id + 1 : NONE;
            entries += MakeEntry(name, 2, next, NONE, start, content.size());
        }
        const uint32_t miniStart = AppendChain(file.sectors_, file.fat_, miniStream, SECTOR_SIZE);
        const uint32_t miniFatStart = AppendChain(file.sectors_, file.fat_, miniFat, SECTOR_SIZE);
        // The root needs the start and size of the finished mini stream, so it is made last but
        // put in front.
        entries.insert(0, MakeEntry("Root Entry", 5, NONE, streams.empty() ? NONE : 1, miniStart,
                                    miniStream.size()));
        const uint32_t directoryStart = AppendChain(file.sectors_, file.fat_, entries, SECTOR_SIZE);
        // The table has one entry per sector so far, so their number is also the number of the
        // table's own sector. Its 128 entries include itself, which leaves 127 sectors for the
        // rest.
        const auto fatSector = static_cast<uint32_t>(file.fat_.size() / 4);
        file.fat_ += Number(0xFFFFFFFD, 4);
        file.fat_.resize(SECTOR_SIZE, '\xFF');

        std::string header("\xD0\xCF\x11\xE0\xA1\xB1\x1A\xE1");
        header.resize(0x1A, '\0');
        // The last two numbers are sector sizes as powers of two: 9 for 512 and 6 for 64.
        header += Number(3, 2) + Number(0xFFFE, 2) + Number(9, 2) + Number(6, 2);
        header.resize(0x2C, '\0');
        header += Number(1, 4) + Number(directoryStart, 4) + Number(0, 4) + Number(4096, 4) +
                  Number(miniFatStart, 4) + Number(miniFat.empty() ? 0 : 1, 4) +
                  Number(END_OF_CHAIN, 4) + Number(0, 4) + Number(fatSector, 4);
        header.resize(SECTOR_SIZE, '\xFF');
        return header + file.sectors_ + file.fat_;
    }

private:
    static constexpr size_t SECTOR_SIZE = 512;
    static constexpr size_t MINI_SECTOR_SIZE = 64;
    static constexpr size_t MINI_STREAM_LIMIT = 4096;
    static constexpr uint32_t NONE = 0xFFFFFFFF;
    static constexpr uint32_t END_OF_CHAIN = 0xFFFFFFFE;

    // Lowest byte first: 0xFFFE in two bytes becomes FE FF.
    static std::string Number(uint64_t value, int bytes) {
        std::string text;
        for (int i = 0; i < bytes; ++i)
            text += static_cast<char>(value >> 8 * i);
        return text;
    }

    // Appends the content in whole sectors, and their chain to the table. Answers the first one.
    static uint32_t AppendChain(std::string& sectors, std::string& table,
                                const std::string& content, size_t sectorSize) {
        // Relies on earlier content being padded to whole sectors. With 3 sectors of 512 present,
        // 1000 bytes fill 3 and 4, whose entries are 4 and END_OF_CHAIN. Empty content adds
        // nothing.
        const auto first = static_cast<uint32_t>(sectors.size() / sectorSize);
        const size_t count = (content.size() + sectorSize - 1) / sectorSize;
        sectors += content;
        sectors.resize((first + count) * sectorSize, '\0');
        for (size_t i = 1; i <= count; ++i)
            table += Number(i < count ? first + i : END_OF_CHAIN, 4);
        return count > 0 ? first : END_OF_CHAIN;
    }

    static std::string MakeEntry(const std::string& name, int type, uint32_t right, uint32_t child,
                                 uint32_t start, size_t size) {
        std::string entry;
        for (const char letter : name)
            entry += Number(static_cast<unsigned char>(letter), 2);
        entry.resize(64, '\0');
        // The length is in bytes with the closing zero, 22 for "Root Entry", so a name may have 31
        // characters. A whole entry takes 128 bytes.
        entry += Number(2 * (name.size() + 1), 2) + Number(type, 1) + Number(1, 1) +
                 Number(NONE, 4) + Number(right, 4) + Number(child, 4);
        entry.resize(0x74, '\0');
        return entry + Number(start, 4) + Number(size, 8);
    }

    std::string sectors_;
    std::string fat_;
};

}  // namespace test_support
