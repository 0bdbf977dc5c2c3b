#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

#include "base/NonCopyable.h"

namespace qro_write_filter {

class DocReader;

// The direct formats of runs or of paragraphs. They stand in pages of the main stream, by the bytes
// of the text that they belong to.
class PropertyPages : public qro_base::NonCopyable {
public:
    enum KIND : int { RUNS, PARAGRAPHS };

    struct Entry {
        // The byte behind the last one that the properties belong to.
        uint64_t end = 0;
        // A list of modifiers; that of a paragraph begins with its style. Good until the next call
        // of Find.
        std::span<const uint8_t> properties;
    };

    PropertyPages(const DocReader& reader, KIND kind);

    // The entry for a byte of the text. Where there is none, an empty one that ends where the next
    // one may begin.
    Entry Find(uint64_t offset);

private:
    static constexpr size_t PAGE_SIZE = 512;

    // A page has the entries of the bytes up to the start of the next one.
    struct Page {
        uint32_t start;
        uint32_t number;
    };

    void Load(uint32_t number);
    std::span<const uint8_t> GetProperties(size_t entry) const;

    const DocReader& reader_;
    KIND kind_;
    std::vector<Page> pages_;  // sorted by their starts
    // The page that was read last.
    uint32_t loaded_ = UINT32_MAX;
    std::array<uint8_t, PAGE_SIZE> page_ = {};
};

}  // namespace qro_write_filter
