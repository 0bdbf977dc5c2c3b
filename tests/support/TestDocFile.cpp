/*
 * Turns text and properties, collected by chained calls, into the streams of a binary Word file
 * and packs them into a compound file. Added text records where its bytes start, where its run
 * ends and how many characters its part gains. The main stream then gets room for the FIB, the
 * text, and a page each of run and paragraph properties, while the tables go to a second stream.
 * Byte offsets include FIB::SIZE, whereas positions count characters.
 */
#include "support/TestDocFile.h"

#include "base/io/ByteWriter.h"
#include "support/TestCompoundFile.h"

namespace test_support {

using qro_base::ByteWriter;
using qro_write_filter::FIB;

namespace {

constexpr size_t PAGE_SIZE = 512;

std::string ToString(std::span<const uint8_t> bytes) {
    return {bytes.begin(), bytes.end()};
}

}  // namespace

TestDocFile& TestDocFile::AddRun(std::u16string_view text, Bytes properties) {
    ByteWriter out;
    out.WriteText(text);
    return AddPiece(out.TakeBytes(), static_cast<int>(text.size()), false, std::move(properties));
}

TestDocFile& TestDocFile::AddBytes(std::string_view text, Bytes properties) {
    return AddPiece({text.begin(), text.end()}, static_cast<int>(text.size()), true,
                    std::move(properties));
}

TestDocFile& TestDocFile::AddPiece(const Bytes& text, int length, bool compressed,
                                   Bytes properties) {
    // The piece takes its offset before the text is appended, the run takes its end afterwards;
    // swapping these lines would shift both.
    pieces_.push_back({FIB::SIZE + text_.size(), length, compressed, 0});
    text_.insert(text_.end(), text.begin(), text.end());
    runs_.push_back({FIB::SIZE + text_.size(), std::move(properties)});
    lengths_[part_] += static_cast<uint32_t>(length);
    return *this;
}

TestDocFile& TestDocFile::EndParagraph(const Bytes& properties) {
    // Only the end is kept, since a paragraph starts where the one before it ended.
    paragraphs_.push_back({FIB::SIZE + text_.size(), properties});
    return *this;
}

int TestDocFile::GetPosition() const {
    int position = 0;
    for (const Piece& piece : pieces_)
        position += piece.length;
    return position;
}

TestDocFile::Bytes TestDocFile::MakePieceTable() const {
    constexpr uint32_t COMPRESSED = 0x40000000;
    ByteWriter out;
    for (const Bytes& list : modifiers_) {
        out.WriteUInt8(1);
        out.WriteUInt16(static_cast<uint16_t>(list.size()));
        out.WriteBytes(list);
    }
    out.WriteUInt8(2);
    // For n pieces there are n + 1 positions of 4 bytes and n descriptors of 8. Two pieces take 12
    // + 16 = 28 bytes, which is 4 + 12 * 2.
    out.WriteUInt32(static_cast<uint32_t>(4 + 12 * pieces_.size()));
    int position = 0;
    out.WriteInt32(position);
    for (const Piece& piece : pieces_)
        out.WriteInt32(position += piece.length);
    for (const Piece& piece : pieces_) {
        const auto offset = static_cast<uint32_t>(piece.offset);
        out.WriteUInt16(0);
        // The offset of 8-bit text is stored doubled beside the flag: 3000 becomes COMPRESSED |
        // 6000.
        out.WriteUInt32(piece.compressed ? COMPRESSED | offset * 2 : offset);
        out.WriteUInt16(piece.prm);
    }
    return out.TakeBytes();
}

// Properties stand at the end of the page, and the page tells where by the pair of bytes.
TestDocFile::Bytes TestDocFile::MakePage(const std::vector<Entry>& entries, bool paragraphs) {
    ByteWriter out;
    out.WriteUInt32(FIB::SIZE);
    for (const Entry& entry : entries)
        out.WriteUInt32(static_cast<uint32_t>(entry.end));
    Bytes page = out.TakeBytes();
    const size_t places = page.size();
    page.resize(PAGE_SIZE);
    // Records are stacked downwards from here, as the last byte holds the number of entries. They
    // must stay above the offsets and places at the head of the page.
    size_t start = PAGE_SIZE - 2;
    for (size_t i = 0; i < entries.size(); ++i) {
        Bytes record = entries[i].properties;
        // The place stays 0, which stands for no properties.
        if (record.empty())
            continue;
        if (!paragraphs) {
            // A run's record begins with its size in bytes. A paragraph's counts in pairs: 4 bytes
            // get 0 and 2 in front, while 5 bytes get 3, which covers the count byte as well.
            record.insert(record.begin(), static_cast<uint8_t>(record.size()));
        } else if (record.size() % 2 == 0) {
            record.insert(record.begin(), {0, static_cast<uint8_t>(record.size() / 2)});
        } else {
            record.insert(record.begin(), static_cast<uint8_t>((record.size() + 1) / 2));
        }
        // Rounds down to an even offset, because the place is stored halved to fit a byte. A
        // record of 4 bytes starts at 506 and is named by 253.
        start = (start - record.size()) / 2 * 2;
        std::copy(record.begin(), record.end(), page.begin() + static_cast<ptrdiff_t>(start));
        page.at(places + i * (paragraphs ? 13 : 1)) = static_cast<uint8_t>(start / 2);
    }
    page.back() = static_cast<uint8_t>(entries.size());
    return page;
}

std::map<std::string, std::string> TestDocFile::MakeStreams() const {
    ByteWriter main;
    main.WriteZeros(FIB::SIZE);
    main.WriteBytes(text_);
    // Fills up the last page of text: 700 bytes get 324 zeros, 512 get none. The page numbers
    // below count on FIB::SIZE being whole pages too.
    main.WriteZeros((PAGE_SIZE - text_.size() % PAGE_SIZE) % PAGE_SIZE);
    const auto firstPage = static_cast<uint32_t>(main.GetPosition() / PAGE_SIZE);
    main.WriteBytes(MakePage(runs_, false));
    main.WriteBytes(MakePage(paragraphs_, true));

    auto tables = tables_;
    tables[FIB::CLX] = MakePieceTable();
    uint32_t page = firstPage;
    // The order must match the two pages written above, because the page number just counts on.
    // Each table has a single range that spans all the text.
    for (const FIB::PAIR pair : {FIB::PLCF_BTE_CHPX, FIB::PLCF_BTE_PAPX}) {
        ByteWriter pages;
        pages.WriteUInt32(FIB::SIZE);
        pages.WriteUInt32(static_cast<uint32_t>(FIB::SIZE + text_.size()));
        pages.WriteUInt32(page++);
        tables[pair] = pages.TakeBytes();
    }

    FIB fib;
    fib.SetDefaultInfo();
    for (const auto& [part, length] : lengths_)
        fib.SetTextLength(part, length);
    ByteWriter table;
    for (const auto& [pair, bytes] : tables) {
        // The pair takes the position before the bytes are written, so it names their start.
        fib.SetPair(pair, {static_cast<uint32_t>(table.GetPosition()),
                           static_cast<uint32_t>(bytes.size())});
        table.WriteBytes(bytes);
    }
    ByteWriter information;
    fib.Write(information);
    // The written FIB replaces as many bytes at the head of the main stream, so the offsets behind
    // it stay valid.
    return {{"WordDocument", ToString(information.GetBytes()) +
                                 ToString(main.GetBytes().subspan(information.GetPosition()))},
            {"1Table", ToString(table.GetBytes())}};
}

std::string TestDocFile::Make() const {
    return TestCompoundFile::Make(MakeStreams());
}

}  // namespace test_support
