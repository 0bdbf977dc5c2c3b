/*
 * Turns the piece table of a Word file into stretches of text with a place in the main stream, and
 * into the format changes that belong to them. Read has to come first: it stores the lists of
 * modifiers, then the pieces, each cut to what the stream can hold. Find searches the pieces by
 * position, which works because they are kept in ascending order and without empty ones.
 * GetModifiers expands the prm of a piece to a stored list or to a single property.
 */
#include "write/filter/doc/read/PieceTable.h"

#include <algorithm>

#include "base/io/ByteReader.h"
#include "write/filter/doc/Sprm.h"
#include "write/filter/doc/records/BitField.h"
#include "write/filter/doc/records/PcdWithPrm.h"

namespace qro_write_filter {

namespace {

constexpr uint8_t MODIFIER_LIST = 1;  // what the next part of the table is

// Properties that fit into a piece, with the number that stands for each.
struct ShortSprm {
    uint8_t isprm;
    Sprm sprm;
};

// GetModifiers writes one byte of value behind the sprm, so only properties with an operand of one
// byte can stand here. The search is linear and needs no order.
constexpr ShortSprm SHORT_SPRMS[] = {
    {0x00, sprmCLbcCRJ},
    {0x04, sprmPIncLvl},
    {0x05, sprmPJc80},
    {0x07, sprmPFKeep},
    {0x08, sprmPFKeepFollow},
    {0x09, sprmPFPageBreakBefore},
    {0x0C, sprmPIlvl},
    {0x0D, sprmPFMirrorIndents},
    {0x0E, sprmPFNoLineNumb},
    {0x0F, sprmPTtwo},
    {0x18, sprmPFInTable},
    {0x19, sprmPFTtp},
    {0x1D, sprmPPc},
    {0x25, sprmPWr},
    {0x2C, sprmPFNoAutoHyph},
    {0x32, sprmPFLocked},
    {0x33, sprmPFWidowControl},
    {0x35, sprmPFKinsoku},
    {0x36, sprmPFWordWrap},
    {0x37, sprmPFOverflowPunct},
    {0x38, sprmPFTopLinePunct},
    {0x39, sprmPFAutoSpaceDE},
    {0x3A, sprmPFAutoSpaceDN},
    {0x41, sprmCFRMarkDel},
    {0x42, sprmCFRMarkIns},
    {0x43, sprmCFFldVanish},
    {0x47, sprmCFData},
    {0x4B, sprmCFOle2},
    {0x4D, sprmCHighlight},
    {0x4E, sprmCFEmboss},
    {0x4F, sprmCSfxText},
    {0x50, sprmCFWebHidden},
    {0x51, sprmCFSpecVanish},
    {0x53, sprmCPlain},
    {0x55, sprmCFBold},
    {0x56, sprmCFItalic},
    {0x57, sprmCFStrike},
    {0x58, sprmCFOutline},
    {0x59, sprmCFShadow},
    {0x5A, sprmCFSmallCaps},
    {0x5B, sprmCFCaps},
    {0x5C, sprmCFVanish},
    {0x5E, sprmCKul},
    {0x62, sprmCIco},
    {0x68, sprmCIss},
    {0x73, sprmCFDStrike},
    {0x74, sprmCFImprint},
    {0x75, sprmCFSpec},
    {0x76, sprmCFObj},
    {0x78, sprmPOutLvl},
    {0x7B, sprmCFSdtVanish},
    {0x7C, sprmCNeedFontFixup},
    {0x7E, sprmPFNumRMIns},
};

}  // namespace

bool PieceTable::Read(std::span<const uint8_t> clx, uint64_t streamSize) {
    constexpr size_t POSITION_SIZE = 4;
    qro_base::ByteReader in(clx);
    while (in.ReadUInt8() == MODIFIER_LIST) {
        const auto list = in.ReadBytes(in.ReadUInt16());
        // Empty lists are kept, too, since a piece names its list by its index.
        modifiers_.emplace_back(list.begin(), list.end());
    }
    in.ReadUInt32();  // the size of the rest, which the whole table tells, too
    if (in.GetLeft() < POSITION_SIZE)
        return false;
    // There is one position more than records: if a record has 8 bytes, 28 bytes left give (28 -
    // 4) / 12 = 2 pieces and 3 positions.
    const size_t count = (in.GetLeft() - POSITION_SIZE) / (POSITION_SIZE + PcdWithPrm::SIZE);
    qro_base::ByteReader positions = in.ReadPart((count + 1) * POSITION_SIZE);

    bool isWhole = count > 0;
    // No byte holds more than a character: pieces that lie above each other have an end.
    uint64_t charactersLeft = streamSize;
    int start = positions.ReadInt32();
    for (size_t i = 0; i < count; i++) {
        const int end = positions.ReadInt32();
        PcdWithPrm record;
        record.Read(in);
        if (start < 0 || end < start || (!pieces_.empty() && start < pieces_.back().end))
            return false;
        record.SetTextRange(end - start);

        Piece piece = {start, end, record.start, record.IsCompressed(), record.prm};
        // A start behind the stream's end gives 0 here instead of wrapping around. With 1000
        // bytes, a start of 990 and 16-bit characters, 10 / 2 = 5 characters remain of a piece of
        // 20, and the table isn't whole.
        const uint64_t bytesThere = streamSize - std::min(record.start, streamSize);
        const uint64_t length = std::min(
            {static_cast<uint64_t>(end - start), bytesThere / piece.GetUnitSize(), charactersLeft});
        piece.end = start + static_cast<int>(length);
        isWhole &= piece.end == end;
        charactersLeft -= length;
        if (length > 0)
            pieces_.push_back(piece);
        // The end from the table, not the cut one: later pieces keep their positions, and a gap
        // shows what is lost.
        start = end;
    }
    return isWhole;
}

const PieceTable::Piece* PieceTable::Find(int position) const {
    // Takes the first piece that ends behind the position. With pieces 0 to 5 and 8 to 12,
    // position 5 gives the second, so callers must compare with its start.
    const auto found = std::ranges::upper_bound(pieces_, position, {}, &Piece::end);
    return found != pieces_.end() ? &*found : nullptr;
}

std::vector<uint8_t> PieceTable::GetModifiers(uint16_t prm) const {
    constexpr BitField IS_LIST = {0, 1};
    constexpr BitField LIST = {1, 15};
    constexpr BitField ISPRM = {1, 7};
    constexpr BitField VALUE = {8, 8};
    if (IS_LIST.Get(prm)) {
        const size_t list = LIST.Get(prm);
        return list < modifiers_.size() ? modifiers_[list] : std::vector<uint8_t>();
    }
    const auto* found = std::ranges::find(SHORT_SPRMS, ISPRM.Get(prm), &ShortSprm::isprm);
    // A prm of 0 changes nothing, but would match the entry 0x00 of the table.
    if (prm == 0 || found == std::end(SHORT_SPRMS))
        return {};
    // The sprm goes low byte first, as in a stored list. A prm of 0x01AA has bit 0 clear, 0x55 in
    // the next seven bits and 1 above: sprmCFBold with the value 1.
    return {static_cast<uint8_t>(found->sprm), static_cast<uint8_t>(found->sprm >> 8),
            static_cast<uint8_t>(VALUE.Get(prm))};
}

}  // namespace qro_write_filter
