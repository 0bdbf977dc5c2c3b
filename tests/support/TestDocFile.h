#pragma once

#include <cstddef>
#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "write/filter/doc/FIB.h"

namespace test_support {

// Builds a small DOC file: some 100 runs and 25 paragraphs fit.
class TestDocFile {
public:
    using Bytes = std::vector<uint8_t>;

    // Text with a list of character properties, which may be empty. Each run is a piece of its own.
    // 8-bit characters have the codes of the file.
    TestDocFile& AddRun(std::u16string_view text, Bytes properties = {});
    TestDocFile& AddBytes(std::string_view text, Bytes properties = {});
    // The text since the last call has these properties, which begin with a style.
    TestDocFile& EndParagraph(const Bytes& properties = {0, 0});
    // What follows belongs to another part of the text than the main text. They come in order.
    void BeginPart(qro_write_filter::FIB::TEXT part) { part_ = part; }

    // The changes of formats for the piece that was added last.
    void SetModifier(uint16_t prm) { pieces_.back().prm = prm; }
    // A list of such changes, to be named by its place.
    void AddModifiers(const Bytes& list) { modifiers_.push_back(list); }
    void SetTable(qro_write_filter::FIB::PAIR pair, Bytes table) { tables_[pair] = table; }

    // The characters so far.
    int GetPosition() const;
    // The streams of the file, for TestCompoundFile.
    std::map<std::string, std::string> MakeStreams() const;
    std::string Make() const;

private:
    struct Piece {
        size_t offset;
        int length;
        bool compressed;
        uint16_t prm;
    };
    // Properties of the bytes up to an offset.
    struct Entry {
        size_t end;
        Bytes properties;
    };

    TestDocFile& AddPiece(const Bytes& text, int length, bool compressed, Bytes properties);
    Bytes MakePieceTable() const;
    static Bytes MakePage(const std::vector<Entry>& entries, bool paragraphs);

    Bytes text_;
    std::vector<Piece> pieces_;
    std::vector<Entry> runs_;
    std::vector<Entry> paragraphs_;
    std::vector<Bytes> modifiers_;
    std::map<qro_write_filter::FIB::PAIR, Bytes> tables_;
    qro_write_filter::FIB::TEXT part_ = qro_write_filter::FIB::MAIN_TEXT;
    std::map<qro_write_filter::FIB::TEXT, uint32_t> lengths_;
};

}  // namespace test_support
