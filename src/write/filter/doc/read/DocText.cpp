/*
 * Answers questions about the text by character position. A position leads through the piece table
 * to a piece, the piece gives an offset in the main stream, and the property pages are searched by
 * that offset. Modifiers of the piece come after what the pages say, so that they win when the
 * list is applied in order. Text arrives in blocks, and the last block is shared by Find and
 * ReadRun, which makes reading forward cheap. The constructor reads the piece table that all of
 * this rests on.
 */
#include "write/filter/doc/read/DocText.h"

#include <algorithm>
#include <initializer_list>

#include "write/filter/doc/PrlReader.h"
#include "write/filter/doc/read/DocReader.h"

namespace qro_write_filter {

namespace {

// 8-bit characters are those of Windows-1252. Outside of these they are Unicode.
constexpr uint8_t FIRST_SPECIAL = 0x80;
// Indexed by the byte minus 0x80, for the 32 bytes up to 0x9F. Bytes without a character of their
// own, such as 0x81, map to themselves.
constexpr char16_t SPECIAL_CHARACTERS[] = {
    0x20AC, 0x0081, 0x201A, 0x0192, 0x201E, 0x2026, 0x2020, 0x2021, 0x02C6, 0x2030, 0x0160,
    0x2039, 0x0152, 0x008D, 0x017D, 0x008F, 0x0090, 0x2018, 0x2019, 0x201C, 0x201D, 0x2022,
    0x2013, 0x2014, 0x02DC, 0x2122, 0x0161, 0x203A, 0x0153, 0x009D, 0x017E, 0x0178,
};

char16_t DecodeByte(uint8_t byte) {
    // A byte below 0x80 wraps around to a huge index, so one comparison sorts out both sides: 0x41
    // stays as it is, while 0x93 has index 19 and becomes 0x201C.
    const size_t special = static_cast<size_t>(byte) - FIRST_SPECIAL;
    return special < std::size(SPECIAL_CHARACTERS) ? SPECIAL_CHARACTERS[special] : byte;
}

// The properties of some kinds that a list changes, as a list of their own.
void AppendModifiers(std::vector<uint8_t>& properties, const std::vector<uint8_t>& modifiers,
                     std::initializer_list<SprmGroup> groups) {
    PrlReader list{qro_base::ByteReader(modifiers)};
    size_t start = 0;
    while (const std::optional<Prl> prl = list.ReadNext()) {
        const size_t end = list.GetPosition();
        if (std::ranges::find(groups, GetGroup(prl->sprm)) != groups.end()) {
            // The reader stands behind the property just read, so these bytes are its code
            // together with its operand.
            properties.insert(properties.end(), modifiers.begin() + static_cast<ptrdiff_t>(start),
                              modifiers.begin() + static_cast<ptrdiff_t>(end));
        }
        start = end;
    }
}

}  // namespace

DocText::DocText(const DocReader& reader)
    : reader_(reader),
      runs_(reader, PropertyPages::RUNS),
      paragraphs_(reader, PropertyPages::PARAGRAPHS) {
    isComplete_ = pieces_.Read(reader.ReadTable(FIB::CLX), reader.GetMainSize());
}

int DocText::Find(std::u16string_view characters, int start, int end) {
    while (const PieceTable::Piece* piece = pieces_.Find(start)) {
        // When the piece starts after the position, the search goes on from the start of the
        // piece.
        start = std::max(start, piece->start);
        if (start >= end)
            break;
        const std::u16string_view text = GetText(*piece, start);
        // Going on without text would leave the position where it is and never end.
        if (text.empty())
            break;
        const size_t found = text.find_first_of(characters);
        // A block may reach past the end. From 100 with an end of 120, a match at index 30 answers
        // 120.
        if (found != std::u16string_view::npos)
            return std::min(start + static_cast<int>(found), end);
        start += static_cast<int>(text.size());
    }
    return end;
}

DocText::Run DocText::ReadRun(int start, int end) {
    const PieceTable::Piece* piece = pieces_.Find(start);
    if (!piece)
        return {};
    Run run;
    run.start = std::max(start, piece->start);
    // A run stays within one piece, since the next one may have other modifiers and another
    // character size.
    end = std::min(end, piece->end);
    if (run.start >= end)
        return {};

    const uint64_t offset = piece->GetOffset(run.start);
    const PropertyPages::Entry entry = runs_.Find(offset);
    run.properties.assign(entry.properties.begin(), entry.properties.end());
    AppendModifiers(run.properties, pieces_.GetModifiers(piece->prm), {SprmGroup::CHARACTER});

    // Properties that end inside a character are those of all of it.
    const uint64_t length = (entry.end - offset - 1) / piece->GetUnitSize() + 1;
    // The length is in characters, rounded up. With two-byte characters, bytes 100 to 103 give (3
    // - 1) / 2 + 1 = 2.
    const size_t wanted = std::min<uint64_t>(length, static_cast<uint64_t>(end - run.start));
    // A run can be longer than a block. If the stream ends early, the run keeps what was read.
    while (run.text.size() < wanted) {
        const std::u16string_view text = GetText(*piece, run.GetEnd());
        if (text.empty())
            break;
        run.text += text.substr(0, wanted - run.text.size());
    }
    return run;
}

std::vector<uint8_t> DocText::ReadParagraphProperties(int mark) {
    constexpr size_t STYLE_SIZE = 2;
    const PieceTable::Piece* piece = pieces_.Find(mark);
    if (!piece || mark < piece->start)
        return {};
    const PropertyPages::Entry entry = paragraphs_.Find(piece->GetOffset(mark));
    std::vector<uint8_t> properties(entry.properties.begin(), entry.properties.end());
    // Papx takes the first two bytes as the style. A shorter entry is filled with zeros, or the
    // modifiers would be read as a style number.
    properties.resize(std::max(properties.size(), STYLE_SIZE));
    AppendModifiers(properties, pieces_.GetModifiers(piece->prm),
                    {SprmGroup::PARAGRAPH, SprmGroup::TABLE});
    return properties;
}

std::u16string_view DocText::GetText(const PieceTable::Piece& piece, int position) {
    constexpr int BLOCK_SIZE = 4096;
    constexpr char16_t NONBREAKING_HYPHEN_MARK = 0x1E;
    constexpr char16_t NONBREAKING_HYPHEN = 0x2011;
    // This wraps around for a position before the block, so the condition below checks that first.
    // A block never goes beyond its piece, hence a hit belongs to the same piece.
    const auto place = static_cast<size_t>(position - blockStart_);
    if (position >= blockStart_ && place < block_.size())
        return std::u16string_view(block_).substr(place);

    const int length = std::min(piece.end - position, BLOCK_SIZE);
    const std::vector<uint8_t> bytes = reader_.ReadMain(
        piece.GetOffset(position), static_cast<size_t>(length) * piece.GetUnitSize());
    blockStart_ = position;
    if (piece.compressed) {
        block_.resize(bytes.size());
        std::ranges::transform(bytes, block_.begin(), DecodeByte);
    } else {
        // Two bytes make a character; an odd one at the end is dropped.
        block_ = qro_base::ByteReader(bytes).ReadText(bytes.size() / 2);
    }
    // One character replaces one, which keeps positions and indexes in step.
    std::ranges::replace(block_, NONBREAKING_HYPHEN_MARK, NONBREAKING_HYPHEN);
    return block_;
}

}  // namespace qro_write_filter
