#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

#include "base/io/ByteWriter.h"

namespace qro_base {
class SeekableOutputStream;
}

namespace qro_write_filter {

// The properties of all characters, or of all paragraphs, in pages of the main stream. Places are
// offsets in that stream.
class FormattedPages {
public:
    enum KIND : int { CHARACTERS, PARAGRAPHS };

    static constexpr size_t PAGE_SIZE = 512;
    // The longest modifiers that one entry can hold. Those of paragraphs count without the number
    // of the style.
    static constexpr size_t CHARACTER_LIMIT = 255;
    static constexpr size_t PARAGRAPH_LIMIT = 485;

    // The first text begins at the offset.
    FormattedPages(KIND kind, uint32_t start);

    // Gives properties to the text from the end of the last one on. The style counts for paragraphs
    // only. Modifiers beyond the limit are left out.
    void Add(uint32_t end, std::span<const uint8_t> modifiers, uint16_t style = 0);

    // Writes the pages where the main stream stands, and the table that finds them. False when the
    // stream fails.
    bool Write(qro_base::SeekableOutputStream& main, qro_base::ByteWriter& table);

private:
    struct Page {
        uint32_t start = 0;
        std::array<uint8_t, PAGE_SIZE> bytes = {};
    };

    std::vector<uint8_t> MakeEntry(std::span<const uint8_t> modifiers, uint16_t style) const;
    size_t GetFreeSize() const;
    void ClosePage();

    const KIND kind_;
    const size_t referenceSize_;

    std::vector<Page> pages_;

    // The page that is being filled: the ends of its texts, where their entries stand, and the
    // entries themselves, which grow downwards from the page's end.
    uint32_t pageStart_;
    uint32_t end_;
    std::vector<uint32_t> ends_;
    std::vector<uint8_t> references_;
    std::array<uint8_t, PAGE_SIZE> entries_ = {};
    size_t entriesStart_;
};

}  // namespace qro_write_filter
