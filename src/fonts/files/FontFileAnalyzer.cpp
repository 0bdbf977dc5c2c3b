/*
 * Opens one face of a font file with FreeType and turns its tables into the records that describe
 * a font. Open must succeed first; the face and the table pointers taken from it last until Close
 * or the next Open. Analyze makes a new FontInfo from names and tables, and AnalyzeData adds
 * character widths and kerning to one. Widths and default fonts share VisitCharacters, the walk
 * over the characters that the face maps to glyphs. Without an open face, Analyze returns null and
 * AnalyzeData changes nothing.
 */
#include "fonts/files/FontFileAnalyzer.h"

#include <algorithm>
#include <array>
#include <limits>
#include <set>

#include FT_ADVANCES_H
#include FT_SFNT_NAMES_H

#include "base/io/FileInputStream.h"
#include "fonts/DefaultFontInfo.h"
#include "fonts/FontInfo.h"
#include "fonts/FontUtils.h"
#include "fonts/Panose.h"
#include "fonts/Sig.h"
#include "fonts/files/FontSettings.h"
#include "fonts/metrics/CharMetricsInfo.h"
#include "fonts/metrics/FontMetrics.h"
#include "fonts/metrics/KerningInfo.h"

namespace qro_common {

namespace {

constexpr int FAMILY_NAME = 1;
constexpr int ENGLISH_US = 0x0409;
// Stands in when the head table is missing or gives 0, so that unitsPerEm is never 0.
constexpr unsigned short DEFAULT_UNITS_PER_EM = 1024;

// Platforms of the name table.
enum NamePlatform { UNICODE = 0, MACINTOSH = 1, ISO = 2, WINDOWS = 3 };

// Printable ASCII, the characters whose kerning is kept.
constexpr int FIRST_KERNED = 32;
constexpr int LAST_KERNED = 126;

// Null when the face lacks the table. The table belongs to the face, so the pointer must not be
// used after FT_Done_Face.
template <typename Table>
const Table* GetTable(FT_Face face, FT_Sfnt_Tag tag) {
    return static_cast<const Table*>(FT_Get_Sfnt_Table(face, tag));
}

std::u16string DecodeUtf16(const FT_SfntName& record) {
    constexpr size_t MAX_UNITS = 1023;
    std::u16string text;
    // The name table stores the high byte first: 0x00 0x41 is "A". An odd last byte is ignored.
    for (FT_UInt i = 0; i + 1 < record.string_len && text.size() < MAX_UNITS; i += 2) {
        const auto unit = static_cast<char16_t>(record.string[i] << 8 | record.string[i + 1]);
        if (unit == 0)
            break;
        text += unit;
    }
    return text;
}

std::u16string DecodeMacRoman(const FT_SfntName& record) {
    std::u16string text;
    for (FT_UInt i = 0; i < record.string_len && record.string[i] != 0; ++i)
        text += FontUtils::MacRomanEnc[record.string[i]];
    return text;
}

bool IsAscii(const FT_SfntName& record) {
    // The record's string has no terminating zero, so its length sets the end. An empty string
    // passes.
    return std::all_of(record.string, record.string + record.string_len,
                       [](FT_Byte byte) { return byte != 0 && byte < 0x80; });
}

bool HasCjkCoverage(const Sig& signature) {
    static constexpr int CJK_SUBSETS[] = {28, 49, 50, 52, 54, 55, 56, 59, 61};
    // Covers bits 17 to 21 of the first code page word. One of these bits or one of the subsets
    // above is enough. The 1 that MakeSig puts in for an empty word sets none of the bits tested
    // here.
    static constexpr uint32_t CJK_CODE_PAGES = 0x1F << 17;
    return (signature.csb[0] & CJK_CODE_PAGES) != 0 ||
           std::any_of(std::begin(CJK_SUBSETS), std::end(CJK_SUBSETS),
                       [&](int subset) { return signature.HasUnicodeSubset(subset); });
}

unsigned char GetPitch(FT_Face face) {
    // The post table decides when there is one; PCLT is asked only without it.
    if (const auto* post = GetTable<TT_Postscript>(face, FT_SFNT_POST))
        return post->isFixedPitch != 0 ? FontInfo::PITCH_FIXED : FontInfo::PITCH_VARIABLE;
    if (const auto* pclt = GetTable<TT_PCLT>(face, FT_SFNT_PCLT))
        return pclt->Pitch != 0 ? FontInfo::PITCH_FIXED : FontInfo::PITCH_VARIABLE;
    return FontInfo::PITCH_DEFAULT;
}

// English first, then the language of the user interface, then any.
std::optional<std::string> ChooseName(const std::map<int, std::string>& names, int uiLangCode) {
    for (const int language : {ENGLISH_US, uiLangCode}) {
        const auto name = names.find(language);
        if (name != names.end() && !name->second.empty())
            return name->second;
    }
    // The map is ordered by language, so the lowest language number with a name that isn't empty
    // wins.
    for (const auto& [language, name] : names) {
        if (!name.empty())
            return name;
    }
    return std::nullopt;
}

}  // namespace

// Cut to 16 bits, the width of the language ids in the name records.
FontFileAnalyzer::FontFileAnalyzer() : uiLangCode_(static_cast<unsigned short>(getUILangCode())) {
    if (FT_Init_FreeType(&library_) != 0)
        library_ = nullptr;
}

FontFileAnalyzer::~FontFileAnalyzer() {
    // The face goes first, because FT_Done_FreeType also destroys the faces of the library, and
    // FT_Done_Face would then get a dead one.
    Close();
    if (library_)
        FT_Done_FreeType(library_);
}

bool FontFileAnalyzer::Open(const char* path, int faceIndex) {
    // Done before anything can fail, so that a failed Open doesn't leave the previous face in use.
    Close();
    if (!library_)
        return false;
    const unsigned long size = qro_base::FileInputStream(path, false).Available();
    // A size beyond the range of int is kept as the largest int, not as a negative number.
    fileSize_ = static_cast<int>(std::min<unsigned long>(size, std::numeric_limits<int>::max()));
    if (FT_New_Face(library_, path, faceIndex, &face_) != 0) {
        face_ = nullptr;
        return false;
    }
    // Set before the OS/2 check and kept by Close, so the number of faces is known even when this
    // face is turned down.
    faceCount_ = static_cast<int>(face_->num_faces);
    os2_ = GetTable<TT_OS2>(face_, FT_SFNT_OS2);
    // Analyze uses the signature without a null check, and MakeSig can make one only from an OS/2
    // table.
    if (!os2_)
        Close();
    return face_ != nullptr;
}

void FontFileAnalyzer::Close() {
    if (face_)
        FT_Done_Face(face_);
    face_ = nullptr;
    os2_ = nullptr;
}

// The caller owns the result. The name is chosen after the localised names are read, since it is
// picked from them.
FontInfo* FontFileAnalyzer::Analyze() {
    if (!face_)
        return nullptr;
    auto description = std::make_unique<FontInfo>();
    description->fileSize = fileSize_;
    if (face_->style_name)
        description->styleName = face_->style_name;
    if (face_->family_name)
        description->familyName = face_->family_name;
    description->verticalMetrics = FT_Get_Sfnt_Table(face_, FT_SFNT_VHEA) != nullptr;
    description->pitch = GetPitch(face_);
    description->panose.reset(MakePanose(os2_));
    description->signature.reset(MakeSig(os2_));
    description->cjk = HasCjkCoverage(*description->signature);
    ReadLocalisedNames(description->localisedNames);
    description->name = ChooseName(description->localisedNames, uiLangCode_);
    description->metrics.reset(MakeFontMetrics(os2_));
    return description.release();
}

void FontFileAnalyzer::ReadLocalisedNames(std::map<int, std::string>& names) const {
    // Old Macintosh encodings aren't decoded. An ASCII name in one of them stands until a record
    // gives the same language's name in Unicode.
    std::set<int> provisional;
    for (FT_UInt i = 0; i < FT_Get_Sfnt_Name_Count(face_); ++i) {
        FT_SfntName record;
        if (FT_Get_Sfnt_Name(face_, i, &record) != 0 || record.name_id != FAMILY_NAME)
            continue;
        if (names.contains(record.language_id) && !provisional.contains(record.language_id))
            continue;

        int language = record.language_id;
        std::string name;
        bool decoded = true;
        if (record.platform_id == UNICODE || record.platform_id == WINDOWS) {
            name = ConvertU2ToUtf8(DecodeUtf16(record));
            if (record.platform_id == UNICODE && record.encoding_id == 3)
                language = FontUtils::GetWinLangFromMac(record.language_id);
        } else if (record.platform_id == MACINTOSH || record.platform_id == ISO) {
            if (record.platform_id == MACINTOSH)
                language = FontUtils::GetWinLangFromMac(record.language_id);
            // Encoding 0 is Roman for Macintosh and ASCII for ISO. Mac Roman agrees with ASCII
            // below 0x80, so one decoder serves both.
            decoded = record.encoding_id == 0;
            if (decoded)
                name = ConvertU2ToUtf8(DecodeMacRoman(record));
            else if (record.encoding_id != 3 && IsAscii(record))
                name.assign(reinterpret_cast<const char*>(record.string), record.string_len);
            else
                continue;
        } else {
            continue;
        }

        // The first decoded name of a language stays, as emplace doesn't overwrite. A provisional
        // one is replaced once: erase takes its mark away, and later names then find a settled
        // entry.
        if (decoded && provisional.erase(language) != 0)
            names[language] = name;
        else if (names.emplace(language, name).second && !decoded)
            provisional.insert(language);
    }
}

FontMetrics* FontFileAnalyzer::MakeFontMetrics(const TT_OS2* os2) {
    if (!face_ || !os2)
        return nullptr;
    auto metrics = std::make_unique<FontMetrics>();
    const auto* head = GetTable<TT_Header>(face_, FT_SFNT_HEAD);
    const auto* hhea = GetTable<TT_HoriHeader>(face_, FT_SFNT_HHEA);
    metrics->unitsPerEm =
        head && head->Units_Per_EM != 0 ? head->Units_Per_EM : DEFAULT_UNITS_PER_EM;
    // The hhea values are preferred, and the typographic ones of OS/2 fill in when head or hhea is
    // missing. All are signed, and the descent is usually negative.
    if (head && hhea) {
        metrics->ascent = hhea->Ascender;
        metrics->descent = hhea->Descender;
        metrics->lineGap = hhea->Line_Gap;
    } else {
        metrics->ascent = os2->sTypoAscender;
        metrics->descent = os2->sTypoDescender;
        metrics->lineGap = os2->sTypoLineGap;
    }
    return metrics.release();
}

Panose* FontFileAnalyzer::MakePanose(const TT_OS2* os2) {
    if (!os2)
        return nullptr;
    auto panose = std::make_unique<Panose>();
    // Copies the ten bytes of the table, so digits must have room for ten.
    std::copy(std::begin(os2->panose), std::end(os2->panose), panose->digits.begin());
    return panose.release();
}

Sig* FontFileAnalyzer::MakeSig(const TT_OS2* os2) {
    if (!os2)
        return nullptr;
    // A word of 0 becomes 1, so no word of a signature is 0. A second subset word of 0 therefore
    // reads as subset 32. The cast is needed because FT_ULong can have 64 bits.
    const auto word = [](FT_ULong value) {
        return value != 0 ? static_cast<uint32_t>(value) : uint32_t{1};
    };
    return new Sig({word(os2->ulUnicodeRange1), word(os2->ulUnicodeRange2),
                    word(os2->ulUnicodeRange3), word(os2->ulUnicodeRange4)},
                   {word(os2->ulCodePageRange1), word(os2->ulCodePageRange2)});
}

// The face that the description was made from must still be open. The order counts: the walk for
// the widths selects a charmap, and the kerning looks up its characters in the one that is
// selected.
void FontFileAnalyzer::AnalyzeData(FontInfo& description) {
    AnalyzeCharMetricsInfo(description);
    AnalyzeKerningInfo(description);
}

// Visits the characters of the Unicode charmap or, when that is missing or empty, of the symbol
// charmap, never of both. False means that nothing was visited.
template <typename Visitor>
bool FontFileAnalyzer::VisitCharacters(Visitor visit) {
    if (!face_)
        return false;
    for (const FT_Encoding encoding : {FT_ENCODING_UNICODE, FT_ENCODING_MS_SYMBOL}) {
        if (FT_Select_Charmap(face_, encoding) != 0)
            continue;
        FT_UInt glyph = 0;
        FT_ULong character = FT_Get_First_Char(face_, &glyph);
        if (glyph == 0)
            continue;
        // FreeType reports the end of the charmap with glyph 0, so the character number isn't
        // tested.
        for (; glyph != 0; character = FT_Get_Next_Char(face_, character, &glyph))
            visit(static_cast<unsigned int>(character), glyph);
        return true;
    }
    return false;
}

void FontFileAnalyzer::AnalyzeCharMetricsInfo(FontInfo& description) {
    auto metrics = std::make_unique<CharMetricsInfo>();
    const bool mapped = VisitCharacters([&](unsigned int character, FT_UInt glyph) {
        // Reads the advance alone: loading whole glyphs takes seconds for an East Asian font.
        FT_Fixed advance = 0;
        // With FT_LOAD_NO_SCALE the advance is a whole number of font units, not a 16.16 value. A
        // glyph whose advance can't be read gets no entry.
        if (FT_Get_Advance(face_, glyph, FT_LOAD_NO_SCALE, &advance) == 0)
            metrics->SetCharMetrics(character, CharMetrics(static_cast<unsigned short>(advance)));
    });
    if (mapped)
        description.characterMetrics = std::move(metrics);
}

void FontFileAnalyzer::AnalyzeKerningInfo(FontInfo& description) {
    if (!face_ || !FT_HAS_KERNING(face_))
        return;
    std::array<FT_UInt, LAST_KERNED - FIRST_KERNED + 1> glyphs;
    for (int i = 0; i < static_cast<int>(glyphs.size()); ++i) {
        glyphs[i] = FT_Get_Char_Index(face_, FIRST_KERNED + i);
        // One missing character of the 95 leaves the font without kerning, so the pairs below have
        // a glyph on both sides.
        if (glyphs[i] == 0)
            return;
    }
    // At one pixel for each font unit, kerning comes back in font units.
    if (FT_Set_Pixel_Sizes(face_, 0, face_->units_per_EM) != 0)
        return;
    auto kerning = std::make_unique<KerningInfo>();
    // Goes through 95 times 95, or 9025, ordered pairs, as "AV" and "VA" can differ.
    for (int left = 0; left < static_cast<int>(glyphs.size()); ++left) {
        for (int right = 0; right < static_cast<int>(glyphs.size()); ++right) {
            FT_Vector delta;
            // Unfitted kerning isn't rounded to whole pixels and comes in 64ths of a pixel. A pair
            // closer by 80 font units gives -5120, and the shift by 6 makes that -80. Pairs
            // without kerning aren't stored.
            if (FT_Get_Kerning(face_, glyphs[left], glyphs[right], FT_KERNING_UNFITTED, &delta) ==
                    0 &&
                delta.x != 0)
                kerning->Register(FIRST_KERNED + left, FIRST_KERNED + right,
                                  static_cast<short>(delta.x >> 6));
        }
    }
    if (kerning->GetSize() != 0)
        description.kerning = std::move(kerning);
}

void FontFileAnalyzer::ApplyDefaultFontInfo(int fontIndex, DefaultFontInfo& defaults) {
    if (fontIndex >= 0)
        VisitCharacters(
            [&](unsigned int character, FT_UInt) { defaults.SetFontIndex(character, fontIndex); });
}

// The result is in font units: 512 in a font of 1024 units per em is half an em. A failure gives
// 0, just like a glyph without width.
float FontFileAnalyzer::GetGlyphAdvance(unsigned short glyphIndex) {
    FT_Fixed advance = 0;
    if (!face_ || FT_Get_Advance(face_, glyphIndex, FT_LOAD_NO_SCALE, &advance) != 0)
        return 0.0f;
    return static_cast<float>(advance);
}

std::string FontFileAnalyzer::ConvertU2ToUtf8(std::u16string_view text) {
    std::string utf8;
    const auto append = [&](unsigned int byte) { utf8 += static_cast<char>(byte); };
    for (size_t i = 0; i < text.size(); ++i) {
        const unsigned int unit = text[i];
        // The 0 after the last unit is no low surrogate, so the pair test can't read past the end.
        const unsigned int next = i + 1 < text.size() ? text[i + 1] : 0;
        if (unit < 0x80) {
            append(unit);
        } else if (unit < 0x800) {
            // Two bytes hold up to 11 bits: U+00E9 becomes C3 A9.
            append(0xC0 | unit >> 6);
            append(0x80 | (unit & 0x3F));
        } else if ((unit & 0xFC00) == 0xD800 && (next & 0xFC00) == 0xDC00) {
            // Each half of the pair carries ten bits, counted from 0x10000. D83D DE00 gives 0xF600
            // plus 0x10000, so U+1F600, written as F0 9F 98 80.
            const unsigned int codePoint = 0x10000 + ((unit & 0x3FF) << 10 | (next & 0x3FF));
            append(0xF0 | codePoint >> 18);
            append(0x80 | (codePoint >> 12 & 0x3F));
            append(0x80 | (codePoint >> 6 & 0x3F));
            append(0x80 | (codePoint & 0x3F));
            // The low half has been used up with the high one and must not be converted again.
            ++i;
        } else {
            // Three bytes hold 16 bits: U+65E5 becomes E6 97 A5. The pair test has to come first,
            // or both halves of a pair would end up here.
            append(0xE0 | unit >> 12);
            append(0x80 | (unit >> 6 & 0x3F));
            append(0x80 | (unit & 0x3F));
        }
    }
    return utf8;
}

}  // namespace qro_common
