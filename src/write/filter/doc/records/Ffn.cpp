/*
 * Reads and writes one font of the font table and converts it to and from the FontInfo of the
 * program. A record is a size byte, 39 fixed bytes and two names that end in zeros, the second
 * found by its index in UTF-16 units. Write cuts the names to what the size byte can express. The
 * conversions translate family names to codes and back and settle an unknown pitch.
 */
#include "write/filter/doc/records/Ffn.h"

#include <string_view>

#include "base/characters/Utf8.h"
#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"
#include "fonts/FontInfo.h"
#include "fonts/Panose.h"
#include "fonts/Sig.h"

namespace qro_write_filter {

namespace {

// The record without its size and its names.
constexpr size_t FIXED_SIZE = 39;
// In UTF-16 units, without the zero.
constexpr size_t MAX_NAME = 64;
// Both names with the zeros behind them.
constexpr size_t MAX_UNITS = (UINT8_MAX - FIXED_SIZE) / 2;

struct Family {
    uint8_t ff;
    std::string_view name;
    std::string_view genericName;
};

// Documents call the families by either name.
constexpr Family FAMILIES[] = {
    {1, "roman", "Serif"},    {2, "swiss", "Sans-serif"},   {3, "modern", "Monospace"},
    {4, "script", "Cursive"}, {5, "decorative", "Fantasy"},
};

// Takes all the units from the reader before it cuts the text at the first zero, so that the next
// name starts at the right place.
std::u16string ReadName(qro_base::ByteReader& in, size_t units) {
    const std::u16string text = in.ReadText(units);
    return text.substr(0, std::min(text.find(u'\0'), MAX_NAME));
}

// Half a surrogate pair would be no text.
std::u16string_view CutName(std::u16string_view name) {
    if (name.size() <= MAX_NAME)
        return name;
    // When the 64th unit is the first half of a pair, the name ends after 63 units.
    const bool splitsPair = (name[MAX_NAME - 1] & 0xFC00) == 0xD800;
    return name.substr(0, splitsPair ? MAX_NAME - 1 : MAX_NAME);
}

// Programs that don't know the pitch of a missing font take one as on typewriters for it.
uint8_t GetPitch(const qro_common::FontInfo& info) {
    using qro_common::FontInfo;
    using qro_common::Panose;
    constexpr uint8_t LATIN_TEXT = 2;
    constexpr uint8_t MONOSPACED = 9;
    if (info.pitch != FontInfo::PITCH_DEFAULT)
        return info.pitch;
    // The proportion digit means monospaced only in fonts for Latin text, so both digits must
    // match.
    const bool isFixed = info.familyName == "modern" || info.familyName == "Monospace" ||
                         (info.panose && info.panose->digits[Panose::FAMILY_KIND] == LATIN_TEXT &&
                          info.panose->digits[Panose::PROPORTION] == MONOSPACED);
    return isFixed ? FontInfo::PITCH_FIXED : FontInfo::PITCH_VARIABLE;
}

}  // namespace

bool Ffn::Read(qro_base::ByteReader& in) {
    const size_t size = in.ReadUInt8();
    // The record gets its own reader: whatever its contents, the outer one moves on by the stated
    // size.
    qro_base::ByteReader record = in.ReadPart(size);
    uint8_t ixchSzAlt = 0;
    record.Read(flags, wWeight, chs, ixchSzAlt, panose, fsUsb, fsCsb);
    if (size <= FIXED_SIZE || !record.IsIntact())
        return false;

    const size_t units = record.GetLeft() / 2;
    // An alternative name that starts behind the record isn't one.
    const size_t nameUnits = ixchSzAlt > 0 && ixchSzAlt < units ? ixchSzAlt : units;
    name = ReadName(record, nameUnits);
    alternativeName = ReadName(record, units - nameUnits);
    return true;
}

void Ffn::Write(qro_base::ByteWriter& out) const {
    const std::u16string_view cutName = CutName(name);
    // MAX_UNITS is 108, so next to a name of 64 units an alternative of 42 still fits, which makes
    // the size exactly 255.
    const bool fits = cutName.size() + alternativeName.size() + 2 <= MAX_UNITS;
    const std::u16string_view cutAlternative = fits ? alternativeName : std::u16string_view();
    const size_t units = cutName.size() + cutAlternative.size() + 2;

    out.WriteUInt8(static_cast<uint8_t>(FIXED_SIZE + 2 * units));
    out.Write(flags, wWeight, chs);
    // The index skips the name and its zero: 6 behind a name of 5 units. Without an alternative it
    // is 0, though the second zero is still written and counted.
    out.WriteUInt8(static_cast<uint8_t>(cutAlternative.empty() ? 0 : cutName.size() + 1));
    out.Write(panose, fsUsb, fsCsb);
    out.WriteText(cutName);
    out.WriteZeros(2);
    out.WriteText(cutAlternative);
    out.WriteZeros(2);
}

Ffn Ffn::FromFontInfo(const qro_common::FontInfo& info, const std::string& name) {
    Ffn ffn;
    ffn.name = qro_base::ToUtf16(name);
    if (info.alternativeName)
        ffn.alternativeName = qro_base::ToUtf16(*info.alternativeName);
    PRQ.Set(ffn.flags, GetPitch(info));
    TRUE_TYPE.Set(ffn.flags, 1);
    // A family that matches neither name leaves the code at 0.
    for (const Family& family : FAMILIES) {
        if (info.familyName == family.name || info.familyName == family.genericName)
            FF.Set(ffn.flags, family.ff);
    }
    ffn.wWeight = 400;
    ffn.chs = info.characterSet;
    if (info.panose)
        ffn.panose = info.panose->digits;
    if (info.signature) {
        ffn.fsUsb = info.signature->usb;
        ffn.fsCsb = info.signature->csb;
    }
    return ffn;
}

std::unique_ptr<qro_common::FontInfo> Ffn::MakeFontInfo() const {
    auto info = std::make_unique<qro_common::FontInfo>();
    info->name = qro_base::ToUtf8(name);
    if (!alternativeName.empty())
        info->alternativeName = qro_base::ToUtf8(alternativeName);
    // Only the first of the two names comes back: a font given as "Serif" returns as "roman". A
    // code without an entry sets no family.
    for (const Family& family : FAMILIES) {
        if (family.ff == FF.Get(flags))
            info->familyName = family.name;
    }
    info->weight = wWeight;
    info->pitch = static_cast<uint8_t>(PRQ.Get(flags));
    info->characterSet = chs;
    info->notTrueType = !TRUE_TYPE.Get(flags);
    info->panose = std::make_unique<qro_common::Panose>(panose);
    info->signature = std::make_unique<qro_common::Sig>(fsUsb, fsCsb);
    return info;
}

}  // namespace qro_write_filter
