/*
 * Converts a list level between its record and its fields, and turns its text into a pattern with
 * placeholders. The two property lists are kept as raw bytes, and their sizes exist only in the
 * file.
 */
#include "write/filter/doc/records/LVL.h"

#include <span>

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"

namespace qro_write_filter {

namespace {

std::vector<uint8_t> ReadList(qro_base::ByteReader& in, size_t size) {
    const std::span<const uint8_t> list = in.ReadBytes(size);
    return {list.begin(), list.end()};
}

// A list that was cut would end in the middle of a modifier.
std::span<const uint8_t> LimitList(const std::vector<uint8_t>& list) {
    return list.size() <= LVL::MAX_PROPERTIES ? std::span(list) : std::span<const uint8_t>();
}

}  // namespace

std::u16string LVL::GetLevelText(int level) const {
    std::u16string text;
    const auto appendNumber = [&](int number) {
        text += u'%';
        text += static_cast<char16_t>(u'1' + number);
    };
    for (const char16_t unit : xst.text) {
        // Units 0 to 8 are level numbers and not characters, so unit 0 becomes %1.
        if (unit < rgbxchNums.size()) {
            appendNumber(unit);
            continue;
        }
        // Only a full stop at the very start gets the number: for level 1, a full stop and unit 1
        // become %2.%2.
        if (unit == u'.' && text.empty())
            appendNumber(level);
        text += unit;
    }
    return text;
}

void LVL::Read(qro_base::ByteReader& in) {
    uint8_t cbGrpprlChpx = 0;
    uint8_t cbGrpprlPapx = 0;
    in.Read(iStartAt, nfc, flags, rgbxchNums, ixchFollow, dxaIndentSav);
    in.Skip(4);
    in.Read(cbGrpprlChpx, cbGrpprlPapx, ilvlRestartLim, grfhic);
    // The lists stand in the opposite order to their sizes.
    grpprlPapx = ReadList(in, cbGrpprlPapx);
    grpprlChpx = ReadList(in, cbGrpprlChpx);
    in.Read(xst);
}

void LVL::Write(qro_base::ByteWriter& out) const {
    // Both lists are limited first, so that the size bytes agree with what is written.
    const std::span<const uint8_t> papx = LimitList(grpprlPapx);
    const std::span<const uint8_t> chpx = LimitList(grpprlChpx);
    out.Write(iStartAt, nfc, flags, rgbxchNums, ixchFollow, dxaIndentSav);
    out.WriteZeros(4);
    out.WriteUInt8(static_cast<uint8_t>(chpx.size()));
    out.WriteUInt8(static_cast<uint8_t>(papx.size()));
    out.Write(ilvlRestartLim, grfhic);
    out.WriteBytes(papx);
    out.WriteBytes(chpx);
    out.Write(xst);
}

}  // namespace qro_write_filter
