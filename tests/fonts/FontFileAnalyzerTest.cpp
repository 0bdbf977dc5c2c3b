/*
 * Runs the font file code on real Liberation Sans and Noto Sans CJK files, which must be installed
 * at the paths below, as the expected numbers belong to them. A face is opened first, then
 * analysed into a FontInfo that the test owns, and the same open face later supplies widths,
 * kerning and default fonts. For the choice of names, a font is patched in memory, written to a
 * temporary folder and opened from there. The last tests cover the pool, which finds open faces by
 * font number, and the merging of a declared description into an installed one.
 */
#include "fonts/files/FontFileAnalyzer.h"

#include "fonts/DefaultFontInfo.h"
#include "fonts/FontFacePool.h"
#include "fonts/FontInfo.h"
#include "fonts/Panose.h"
#include "fonts/Sig.h"
#include "fonts/metrics/CharMetricsInfo.h"
#include "fonts/metrics/FontMetrics.h"
#include "fonts/metrics/KerningInfo.h"
#include "support/TemporaryFolder.h"

#include <fstream>
#include <iterator>

#include <gtest/gtest.h>

using namespace qro_common;

namespace {

constexpr char SANS[] = "/usr/share/fonts/truetype/liberation/LiberationSans-Regular.ttf";
constexpr char SANS_CJK[] = "/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc";

// A file that can't be opened gives an empty string, not an error.
std::string ReadFile(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

// Writes the highest byte first, as font files do: 0x409 in two bytes shifts by 8 and then by 0,
// giving 4 and 9. Bits that don't fit into the size are cut off.
std::string BigEndian(size_t value, int size) {
    std::string bytes;
    for (int shift = 8 * (size - 1); shift >= 0; shift -= 8)
        bytes += static_cast<char>(value >> shift);
    return bytes;
}

// Puts other content in place of a table of a font file.
void ReplaceTable(std::string& font, const std::string& tag, const std::string& content) {
    // The table directory stands at the start of the file, so a hit beyond 512 bytes would be
    // chance text. A missing tag gives npos and fails the same check.
    const size_t entry = font.find(tag);
    ASSERT_LT(entry, 512u);
    // A directory entry is tag, checksum, offset and length, four bytes each, so the last two
    // start at byte 8. The offset is the font's present size, which is why the content is appended
    // afterwards. The checksum stays as it was.
    font.replace(entry + 8, 8, BigEndian(font.size(), 4) + BigEndian(content.size(), 4));
    font += content;
}

// The text is raw bytes in the encoding that platform and encoding name: platform 3 is Windows
// with UTF-16, platform 1 is Macintosh.
struct NameRecord {
    int platform;
    int encoding;
    int language;
    std::string text;
};

std::string MakeNameTable(const std::vector<NameRecord>& records) {
    // The header holds format 0, the record count and the start of the texts, which follow 6 bytes
    // of header and 12 per record: two records put them at 30.
    std::string table =
        BigEndian(0, 2) + BigEndian(records.size(), 2) + BigEndian(6 + 12 * records.size(), 2);
    std::string texts;
    for (const NameRecord& record : records) {
        // Name ID 1 is the font family. The last value is the text's offset within the texts, so
        // it must be taken before the text is appended.
        for (const size_t value :
             {size_t(record.platform), size_t(record.encoding), size_t(record.language), size_t(1),
              record.text.size(), texts.size()})
            table += BigEndian(value, 2);
        texts += record.text;
    }
    return table + texts;
}

std::string Utf16(std::u16string_view text) {
    std::string bytes;
    // Goes by code units, so a character beyond 0xFFFF becomes a surrogate pair of four bytes.
    for (const char16_t unit : text)
        bytes += BigEndian(unit, 2);
    return bytes;
}

TEST(FontFileAnalyzer, DescribesAFace) {
    FontFileAnalyzer analyzer;
    EXPECT_FALSE(analyzer.Open("/no/such/font.ttf", 0));
    // After a failed Open there is no face to describe, and Analyze answers null.
    EXPECT_FALSE(analyzer.Analyze());
    ASSERT_TRUE(analyzer.Open(SANS, 0));
    const std::unique_ptr<FontInfo> info(analyzer.Analyze());
    EXPECT_EQ(info->name, "Liberation Sans");
    EXPECT_EQ(info->styleName, "Regular");
    EXPECT_EQ(info->pitch, FontInfo::PITCH_VARIABLE);
    EXPECT_EQ(info->fileSize, static_cast<int>(ReadFile(SANS).size()));
    EXPECT_TRUE(info->IsValid());
    EXPECT_FALSE(info->cjk);
    EXPECT_EQ(info->panose->digits[Panose::FAMILY_KIND], 2);
    EXPECT_EQ(info->metrics->unitsPerEm, 2048);
    EXPECT_EQ(info->metrics->ascent, 1854);
    EXPECT_EQ(info->metrics->descent, -434);

    // The widths and the kerning come in this second step, from the face that is still open.
    analyzer.AnalyzeData(*info);
    EXPECT_EQ(info->characterMetrics->GetCharMetrics('A'), CharMetrics(1366));
    EXPECT_FALSE(info->characterMetrics->IsVisibleChar(0xAC00));
    EXPECT_EQ(info->kerning->GetDelta('A', 'V'), -152);

    DefaultFontInfo defaults;
    // Enters font 7 for characters the face has; Hangul, which it lacks, stays at -1.
    analyzer.ApplyDefaultFontInfo(7, defaults);
    EXPECT_EQ(defaults.GetFontIndex('A'), 7);
    EXPECT_EQ(defaults.GetFontIndex(0x416), 7);
    EXPECT_EQ(defaults.GetFontIndex(0xAC00), -1);
}

TEST(FontFileAnalyzer, TellsTheFacesOfACollectionApart) {
    FontFileAnalyzer analyzer;
    std::set<std::string> names;
    ASSERT_TRUE(analyzer.Open(SANS_CJK, 0));
    const int count = analyzer.GetFaceCount();
    EXPECT_GT(count, 3);
    for (int face = 0; face < count; ++face) {
        ASSERT_TRUE(analyzer.Open(SANS_CJK, face));
        const std::unique_ptr<FontInfo> info(analyzer.Analyze());
        EXPECT_TRUE(info->cjk);
        EXPECT_TRUE(info->verticalMetrics);
        names.insert(info->name.value());
    }
    // If the face index were ignored, the set would hold a single name.
    EXPECT_EQ(static_cast<int>(names.size()), count);
}

TEST(FontFileAnalyzer, ChoosesAndDecodesNames) {
    using Names = std::map<int, std::string>;
    // The localised names are keyed by Windows language IDs even for Macintosh records: language 0
    // becomes 0x409 and 11 becomes 0x411.
    struct Case {
        std::vector<NameRecord> records;
        std::optional<std::string> name;
        Names localised;
    };
    const std::string korean = Utf16(u"\uAD74\uB9BC");
    // English wins over other languages, but a name that decodes to nothing is passed over, so
    // "Bar" is chosen although 0x409 has an entry.
    const Case cases[] = {
        {{{3, 1, 0x409, Utf16(u"Foo")}, {3, 1, 0x412, korean}},
         "Foo",
         {{0x409, "Foo"}, {0x412, "\uAD74\uB9BC"}}},
        {{{3, 1, 0x412, korean}}, "\uAD74\uB9BC", {{0x412, "\uAD74\uB9BC"}}},
        {{{3, 1, 0x409, Utf16(u"\U0001F600")}}, "\U0001F600", {{0x409, "\U0001F600"}}},
        // Mac OS Roman; the first name of a language stays.
        {{{1, 0, 0, "Caf\x8E"}, {3, 1, 0x409, Utf16(u"Later")}},
         "Caf\u00E9",
         {{0x409, "Caf\u00E9"}}},
        // Shift-JIS can't be decoded and must not keep the Windows name out, nor may ASCII.
        {{{1, 1, 11, "\x82\x60"}, {3, 1, 0x411, Utf16(u"\u660E\u671D")}},
         "\u660E\u671D",
         {{0x411, "\u660E\u671D"}}},
        {{{1, 1, 11, "Mincho"}, {3, 1, 0x411, Utf16(u"\u660E\u671D")}},
         "\u660E\u671D",
         {{0x411, "\u660E\u671D"}}},
        {{{1, 1, 11, "Mincho"}}, "Mincho", {{0x411, "Mincho"}}},
        {{{3, 1, 0x409, BigEndian(0, 2)}, {3, 1, 0x407, Utf16(u"Bar")}},
         "Bar",
         {{0x407, "Bar"}, {0x409, ""}}},
        {{}, std::nullopt, {}},
    };
    const test_support::TemporaryFolder folder;
    FontFileAnalyzer analyzer;
    for (const Case& expected : cases) {
        SCOPED_TRACE(&expected - cases);
        std::string font = ReadFile(SANS);
        ReplaceTable(font, "name", MakeNameTable(expected.records));
        ASSERT_TRUE(analyzer.Open(folder.Write("names.ttf", font).c_str(), 0));
        const std::unique_ptr<FontInfo> info(analyzer.Analyze());
        EXPECT_EQ(info->name, expected.name);
        EXPECT_EQ(info->localisedNames, expected.localised);
    }

    std::string font = ReadFile(SANS);
    // The new tag is as long as the old one, so the directory keeps its layout and merely lacks an
    // OS/2 table, without which Open refuses the font.
    font.replace(font.find("OS/2"), 4, "none");
    EXPECT_FALSE(analyzer.Open(folder.Write("names.ttf", font).c_str(), 0));
}

TEST(FontFacePool, KeepsAHundredFacesOpen) {
    FontFacePool pool;
    FontInfo info;
    info.number = 0;
    EXPECT_FALSE(pool.GetFontFace(info));
    info.filePath = SANS;
    const auto* face = pool.GetFontFace(info);
    ASSERT_TRUE(face);
    EXPECT_EQ(pool.GetFontFace(info), face);
    // With number 0 this asks for 101 faces, so one has to be closed to stay at 100.
    for (info.number = 1; info.number <= 100; ++info.number)
        ASSERT_TRUE(pool.GetFontFace(info));
    EXPECT_EQ(pool.GetFaceCount(), 100);
    info.filePath = "/no/such/font.ttf";
    EXPECT_FALSE(pool.GetFontFace(info));
    // Room is made before the file is opened: the pool goes from 100 to 99, and the failed font
    // adds nothing.
    EXPECT_EQ(pool.GetFaceCount(), 99);

    // After the numbers change, they must not lead to the old faces.
    pool.CloseAll();
    info.number = 5;
    info.filePath = SANS_CJK;
    info.faceIndex = 1;
    const FT_Face other = pool.GetFontFace(info);
    ASSERT_TRUE(other);
    // FreeType keeps the index of a named instance in the upper 16 bits, so the mask leaves the
    // face's own index.
    EXPECT_EQ(other->face_index & 0xFFFF, 1);
}

TEST(FontInfo, TakesOverWhatADocumentDeclares) {
    FontInfo installed;
    installed.name = "Foo";
    installed.pitch = FontInfo::PITCH_FIXED;
    installed.panose = std::make_unique<Panose>();
    installed.panose->digits[0] = 2;
    EXPECT_FALSE(installed.IsValid());

    FontInfo declared;
    declared.name = "Bar";
    declared.familyName = "swiss";
    declared.signature = std::make_unique<Sig>();
    // Fills in what the installed font lacks and keeps its name and Panose digits. The pitch is
    // taken over even though the declaration left it at its default.
    installed.Update(declared);
    EXPECT_TRUE(installed.IsValid());
    EXPECT_EQ(installed.panose->digits[0], 2);
    EXPECT_EQ(installed.name, "Foo");
    EXPECT_EQ(installed.familyName, "swiss");
    EXPECT_EQ(installed.pitch, FontInfo::PITCH_DEFAULT);
}

}  // namespace
