#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

namespace qro_write_filter {

// Where in the main stream the characters of the text stand. Their positions count through all
// parts of the text, in the order of FIB::TEXT.
class PieceTable {
public:
    struct Piece {
        // Positions; the end is the one behind the last character.
        int start = 0;
        int end = 0;
        uint64_t offset = 0;  // of the first character
        bool compressed = false;
        // Changes to the formats of all its characters, as a list or its short form.
        uint16_t prm = 0;

        uint64_t GetOffset(int position) const {
            return offset + static_cast<uint64_t>(position - start) * GetUnitSize();
        }
        // 8-bit characters instead of UTF-16.
        size_t GetUnitSize() const { return compressed ? 1 : 2; }
    };

    // Takes the pieces whose characters are in a stream of this size. False when the table is
    // damaged or the stream lacks some of the text; what there is can be read all the same.
    bool Read(std::span<const uint8_t> clx, uint64_t streamSize);

    // In the order of their positions; there may be gaps between them.
    const std::vector<Piece>& GetPieces() const { return pieces_; }
    // The piece with the character at this position or, in a gap, the next piece. Null behind the
    // text.
    const Piece* Find(int position) const;
    // The changes to formats that a piece names, one after another.
    std::vector<uint8_t> GetModifiers(uint16_t prm) const;

private:
    std::vector<Piece> pieces_;
    std::vector<std::vector<uint8_t>> modifiers_;
};

}  // namespace qro_write_filter
