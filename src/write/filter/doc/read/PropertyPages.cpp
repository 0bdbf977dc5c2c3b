/*
 * Finds the direct formats for a byte of the text in two steps: first the page by its start, then
 * the entry within the page. The constructor reads the table of pages once and sorts it, which the
 * binary search in Find relies on. Pages are loaded on demand and only the last one is kept, so
 * calls with offsets close together seldom read the stream. The properties returned point into
 * that page.
 */
#include "write/filter/doc/read/PropertyPages.h"

#include <algorithm>

#include "base/io/ByteReader.h"
#include "write/filter/doc/read/DocReader.h"
#include "write/filter/doc/records/BitField.h"

namespace qro_write_filter {

namespace {

constexpr size_t OFFSET_SIZE = 4;
constexpr size_t COUNT_PLACE = 511;
// What a page has for each entry behind the offsets. Its first byte tells where the properties are.
constexpr size_t RUN_SIZE = 1;
constexpr size_t PARAGRAPH_SIZE = 13;

}  // namespace

PropertyPages::PropertyPages(const DocReader& reader, KIND kind) : reader_(reader), kind_(kind) {
    constexpr BitField NUMBER = {0, 22};
    const std::vector<uint8_t> table =
        reader.ReadTable(kind == RUNS ? FIB::PLCF_BTE_CHPX : FIB::PLCF_BTE_PAPX);
    if (table.size() < OFFSET_SIZE)
        return;
    const size_t count = (table.size() - OFFSET_SIZE) / (2 * OFFSET_SIZE);
    qro_base::ByteReader starts(table);
    qro_base::ByteReader numbers = starts.GetPart((count + 1) * OFFSET_SIZE, count * OFFSET_SIZE);
    for (size_t i = 0; i < count; i++)
        pages_.push_back({starts.ReadUInt32(), NUMBER.Get(numbers.ReadUInt32())});
    // Of pages with the same start, Find takes the last, which the stable sort leaves as the last
    // in the file.
    std::ranges::stable_sort(pages_, {}, &Page::start);
}

PropertyPages::Entry PropertyPages::Find(uint64_t offset) {
    const auto next = std::ranges::upper_bound(pages_, offset, {}, &Page::start);
    uint64_t end = next != pages_.end() ? next->start : UINT64_MAX;
    if (next == pages_.begin())
        return {end, {}};

    Load(std::prev(next)->number);
    const size_t entrySize = kind_ == RUNS ? RUN_SIZE : PARAGRAPH_SIZE;
    // The count is a byte from the file and could lead out of the page. At most (511 - 4) / 5 =
    // 101 runs or 507 / 17 = 29 paragraphs have room before it.
    const size_t count = std::min<size_t>(page_[COUNT_PLACE],
                                          (COUNT_PLACE - OFFSET_SIZE) / (OFFSET_SIZE + entrySize));
    qro_base::ByteReader bounds(page_);
    uint32_t first = bounds.ReadUInt32();
    for (size_t i = 0; i < count; i++) {
        const uint32_t last = bounds.ReadUInt32();
        if (first <= offset && offset < last)
            return {last, GetProperties((count + 1) * OFFSET_SIZE + i * entrySize)};
        // The offset is in a gap before this entry, so the empty result may not reach into it.
        if (offset < first)
            end = std::min<uint64_t>(end, first);
        first = last;
    }
    return {end, {}};
}

void PropertyPages::Load(uint32_t number) {
    if (loaded_ == number)
        return;
    const std::vector<uint8_t> bytes = reader_.ReadMain(uint64_t{number} * PAGE_SIZE, PAGE_SIZE);
    // When the stream ends early, the count in the last byte stays 0 and the page has no entries.
    page_.fill(0);
    std::ranges::copy(bytes, page_.begin());
    loaded_ = number;
}

std::span<const uint8_t> PropertyPages::GetProperties(size_t entry) const {
    size_t start = size_t{page_[entry]} * 2;
    if (start == 0)
        return {};
    size_t size = page_[start++];
    // Of paragraphs, the size counts in pairs, and lists of an even length have a 0 before it.
    if (kind_ == PARAGRAPHS) {
        // A size of 3 means 5 bytes; a 0 followed by 3 means 6 bytes.
        if (size != 0)
            size = size * 2 - 1;
        else if (start < COUNT_PLACE)
            size = size_t{page_[start++]} * 2;
    }
    // Keeps the list before the count byte, whatever size the page claims.
    start = std::min(start, COUNT_PLACE);
    return std::span(page_).subspan(start, std::min(size, COUNT_PLACE - start));
}

}  // namespace qro_write_filter
