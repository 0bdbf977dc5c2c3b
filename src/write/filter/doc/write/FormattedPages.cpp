/*
 * Packs the modifiers of successive stretches of text into 512-byte pages. Add puts each entry
 * below the one before it, growing down from the page's end, and keeps its end offset and
 * reference aside. When the next entry finds no room, ClosePage joins these into a finished page.
 * Write closes the last page, sends all pages to the main stream and fills the table that leads to
 * them.
 */
#include "write/filter/doc/write/FormattedPages.h"

#include <algorithm>

#include "base/io/SeekableOutputStream.h"

namespace qro_write_filter {

namespace {

constexpr size_t OFFSET_SIZE = 4;
// What a page has for each entry behind the offsets. Its first byte tells where the entry stands,
// counted in pairs of bytes.
constexpr size_t CHARACTER_REFERENCE_SIZE = 1;
constexpr size_t PARAGRAPH_REFERENCE_SIZE = 13;
// The last byte of a page is the number of its entries.
constexpr size_t COUNT_PLACE = FormattedPages::PAGE_SIZE - 1;
// Even, as are all entry sizes, so halving an entry's place loses nothing.
constexpr size_t ENTRIES_END = FormattedPages::PAGE_SIZE - 2;

}  // namespace

FormattedPages::FormattedPages(KIND kind, uint32_t start)
    : kind_(kind),
      referenceSize_(kind == CHARACTERS ? CHARACTER_REFERENCE_SIZE : PARAGRAPH_REFERENCE_SIZE),
      pageStart_(start),
      end_(start),
      entriesStart_(ENTRIES_END) {}

void FormattedPages::Add(uint32_t end, std::span<const uint8_t> modifiers, uint16_t style) {
    // An empty stretch gets no entry, so the ends on a page strictly ascend.
    if (end <= end_)
        return;
    // The text still gets an entry, for a paragraph with its style. The limits make sure that an
    // empty page can take it: 485 bytes make a paragraph entry of 488, and 510 - 21 = 489 are
    // free.
    if (modifiers.size() > (kind_ == CHARACTERS ? CHARACTER_LIMIT : PARAGRAPH_LIMIT))
        modifiers = {};
    const std::vector<uint8_t> entry = MakeEntry(modifiers, style);
    if (entry.size() > GetFreeSize())
        ClosePage();
    entriesStart_ -= entry.size();
    std::ranges::copy(entry, entries_.begin() + static_cast<ptrdiff_t>(entriesStart_));
    references_.push_back(static_cast<uint8_t>(entriesStart_ / 2));
    ends_.push_back(end);
    end_ = end;
}

std::vector<uint8_t> FormattedPages::MakeEntry(std::span<const uint8_t> modifiers,
                                               uint16_t style) const {
    qro_base::ByteWriter entry;
    if (kind_ == CHARACTERS) {
        entry.WriteUInt8(static_cast<uint8_t>(modifiers.size()));
    } else {
        // The size counts in pairs. An odd one is that of the whole entry, else it has a 0 before
        // it.
        const size_t size = sizeof(style) + modifiers.size();
        // With 4 bytes of modifiers the size is 6, written as 0, 3 and 6 bytes. With 3 it is 5,
        // written as 3 and 5 bytes.
        if (size % 2 == 0)
            entry.WriteUInt8(0);
        entry.WriteUInt8(static_cast<uint8_t>((size + 1) / 2));
        entry.WriteUInt16(style);
    }
    entry.WriteBytes(modifiers);
    entry.WriteZeros(entry.GetPosition() % 2);
    return entry.TakeBytes();
}

size_t FormattedPages::GetFreeSize() const {
    // Includes the entry about to be added. There is one more offset than entries, because the
    // page's start comes first.
    const size_t count = ends_.size() + 1;
    const size_t used = OFFSET_SIZE * (count + 1) + referenceSize_ * count;
    return entriesStart_ > used ? entriesStart_ - used : 0;
}

void FormattedPages::ClosePage() {
    qro_base::ByteWriter start;
    start.Write(pageStart_);
    for (const uint32_t end : ends_)
        start.Write(end);
    for (const uint8_t reference : references_) {
        start.Write(reference);
        start.WriteZeros(referenceSize_ - 1);
    }
    Page page = {pageStart_, entries_};
    std::ranges::copy(start.GetBytes(), page.bytes.begin());
    page.bytes[COUNT_PLACE] = static_cast<uint8_t>(ends_.size());
    pages_.push_back(page);

    // The next page starts where this one ends, which leaves no gap between them.
    pageStart_ = end_;
    ends_.clear();
    references_.clear();
    entries_.fill(0);
    entriesStart_ = ENTRIES_END;
}

bool FormattedPages::Write(qro_base::SeekableOutputStream& main, qro_base::ByteWriter& table) {
    if (!ends_.empty())
        ClosePage();
    if (pages_.empty())
        return true;
    qro_base::ByteWriter out;
    // Pages are found by their numbers.
    out.WriteZeros((PAGE_SIZE - main.Tell() % PAGE_SIZE) % PAGE_SIZE);
    // From position 1000, 24 zeros lead to 1024, so the first page has number 2.
    auto number = static_cast<uint32_t>((main.Tell() + out.GetPosition()) / PAGE_SIZE);
    for (const Page& page : pages_) {
        table.Write(page.start);
        out.WriteBytes(page.bytes);
    }
    table.Write(end_);
    for (size_t i = 0; i < pages_.size(); i++)
        table.WriteUInt32(number++);
    const std::span<const uint8_t> bytes = out.GetBytes();
    return main.Write(reinterpret_cast<const char*>(bytes.data()), bytes.size());
}

}  // namespace qro_write_filter
